#include "game/Objects/InteractiveObjects/Pads/CTravellingPressurePad.h"

#include "game/Objects/InteractiveObjects/Moving/CMovingPlatform.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Physics/CBulletPhysics.h"

namespace Interaction {

const RWS::ClassId CTravellingPressurePad::kClassId =
    RWS::CClassFactory::Registrar<CTravellingPressurePad>("CTravellingPressurePad");

const RWS::AttributeTable<CTravellingPressurePad> CTravellingPressurePad::kAttributes = {
    {Physics::iMsgPhysicsTick, &CTravellingPressurePad::Follow, kDefaultPriority - 1},
    {ZoneMsg::ZoneActivate, &CTravellingPressurePad::FindPlatform, 0xFFFF},
    {0, RWS::Into<&CTravellingPressurePad::mPlatformName>},
};

// It measures its place before the platform goes to where it was left, and follows it after each of its moves.
void CTravellingPressurePad::PostCreate(const RWS::CAttributePacket* packet) {
    CPressurePad::PostCreate(packet);
    SetSensorOnly(true);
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
