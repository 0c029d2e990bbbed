#include "game/Objects/InteractiveObjects/Volumes/CProximityObject.h"

#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"

namespace Interaction {

RWS::CEventId TriggerProximityObject;

const RWS::ClassId CProximityObject::kClassId = RWS::CClassFactory::Registrar<CProximityObject>("CProximityObject");

const RWS::Attribute<CProximityObject> CProximityObject::kAttributes[] = {
    {TriggerProximityObject, &CProximityObject::TriggerAction},
    {0, &CProximityObject::mTriggerSize},
    {1, &CProximityObject::mOnEnterMsg},
    {2, &CProximityObject::mOnExitMsg},
    {5, &CProximityObject::mTriggerMsg, &CProximityObject::TriggerAction},
    {3, &CProximityObject::mEnableMsg, &CProximityObject::Enable},
    {4, &CProximityObject::mDisableMsg, &CProximityObject::Disable},
};

CProximityObject::CProximityObject(const RWS::CAttributePacket& packet) : CInteractiveObject(packet) {
    RegisterMsg(TriggerProximityObject, "Interaction::TriggerProximityObject");
    LinkMsg(TriggerProximityObject);
    LinkMsg(RWS::iMsgRunningTick);
}

CProximityObject::~CProximityObject() {
    UnLinkMsg(TriggerProximityObject);
    UnRegisterMsg(TriggerProximityObject);
}

void CProximityObject::HandleAttributes(const RWS::CAttributePacket& packet) {
    CInteractiveObject::HandleAttributes(packet);
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
}

void CProximityObject::HandleEvents(RWS::CMsg& msg) {
    CInteractiveObject::HandleEvents(msg);
    RWS::AnswerMsg(*this, msg, kAttributes);
}

void CProximityObject::CreateDefaultCollider() {
    const RwMatrix raised{.pos = {0, mTriggerSize / 2, 0}};
    CreateSensorSphere(mTriggerSize, &raised);
}

void CProximityObject::TriggerAction() {
    if (mEnabled) InteractIconTrigger();
}

}  // namespace Interaction
