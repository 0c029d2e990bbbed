/*
 * Turns contacts with riders into a direction of travel: an accepted contact starts a short
 * countdown, and each physics step chooses from it whether the platform goes ahead or back. Its
 * own table answers a message before the base class does, so the speed is set by the time the base
 * handles the same step.
 */
#include "game/Objects/InteractiveObjects/Moving/CMovingPressurePlatform.h"

#include <algorithm>

#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Physics/CBulletPhysics.h"

namespace Interaction {

const RWS::ClassId CMovingPressurePlatform::kClassId =
    RWS::CClassFactory::Registrar<CMovingPressurePlatform>("CMovingPressurePlatform");

const RWS::AttributeTable<CMovingPressurePlatform> CMovingPressurePlatform::kAttributes = {
    {Physics::iMsgPhysicsTick, &CMovingPressurePlatform::ChooseSpeed},
    {0, &CMovingPressurePlatform::mReturnSpeedScalar},
};

void CMovingPressurePlatform::PostCreate(const RWS::CAttributePacket* packet) {
    CMovingPlatform::PostCreate(packet);
    // Taken once, before ChooseSpeed begins to overwrite the speed in every step.
    mMaxSpeed = GetSpeed();
}

void CMovingPressurePlatform::HandleEvents(RWS::CMsg& msg) {
    RWS::AnswerMsg(*this, msg, kAttributes);
    CMovingPlatform::HandleEvents(msg);
}

void CMovingPressurePlatform::ChooseSpeed(RWS::CMsg& msg) {
    // Chosen before the countdown runs: with steps of 1/60 s, 0.125 s runs out in the 8th step,
    // and the 9th is the first to go back.
    SetSpeed(mActivated ? mMaxSpeed : -mReturnSpeedScalar * mMaxSpeed);
    const float seconds = static_cast<const Physics::SPhysicsUpdateData*>(msg.pData)->m_timeStep;
    mReleaseCountdown = std::max(mReleaseCountdown - seconds, 0.0f);
    if (mReleaseCountdown == 0) mActivated = false;
}

bool CMovingPressurePlatform::OnInteract(Context* context, const Physics::SHitInfo& hit) {
    constexpr float kReleaseSeconds = 0.125f;
    if (CMovingPlatform::OnInteract(context, hit)) {
        mActivated = true;
        mReleaseCountdown = kReleaseSeconds;
    }
    return mActivated;
}

}  // namespace Interaction
