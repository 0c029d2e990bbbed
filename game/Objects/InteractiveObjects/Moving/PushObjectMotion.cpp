// CPushObject: being pushed, braking, going over ledges, settling when it is locked, and the sounds of all that.
#include <algorithm>
#include <cmath>
#include <utility>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/Objects/Generic/ZoneSounds.h"
#include "game/Objects/InteractiveObjects/Moving/CPushObject.h"
#include "game/System/Audio/EventSource.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"
#include "game/System/mainloop/MainLoop.h"
#include "libs/VuxAI/NavMesh/RunTimeRecords.h"

namespace Interaction {

static bool IsBetween(float value, float low, float high, float margin) {
    return low + margin < value && value < high - margin;
}

// Never beyond the limits, whichever way round the data has put them.
static float Limited(float value, float low, float high) { return std::max(low, std::min(value, high)); }

bool CPushObject::OnInteract(Context* context, const Physics::SHitInfo& hit) {
    DuringInteraction(context, hit);
    return true;
}

void CPushObject::DuringInteraction(Context* context, const Physics::SHitInfo& hit) {
    constexpr float sMaxPenetration = 0.5f, kSquashDamage = 10000;
    Characters::CCharacterBehaviour& character = *context->GetCharacter();
    const Physics::CPhysicsCharacterController* body = character.GetPhysicsController();
    if (!body || !character.IsAlive()) return;
    const bool swims = character.IsSwimming(), hasHisTurn = !mpCurrentPusher || mpCurrentPusher == &character;
    if ((swims || character.IsOnGround()) && character.IsUnderControl() && hasHisTurn) {
        if (swims || !body->IsJumping()) TryPush(character, *hit.m_otherCollObject);
    } else if (std::abs(hit.m_distance) > sMaxPenetration) {
        Squash(character, hit, kSquashDamage);
    }
}

// He takes the pose also at a block that can't move.
void CPushObject::TryPush(Characters::CCharacterBehaviour& character, Physics::CPhysicsObject& hisBody) {
    constexpr float PUSHOBJECT_XZ_BUFFER = 0.5f;  // from the corners
    constexpr float kOnTop = 0.1f, kLeastCosine = 0.8f, kLeastStick = 0.1f;
    const NVec3 min = mCachedPos + mCollisionBBMin, max = mCachedPos + mCollisionBBMax;
    const NVec3 position = character.GetPhysicsController()->GetTransform().pos;
    RwV3d feet, head;
    hisBody.GetBoundingBox(feet, head);
    if (!(feet.y < max.y - kOnTop)) return;
    if (!IsBetween(position.x, min.x, max.x, PUSHOBJECT_XZ_BUFFER) &&
        !IsBetween(position.z, min.z, max.z, PUSHOBJECT_XZ_BUFFER)) {
        return;
    }

    const NVec3 toBlock = GetBodyPosition() - hisBody.GetTransform().pos;
    const bool alongZ = toBlock.x > 0 ? position.x > min.x : position.x < max.x;
    NVec3 axis = alongZ ? NVec3(0, 0, toBlock.z) : NVec3(toBlock.x, 0, 0);
    axis.Normalize();
    NVec3 stick = character.GetPlayerController()->GetCamerafiedStick();
    stick.y = 0;
    if (!(stick.Length() > kLeastStick && stick.DotProduct(axis) > kLeastCosine * stick.Length())) return;

    mInteracted = true;
    character.DoBlockPush();
    character.SetTurnDirection(axis);
    mClearBlockPushingStateTimer = kPoseSeconds;
    mpCurrentPusher = &character;
    mCurrentPushDirection =
        alongZ ? (axis.z > 0 ? EPD_POSITIVE_Z : EPD_NEGATIVE_Z) : (axis.x > 0 ? EPD_POSITIVE_X : EPD_NEGATIVE_X);
}

void CPushObject::ReleasePose() {
    if (mpCurrentPusher) mpCurrentPusher->ClearBlockPush();
    mCurrentPushDirection = EPD_NOPUSH;
}

void CPushObject::Tick(const RWS::MainLoop::sUpdateData& frame) {
    const float seconds = frame.FrameTick;
    if (!mHasRegisteredWithTriggers) RegisterWithTriggers();
    if (mClearBlockPushingStateTimer > 0 && (mClearBlockPushingStateTimer -= seconds) <= 0) {
        ReleasePose();
        mClearBlockPushingStateTimer = -1;
    }
    if (!mLocked) {
        UpdatePushSound();
        Accelerate(seconds);
        ProcessFallingOffEdge(seconds);
    } else if (mSnapToPosition) {
        Settle(seconds);
    }
    UpdateMarks();
    if (mLoopingSound) mLoopingSound->SetPosition(&GetPosition()->x);
}

void CPushObject::UpdatePushSound() {
    constexpr float kSlides = 0.00001f;
    if (!mLoopingSound && mCurrentPushDirection != EPD_NOPUSH && mIsMoving) {
        mLoopingSound = Audio::PlayInActiveZone(mPushLoopCue, GetPosition());
    }
    if (mLoopingSound && !mIsMoving) Audio::PlayInActiveZone(mPushEndCue, GetPosition());
    if (!mIsMoving || mEdgeFallVelocity.Length() > kSlides) StopPushSound();
}

void CPushObject::StopPushSound() {
    if (mLoopingSound) mLoopingSound->Stop(true);
    mLoopingSound = nullptr;
}

void CPushObject::Accelerate(float seconds) {
    const float gain = mPushAcceleration * seconds, most = mPushMaxVelocity;
    // Within the speeds of that sign.
    const auto change = [&](float speed, bool positive, float by) {
        return positive ? Limited(speed + by, 0, most) : Limited(speed - by, -most, 0);
    };
    const ePushDirection push = mCurrentPushDirection;
    mCurrentPushDirection = EPD_PUSHPROCESSED;
    if (push == EPD_POSITIVE_X || push == EPD_NEGATIVE_X) {
        mVelocity = {change(mVelocity.x, push == EPD_POSITIVE_X, gain), 0, 0};
    } else if (push == EPD_POSITIVE_Z || push == EPD_NEGATIVE_Z) {
        mVelocity = {0, 0, change(mVelocity.z, push == EPD_POSITIVE_Z, gain)};
    } else {
        mVelocity = {change(mVelocity.x, mVelocity.x > 0, -gain), 0, change(mVelocity.z, mVelocity.z > 0, -gain)};
        ReleasePose();
        mpCurrentPusher = nullptr;
    }
}

// Once its middle has no ground, it slides towards each side that has none either.
void CPushObject::ProcessFallingOffEdge(float seconds) {
    constexpr float sYOffset = 0.1f, sRayLength = 0.2f;
    const NVec3 middle = GetBodyPosition() + GLOBAL_UP_VECTOR * (mCollisionBBMin.y + sYOffset);
    const auto hangs = [&](const NVec3& offset) {
        Physics::SRayCastResult ground;
        return !CastGroundTestRay(middle + offset, middle + offset - GLOBAL_UP_VECTOR * sRayLength, ground);
    };
    const auto slide = [&](float speed, const NVec3& ahead, const NVec3& behind) {
        const int forwards = hangs(ahead), backwards = hangs(behind);
        if (!forwards && !backwards) return 0.0f;
        return Limited(speed + static_cast<float>(forwards - backwards) * mEdgeFallAcceleration * seconds,
                       -mEdgeFallMaxVelocity, mEdgeFallMaxVelocity);
    };
    const NVec3 before = std::exchange(mEdgeFallVelocity, {});
    if (hangs({})) {
        mEdgeFallVelocity = {slide(before.x, {mCollisionBBMax.x, 0, 0}, {mCollisionBBMin.x, 0, 0}), 0,
                             slide(before.z, {0, 0, mCollisionBBMax.z}, {0, 0, mCollisionBBMin.z})};
    }
    if (mInteracted && before != NVec3() && mEdgeFallVelocity == NVec3()) {
        Audio::PlayInActiveZone(mHitGroundCue, GetPosition());
    }
}

void CPushObject::Settle(float seconds) {
    constexpr float kSlideSpeed = 4, kArrivedSq = 0.001f;
    const NVec3 position = GetBodyPosition();
    NVec3 way = mSnapPosition - position;
    const float awaySq = way.x * way.x + way.z * way.z, step = kSlideSpeed * seconds;
    if (awaySq > kArrivedSq) {
        way.Normalize();
        way.y = 0;
        mVelocity = way * kSlideSpeed;
        if (awaySq > step * step) return SetBodyPosition(position + way * step);
    }
    const float floor = mInitLockedPos.y - mLockedDropDist;
    if (!(position.y > floor)) return;
    mVelocity = {0, std::max(mVelocity.y - mDropAcceleration * seconds, -mDropMaxVelocity), 0};
    const float height = position.y + mVelocity.y * seconds;
    if (height < floor) mVelocity = {};
    SetBodyPosition({mSnapPosition.x, std::max(height, floor), mSnapPosition.z});
}

void CPushObject::OnPhysicsTick() {
    constexpr float kMovesSq = 0.000001f;  // in a step
    Physics::CPhysicsObject* body = GetPhysicsObject(0);
    if (body && !mLocked) {
        mVelocity.y = std::min(body->GetVelocity().y, 0.0f);
        const RwV3d velocity = mActive ? mVelocity + mEdgeFallVelocity : NVec3(), force{0, mGravity, 0};
        body->SetVelocity(&velocity);
        body->ApplyForce(&force);
        // Whoever leans on it would shove it a little in every step.
        const NVec3 position = GetBodyPosition(), held(mCachedPos.x, position.y, mCachedPos.z);
        if (!mActive && position != held) SetBodyPosition(held);
    }
    const NVec3 before = std::exchange(mCachedPos, GetBodyPosition()), moved = mCachedPos - before;
    mIsMoving = moved.x * moved.x + moved.z * moved.z > kMovesSq;
    for (Context* context : m_prevInteractiveObjects) HandleCarryInteraction(context, moved);
    if (AINavMesh* mesh = GetDynamicNavMesh()) AI::SetNavMeshMatrix(mesh, *GetMatrix());
}

void CPushObject::HandleCarryInteraction(Context* context, const RwV3d& displacement) {
    constexpr float kRim = 0.1f;
    const Physics::CPhysicsCharacterController* body = GetCarriedBody(context);
    if (!body) return;
    RwMatrix place = body->GetTransform();
    const NVec3 centre = NVec3(place.pos) + NVec3(displacement), reach = GLOBAL_UP_VECTOR * kGroundRange;
    const NVec3 min = mCachedPos + mCollisionBBMin, max = mCachedPos + mCollisionBBMax;
    if (!IsBetween(centre.x, min.x, max.x, kRim) || !IsBetween(centre.z, min.z, max.z, kRim)) return;
    Physics::SRayCastResult ground;
    if (!CastGroundTestRay(centre + reach, centre - reach, ground)) return;
    place.pos = {centre.x, ground.m_hitPosition.y, centre.z};
    context->GetCharacter()->MoveTo(place);
}

}  // namespace Interaction
