// An icon by itself: it notices who comes near, acts when it is told to, and is then gone until the next message.
//
// It admits nobody. A switch spawns one over its spot.
#pragma once

#include "game/Objects/InteractiveObjects/CInteractiveObject.h"

namespace Interaction {

extern RWS::CEventId TriggerProximityObject;  // to one icon, or to all: act

class CProximityObject : public RWS::Entity<CProximityObject, CInteractiveObject> {
public:
    using Entity::Entity;
    void CreateDefaultCollider() override;
    bool InteractIconRequired() const override { return true; }
    bool InteractIconIsEnabled() const override { return mEnabled; }
    bool InteractIconUseOnce() const override { return true; }

    void TriggerAction();

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CProximityObject> kAttributes;
    void Enable() { ShowIcon(mEnabled = true); }
    void Disable() { ShowIcon(mEnabled = false); }

    float mTriggerSize = 0;                 // the sensor's radius
    RWS::CEventId mOnEnterMsg, mOnExitMsg;  // never sent
    RWS::CEventId mEnableMsg, mDisableMsg, mTriggerMsg;
    bool mEnabled = true;
};

}  // namespace Interaction
