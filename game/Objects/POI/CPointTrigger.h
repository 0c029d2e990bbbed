// A point of interest that sends two messages when it is touched. A flag of the saved game may have to allow that.
#pragma once

#include "game/Objects/POI/CPointOfInterest.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace POI {

class CPointTrigger : public CPointOfInterest, public CBaseBehaviour {
public:
    CPointTrigger() { SetPOIBaseMatrixPtr(GetMatrix()); }

    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void Interact(Characters::CCharacterBehaviour* player) override;  // nothing, when he must face it first
    void InteractAfterTurn(Characters::CCharacterBehaviour*) { HandleInteract(); }
    bool IsActive() const override { return DataOk(); }

private:
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CPointTrigger> kAttributes;

    bool DataOk() const;
    void HandleInteract();

    RWS::CEventId m_OnInteract, m_OnInteract2;
    const char* mDataName = nullptr;
    bool mDataValue = true, mTurnToFace = false;
};

}  // namespace POI
