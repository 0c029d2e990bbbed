#include "game/KeskTransition/Events/CEvent_CreateSFX.h"

#include "game/KeskTransition/Workspace/PropertyTable.h"

namespace StateTransition {

void CEvent_CreateSFX::Read(const KeskPropertyGroup& group, CStateMachine* machine,
                            const RWS::CAttributePacket& packet) {
    CSMEvent::Read(group, machine);
    FindResource(packet);
}

bool CEvent_CreateSFX::ReadSettings(const KeskPropertyGroup& group) {
    return ReadProperties(group, {{"SFX Name", m_SFXName}, {"Attach", m_bAttach}});
}

void CEvent_CreateSFX::FindResource(const RWS::CAttributePacket&) {}

void CEvent_CreateSFX::Fire() { CSMEvent::Fire(); }

}  // namespace StateTransition
