/*
 * Sends its two messages when touched, at once or, with mTurnToFace, when InteractAfterTurn is
 * called. DataOk gates this twice: through IsActive, which makes the manager pass over the
 * trigger, and again just before sending.
 */
#include "game/Objects/POI/CPointTrigger.h"

#include "game/PersistantData/SaveDataValue.h"
#include "game/QuorveFrameWork/DesignerDebug/DesignerDebug.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace POI {

const RWS::ClassId CPointTrigger::kClassId = RWS::CClassFactory::Registrar<CPointTrigger>("CPointTrigger");

const RWS::AttributeTable<CPointTrigger> CPointTrigger::kAttributes = {
    {0, &CPointTrigger::m_OnInteract},
    {1, &CPointTrigger::m_OnInteract2},
    {2, RWS::TextOrNull<&CPointTrigger::mDataName>},
    {3, &CPointTrigger::mDataValue},
    {4, &CPointTrigger::mTurnToFace},
};

void CPointTrigger::HandleAttributes(const RWS::CAttributePacket& packet) {
    // Both bases and this class read the same packet, each for its own attributes, so no call can
    // be dropped.
    CBaseBehaviour::HandleAttributes(packet);
    CPointOfInterest::HandleAttributes(packet);
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
}

void CPointTrigger::Interact(Characters::CCharacterBehaviour*) {
    if (!mTurnToFace) HandleInteract();
}

bool CPointTrigger::DataOk() const {
    // Without a name there is no condition. With one, a value that can't be read counts as a
    // failure, and the short circuit keeps the unset variable from being compared.
    if (!mDataName) return true;
    bool value;
    return Settings::GetSaveDataValue(Settings::sc_containerDataTriggers, mDataName, value,
                                      PersistantData::ESDG_Full) &&
           value == mDataValue;
}

void CPointTrigger::HandleInteract() {
    const char *first = m_OnInteract.GetName(), *second = m_OnInteract2.GetName();
    // Asked again because the saved value may have changed since the manager's last Update.
    if (!DataOk())
        return DesignerDebug::Message("Point Trigger Data Check (%s) fails: %s/%s", mDataName, first, second);
    DesignerDebug::Message("CPointTrigger[%s] sends %s & %s", GetDebugName(), first, second);
    RWS::SendMsg(m_OnInteract);
    RWS::SendMsg(m_OnInteract2);
}

}  // namespace POI
