// Starts an effect from one of the character's own resources: on the character, or left where it stood.
#pragma once

#include "game/KeskTransition/Events/CSMEvent.h"

namespace Effects {
struct SFX_type;
}

namespace StateTransition {

class CEvent_CreateSFX : public CSMEvent {
    void Read(const KeskPropertyGroup& group, CStateMachine* machine, const RWS::CAttributePacket& packet) override;
    bool ReadSettings(const KeskPropertyGroup& group) override;
    void FindResource(const RWS::CAttributePacket& packet);
    void Fire() override;
    void LeaveEffectAt(Characters::CCharacterBehaviour& owner) const;

    const char* m_SFXName = nullptr;  // of the resource
    Effects::SFX_type* m_SFXTypeHandle = nullptr;
    bool m_bAttach = false;
};

}  // namespace StateTransition
