#include "game/Objects/InteractiveObjects/Volumes/CProximityObject.h"

#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"

namespace Interaction {

RWS::CEventId TriggerProximityObject;

const RWS::ClassId CProximityObject::kClassId = RWS::CClassFactory::Registrar<CProximityObject>("CProximityObject");

const RWS::AttributeTable<CProximityObject> CProximityObject::kAttributes = {
    {TriggerProximityObject, "Interaction::TriggerProximityObject", &CProximityObject::TriggerAction},
    {0, &CProximityObject::mTriggerSize},
    {1, &CProximityObject::mOnEnterMsg},
    {2, &CProximityObject::mOnExitMsg},
    {5, &CProximityObject::mTriggerMsg, &CProximityObject::TriggerAction},
    {3, &CProximityObject::mEnableMsg, &CProximityObject::Enable},
    {4, &CProximityObject::mDisableMsg, &CProximityObject::Disable},
    {RWS::iMsgRunningTick},  // for the animation
};

void CProximityObject::CreateDefaultCollider() {
    const RwMatrix raised{.pos = {0, mTriggerSize / 2, 0}};
    CreateSensorSphere(mTriggerSize, &raised);
}

void CProximityObject::TriggerAction() {
    if (mEnabled) InteractIconTrigger();
}

}  // namespace Interaction
