#include "game/Objects/InteractiveObjects/Held/CCapstan.h"

#include <algorithm>
#include <cmath>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Physics/CPhysicsObject.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/misc/StringHash.h"
#include "libs/VuxAI/AICommon/AIMath.h"

namespace Interaction {

const RWS::ClassId CCapstan::kClassId = RWS::CClassFactory::Registrar<CCapstan>("CCapstan");

const RWS::AttributeTable<CCapstan> CCapstan::kAttributes = {
    {RWS::iMsgRunningTick, &CCapstan::Tick},
    {0, &CCapstan::mOnSwitchBeg},
    {1, &CCapstan::mOnSwitchEnd},
    {2, &CCapstan::mNumCycles},
    {3, &CCapstan::mTotalDuration},
    {4,
     [](CCapstan& self, const auto& command) {
         if (const char* name = command.GetAs_String()) self.mSensorStreamNameHash = UTILS::GetStringHashCI(name);
     }},
    {5, RWS::Into<&CCapstan::mSavedUsed>},
};

static void TurnAbout(RwMatrix& matrix, const NVec3& pivot, float degrees) {
    const RwV3d up = GLOBAL_UP_VECTOR;
    matrix.pos = matrix.pos - pivot;
    RwMatrixRotate(&matrix, &up, degrees, rwCOMBINEPOSTCONCAT);
    matrix.pos = matrix.pos + pivot;
}

void CCapstan::PostCreate(const RWS::CAttributePacket* packet) {
    EnableForcedUpdates(true);
    SetAnim(0);
    CInteractiveObject::PostCreate(packet);
    mLocatorStartVec = GetArmDirection();
    if (int used = 0; mSavedUsed.Restore(used) && used) {
        mState = stateOn;
        SetTime(std::fmod(mNumCycles, 1.0f) * GetDuration());
    }
    for (uint32_t i = 0; Physics::CPhysicsObject* body = GetPhysicsObject(i); ++i) {
        if (IsSensor(*body)) body->SetNoContactResponse(true);
        mInitialCollisionMatrices.push_back(body->GetTransform());
    }
}

void CCapstan::HandleEvents(RWS::CMsg& msg) {
    CInteractiveObject::HandleEvents(msg);
    if (mHold.LosesHimBy(msg) && mState != stateOn) {
        mState = stateOff;
        SetTime(0);
        TurnBodies();
    }
    RWS::AnswerMsg(*this, msg, kAttributes);
}

bool CCapstan::IsSensor(const Physics::CPhysicsObject& body) const {
    return body.GetStreamNameHash() == mSensorStreamNameHash;
}

NVec3 CCapstan::GetLocatorVector() const {
    return AI::Transformed(GetOperatingBone().pos, *GetMatrix()) - GetNVecPos();
}

NVec3 CCapstan::GetArmDirection() const { return AI::Vec2dToPoint({}, GetLocatorVector()); }

bool CCapstan::OnInteract(Context* context, const Physics::SHitInfo& hit) {
    constexpr float kFacing = 0.7f;  // a cosine
    Characters::CCharacterBehaviour& character = *context->GetCharacter();
    if (IsInteractive(context) && IsSensor(*hit.m_mineCollObject) && character.IsUnderControl() &&
        character.IsAlive()) {
        const NVec3 toward =
            AI::Vec2dToPoint(hit.m_otherCollObject->GetTransform().pos, hit.m_mineCollObject->GetTransform().pos);
        if (AI::Vec2dToPoint({}, character.GetAt()).DotProduct(toward) > kFacing) {
            mHold.Take(character, GetPositioningMatrix(0), "DoPush");
            mState = statePosition;
        }
    }
    return mState != stateOn;
}

void CCapstan::Tick(const RWS::MainLoop::sUpdateData& frame) {
    if (mState == statePosition) {
        Position(frame.FrameTick);
    } else if (mState == stateActive) {
        Turn(frame.FrameTick);
    }
}

void CCapstan::Position(float seconds) {
    if (!mHold.Approach(seconds)) return;
    if (!mHold.GetCharacter()->GetDoPush()) return mHold.GetCharacter()->SetDoPush(true);
    mAnimationSpeed = mTotalDuration > 0 ? GetDuration() * mNumCycles / mTotalDuration : 0;
    mAnimationPoint = mCurrentDuration = 0;
    mState = stateActive;
    RWS::SendMsg(mOnSwitchBeg);
}

void CCapstan::Turn(float seconds) {
    const float left = std::max(mTotalDuration - mCurrentDuration, 0.0f), step = std::min(seconds, left);
    mCurrentDuration += step;
    mAnimationPoint += step * mAnimationSpeed;
    if (mNumCycles == 1) mAnimationPoint = std::min(mAnimationPoint, GetDuration());
    SetTime(mAnimationPoint);
    const float degrees = TurnBodies();
    RwMatrix spot = GetPositioningMatrix(0);
    const bool isOver = !(step < left);
    if (isOver) TurnAbout(spot, spot.pos, degrees);
    mHold.Keep(spot);
    if (isOver) OnSwitchCompeted();
}

float CCapstan::TurnBodies() {
    const float cosine = std::clamp(GetArmDirection().DotProduct(mLocatorStartVec), -1.0f, 1.0f);
    const float degrees = std::acos(cosine) / RWS::Utils::DegToRad(1);
    for (uint32_t i = 0; i < mInitialCollisionMatrices.size(); ++i) {
        RwMatrix matrix = mInitialCollisionMatrices[i];
        TurnAbout(matrix, GetNVecPos(), degrees);
        GetPhysicsObject(i)->Respot(matrix);
    }
    return degrees;
}

void CCapstan::OnSwitchCompeted() {
    mState = stateOn;
    RWS::SendMsg(mOnSwitchEnd);
    mHold.LetGo();
    mSavedUsed.Write(1);
}

}  // namespace Interaction
