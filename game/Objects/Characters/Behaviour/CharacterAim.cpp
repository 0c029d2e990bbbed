// CCharacterBehaviour: whom it turns to when it strikes, and where it aims its shots.
#include <limits>

#include "game/AI/Manager.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/Objects/Characters/NearestTargets.h"
#include "game/Objects/Generic/Laser.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "libs/VuxAI/AICommon/AIMath.h"

namespace Characters {

// Works out two directions for a character: the turn towards whatever he is about to strike, and
// the point in m_ProjectileTarget that his shots head for. A strike looks along the stick or
// straight ahead for a player, and at the controller's target otherwise. Shots are re-aimed
// through UpdateProjTarget, which tries the player's cone search or the AI's choice and falls back
// to a point ahead. The forward vector is normalised because the cone test reads a dot product
// with it as a cosine.
NVec3 CCharacterBehaviour::GetForward() const {
    NVec3 forward = GetAt();
    forward.Normalize();
    return forward;
}

NVec3 CCharacterBehaviour::GetBonePosition(uint32_t tag) const {
    RwMatrix bone;
    return GetBoneMatrixWorld(tag, bone) ? NVec3(bone.pos) : GetPositionForProjectile();
}

// The nearest enemy or thing to smash, the way that the stick points or else ahead. Without one the target stays.
static void FindSomethingToStrike(const CCharacterBehaviour& hero, NVec3& target) {
    // Compared with a squared length, so the stick counts from a push of 0.1 upwards.
    constexpr float kLeastStickSq = 0.01f;
    const CPlayerController* player = hero.GetPlayerController();
    const float range = player ? player->GetTargetingRange() : std::numeric_limits<float>::max();
    const float leastCosine = player ? player->GetTargetingAngleCos() : 0;
    NVec3 stick = player ? player->GetCamerafiedStick() : NVec3();
    stick.y = 0;
    const NVec3 from = hero.GetNVecPos();
    const NVec3 direction = stick.SquaredLength() > kLeastStickSq ? AI::Vec2dToPoint({}, stick) : hero.GetForward();

    NVec3 thing;
    const bool seesEnemy = GetNearestEnemyPos(target, from, direction, range, leastCosine);
    const bool seesThing = GetNearestSmashablePos(thing, from, direction, range, leastCosine);
    // The thing must be strictly nearer to win, so at equal distance the enemy is struck.
    if (seesThing && (!seesEnemy || thing.SquareDistance(from) < target.SquareDistance(from))) target = thing;
}

bool CCharacterBehaviour::GetAttackTargetTurn(NVec3& direction) const {
    // His own position stands for "no target": if the search leaves it unchanged, the comparison
    // below returns false.
    NVec3 target = GetNVecPos();
    if (IsPlayer()) {
        FindSomethingToStrike(*this, target);
    } else if (const CCharacterBehaviour* victim = mp_aiController ? mp_aiController->GetTarget() : nullptr) {
        target = victim->GetNVecPos();
    }
    if (target == GetNVecPos()) return false;
    direction = AI::Vec2dToPoint(GetNVecPos(), target);
    return direction != NVec3();
}

bool CCharacterBehaviour::IsInProjTargetCone(const NVec3& point) const {
    NVec3 way = point - GetNVecPos();
    // The range is tested on squares while the vector still has its length; normalising it first
    // would lose the distance.
    if (way.SquaredLength() > mProjTargetConeRadius * mProjTargetConeRadius) return false;
    way.Normalize();
    // The angle is the full opening of the cone, so half lies on each side: 60 degrees allows 30
    // either way, a cosine of about 0.87.
    return way.DotProduct(GetForward()) >= std::cos(RWS::Utils::DegToRad(mProjTargetConeAngle / 2));
}

const CCharacterBehaviour* CCharacterBehaviour::FindEnemyInCone() const {
    const CCharacterBehaviour* nearest = nullptr;
    float nearestDistanceSq = std::numeric_limits<float>::max();
    for (CAIController* mind : AI::Manager::Instance()->GetAIControllers()) {
        if (!mind->IsEnemy() || !mind->GetCurrentAILocation().p_navCell || mind->GetOwner() == this) continue;
        if (!mind->IsEnabled() || mind->IsDead() || mind->IsDying()) continue;
        const float distanceSq = mind->GetPos().SquareDistance(GetNVecPos());
        // The cheap distance test comes first, so the cone is only worked out for someone nearer
        // than the best so far.
        if (distanceSq >= nearestDistanceSq || !IsInProjTargetCone(mind->GetPos())) continue;
        nearest = mind->GetOwner();
        nearestDistanceSq = distanceSq;
    }
    return nearest;
}

bool CCharacterBehaviour::AimForPlayer() {
    if (const CCharacterBehaviour* enemy = FindEnemyInCone()) {
        m_ProjectileTarget = enemy->GetBonePosition(kCentreTag);
        return true;
    }
    // Reached only when the cone holds no enemy. The player controller must exist here, as it is
    // read without a check.
    return GetNearestProjectileTarget(m_ProjectileTarget, GetNVecPos(), GetForward(), mProjTargetConeRadius,
                                      m_pPlayerController->GetTargetingAngleCos());
}

// One who is in the air is aimed at where he took off: a jump is a way to dodge.
bool CCharacterBehaviour::AimByItself() {
    // An active beam outranks the AI's target, so the shot goes where the laser already points.
    if (!m_lasers.empty() && m_lasers.front()->IsActive()) {
        m_ProjectileTarget = m_lasers.front()->GetTarget();
        return true;
    }
    CCharacterBehaviour* target = mp_aiController ? mp_aiController->GetTarget() : nullptr;
    if (!target) return false;
    mwpCharacterProjectileTargetEventHandler = target->GetDamageReceiver()->GetEventHandler();
    m_ProjectileTarget =
        target->IsOnGround() ? target->GetBonePosition(kCentreTag) : GLOBAL_UP_VECTOR + target->mLastValidMatrix.pos;
    return true;
}

void CCharacterBehaviour::UpdateProjTarget() {
    if (IsUnderControl() ? AimForPlayer() : AimByItself()) return;
    // With nobody to aim at, the shot goes level with his facing: a radius of 10 puts the point 10
    // units ahead of his centre bone. Clearing the handler below keeps the previous target from
    // staying attached to it.
    m_ProjectileTarget = GetBonePosition(kCentreTag) + GetForward() * mProjTargetConeRadius;
    mwpCharacterProjectileTargetEventHandler = {};
}

}  // namespace Characters
