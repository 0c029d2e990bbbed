#include "game/Objects/Characters/CharacterEffects/CPlayerRing.h"

#include <algorithm>

#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/SRayCastResult.h"
#include "game/System/Physics/eCollisionFilterGroup.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/toolkits/math/MathUtils.h"

namespace Characters {

namespace {

// How alpha or scale swings after a hit. It ends at 1.
struct RingWave {
    // False while it waits, and once it is over.
    bool Advance(float& timer, float seconds, float& value) const {
        if (!(timer > 0)) return false;
        timer -= seconds;
        const float swing = 0.5f + 0.5f * std::sin(2 * std::numbers::pi_v<float> * timer * rate);
        value = timer > 0 ? std::min(low + swing * (high - low), limit) : 1;
        return timer <= duration;
    }

    float delay, duration;  // seconds
    float rate;             // cycles a second
    float low, high, limit;
};
constexpr RingWave kBlink{.delay = 0.17f, .duration = 0.17f, .rate = 15, .low = 0, .high = 1, .limit = 1};
constexpr RingWave kPulse{.delay = 0, .duration = 0.5f, .rate = 1, .low = 1, .high = 1.5f, .limit = 1.25f};

}  // namespace

const RWS::ClassId CPlayerRing::kClassId = RWS::CClassFactory::Registrar<CPlayerRing>("CPlayerRing");

CPlayerRing::CPlayerRing(const RWS::CAttributePacket& packet) : CClumpBehaviour(packet) {
    LinkMsg(RWS::iMsgRunningTick);
}

void CPlayerRing::PostCreate(const RWS::CAttributePacket* packet) {
    CClumpBehaviour::PostCreate(packet);
    SAnimationStart();
}

void CPlayerRing::Update(const RwV3d& position, const RwV3d& forward, float seconds) {
    if (mType == ePM_Aura) {
        RwMatrix matrix = *GetMatrix();
        matrix.pos = position;
        return SetMatrix(&matrix);
    }
    LieOnGround(position, forward);
    if (float alpha; kBlink.Advance(mBlinkTimer, seconds, alpha)) SetAlpha(alpha);
    if (float scale; kPulse.Advance(mPulsateTimer, seconds, scale)) {
        mDesiredScale = {scale, scale, scale};
        UpdateDesiredScale(1, 1);
    }
}

void CPlayerRing::LieOnGround(const NVec3& position, const NVec3& forward) {
    constexpr float kAbove = 0.5f, kReach = 50;
    constexpr float kSteepest = 0.67f;  // the cosine of 48 degrees
    constexpr int16_t kGround =
        Physics::eCollisionFilterDefault | Physics::eCollisionFilterStatic | Physics::eCollisionFilterKinematic;
    const NVec3 start = position + GLOBAL_UP_VECTOR * kAbove;
    Physics::SRayCastResult hit;
    if (!Physics::CBulletPhysics::GetInstance()->RayCast(start, start - GLOBAL_UP_VECTOR * kReach, hit,
                                                         Physics::eCollisionFilterAll, kGround, true)) {
        return;
    }
    RwMatrix matrix = *GetMatrix();
    NVec3 up = hit.m_hitNormal;
    up.Normalize();
    if (up.y > kSteepest) {
        NVec3 right = up.CrossProduct(forward);
        right.Normalize();
        matrix.up = up;
        matrix.right = right;
        matrix.at = right.CrossProduct(up);
    }
    matrix.pos = hit.m_hitPosition;
    SetMatrix(&matrix);
}

void CPlayerRing::OnPlayerHit() {
    mBlinkTimer = kBlink.duration + kBlink.delay;
    mPulsateTimer = kPulse.duration + kPulse.delay;
}

void CPlayerRing::UpdateHitCount(float count, int, float seconds) {
    constexpr float kFadeRate = 0.9f;
    RWS_ASSERT(count >= 0, "pshh");
    mDesiredAlpha = std::clamp(count, 0.0f, 1.0f);
    UpdateDesiredAlpha(kFadeRate, seconds);
}

void CPlayerRing::UpdateDesiredAlpha(float rate, float seconds) {
    mCurrentAlpha += std::min(rate * seconds, 1.0f) * (mDesiredAlpha - mCurrentAlpha);
    SetAlpha(mCurrentAlpha);
}

void CPlayerRing::UpdateDesiredScale(float rate, float seconds) {
    mCurrentScale += (mDesiredScale - mCurrentScale) * (rate * seconds);
    SetImmediateScale(mCurrentScale);
}

void CPlayerRing::SetImmediateScale(const RwV3d& scale) {
    RwMatrix matrix;
    RwMatrixOrthoNormalize(&matrix, GetMatrix());
    RwMatrixScale(&matrix, &scale, rwCOMBINEPRECONCAT);
    SetMatrix(&matrix);
}

}  // namespace Characters
