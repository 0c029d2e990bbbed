// An icon by itself: it notices who comes near, acts when it is told to, and is then gone until the next message.
//
// It admits nobody. A switch spawns one over its spot.
#pragma once

#include "game/Objects/InteractiveObjects/CInteractiveObject.h"

namespace Interaction {

extern RWS::CEventId TriggerProximityObject;  // to one icon, or to all: act

class CProximityObject : public CInteractiveObject {
public:
    explicit CProximityObject(const RWS::CAttributePacket& packet);
    ~CProximityObject() override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;
    void CreateDefaultCollider() override;
    bool InteractIconRequired() const override { return true; }
    bool InteractIconIsEnabled() const override { return mEnabled; }
    bool InteractIconUseOnce() const override { return true; }

    void TriggerAction();

private:
    static const RWS::ClassId kClassId;
    static const RWS::Attribute<CProximityObject> kAttributes[];
    void Enable() { ShowIcon(mEnabled = true); }
    void Disable() { ShowIcon(mEnabled = false); }

    float mTriggerSize = 0;                 // the sensor's radius
    RWS::CEventId mOnEnterMsg, mOnExitMsg;  // never sent
    RWS::CEventId mEnableMsg, mDisableMsg, mTriggerMsg;
    bool mEnabled = true;
};

}  // namespace Interaction
