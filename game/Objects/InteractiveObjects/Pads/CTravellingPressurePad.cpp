#include "game/Objects/InteractiveObjects/Pads/CTravellingPressurePad.h"

#include "game/Objects/InteractiveObjects/Moving/CMovingPlatform.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Physics/CBulletPhysics.h"

namespace Interaction {

const RWS::ClassId CTravellingPressurePad::kClassId =
    RWS::CClassFactory::Registrar<CTravellingPressurePad>("CTravellingPressurePad");

const RWS::Attribute<CTravellingPressurePad> CTravellingPressurePad::kAttributes[] = {
    {Physics::iMsgPhysicsTick, &CTravellingPressurePad::Follow},
    {ZoneMsg::ZoneActivate, &CTravellingPressurePad::FindPlatform},
    {0, RWS::Into<&CTravellingPressurePad::mPlatformName>},
};

// It measures its place before the platform goes to where it was left, and follows it after each of its moves.
CTravellingPressurePad::CTravellingPressurePad(const RWS::CAttributePacket& packet) : CPressurePad(packet) {
    LinkMsg(ZoneMsg::ZoneActivate, nullptr, 0xFFFF);
    LinkMsg(Physics::iMsgPhysicsTick, nullptr, kDefaultPriority - 1);
}

void CTravellingPressurePad::HandleAttributes(const RWS::CAttributePacket& packet) {
    CPressurePad::HandleAttributes(packet);
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
}

void CTravellingPressurePad::PostCreate(const RWS::CAttributePacket* packet) {
    CPressurePad::PostCreate(packet);
    SetSensorOnly(true);
}

void CTravellingPressurePad::HandleEvents(RWS::CMsg& msg) {
    CPressurePad::HandleEvents(msg);
    RWS::AnswerMsg(*this, msg, kAttributes);
}

CMovingPlatform* CTravellingPressurePad::GetPlatform() {
    if (mPlatform) return mPlatform.GetNativePointer();
    CMovingPlatform* platform = CMovingPlatform::GetMovingPlatform(mPlatformName.id);
    if (!platform) return nullptr;
    RwMatrix toPlatform;
    RwMatrixInvert(&toPlatform, platform->GetMatrix());
    RwMatrixMultiply(&mLocalMatrix, GetMatrix(), &toPlatform);
    mPlatform = platform;
    return platform;
}

void CTravellingPressurePad::Follow() {
    const CMovingPlatform* platform = GetPlatform();
    if (!platform) return;
    RwMatrix place;
    RwMatrixMultiply(&place, &mLocalMatrix, platform->GetMatrix());
    Respot(&place);
}

}  // namespace Interaction
