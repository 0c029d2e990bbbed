// What "CheckStatus" can ask about a character.
#include <cmath>

#include "game/AI/StateMachine/Condition.h"
#include "game/AI/Waypoint.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/InteractiveObjects/Pads/CPressurePad.h"
#include "game/Objects/Zone/CZoneCollision.h"
#include "libs/VuxAI/NavMesh/AINavMesh.h"

namespace AI {

// A range of 0 or less stands for the usual one, so a condition without a modifier still works.
static bool StandsAt(const Characters::CAIController& subject, const NVec3& place, float range) {
    constexpr float kUsualRange = 0.5f;
    return InRange2D(subject.GetPos(), place, range > 0 ? range : kUsualRange);
}

// The angle is turned into the least cosine that passes, so a wider angle gives a smaller number:
// 60 degrees give 0.5. Without an angle the limit is 0.995, which is a little under 6 degrees to
// either side.
static bool LooksAlong(const Characters::CAIController& subject, const NVec3& direction, float degrees) {
    constexpr float kUsualCosine = 0.995f;
    const float leastCosine = degrees > 0 ? std::cos(RWS::Utils::DegToRad(degrees)) : kUsualCosine;
    return IsFacingDir2D(subject.GetFacing(), Vec2dToPoint({}, direction), leastCosine);
}

// A flag on the mesh counts for all of its cells, and one on the cell is enough by itself. Either
// pointer may be null. A character that ignores hazards or is in a smart object doesn't count as
// standing on one.
static bool IsOnHazard(const Characters::CAIController& subject) {
    const auto [mesh, cell] = subject.GetCurrentAILocation();
    const bool hurts = (cell && cell->flags & AINavCell::kHazard) || (mesh && mesh->flags & AINavMesh::kHazard);
    return hurts && !subject.IgnoreHazards() && !subject.InSmartObject();
}

static bool HasFightStatus(const Characters::CAIController& subject, eStatusType status) {
    const Characters::CAIController* target = subject.GetTargetController();
    const Characters::CCharacterBehaviour *character = subject.GetOwner(), *attacker = subject.GetAttacker();
    const AINavMesh* mesh = subject.GetCurrentAILocation().p_navMesh;
    // clang-format off
    switch (status) {
        // The slot belongs to the target: it is asked whether it has given one to this character.
        case eStatus_HasAttackSlot:      return target && target->HasAttackSlot(&subject);
        case eStatus_IsAttacking:        return subject.IsAttacking();
        case eStatus_IsHitNormal:        return subject.IsHitNormal();
        case eStatus_IsHitKnockdown:     return subject.IsHitKnockdown();
        case eStatus_IsDying:            return subject.IsDying();
        case eStatus_IsDead:             return subject.IsDead();
        // Also true for a character that has an attacker but no target yet.
        case eStatus_HasNewAttacker:     return attacker && attacker != subject.GetTarget();
        case eStatus_AttackedByPlayer:   return attacker && attacker->IsUnderControl();
        case eStatus_HasTarget:          return subject.GetTarget() != nullptr;
        case eStatus_IsAttackWindowOpen: return character->GetAttackWindowOpen();
        case eStatus_IsAttackRequested:  return character->GetAttackRequested();
        case eStatus_IsInvincible:       return character->GetInvincible();
        case eStatus_CanShoot:           return subject.GetRangeShoot() > 0;
        // The test of mesh keeps two characters that are both off the mesh, with null on either
        // side, from counting as together.
        case eStatus_TargetOnSameMesh:   return target && mesh && target->GetCurrentAILocation().p_navMesh == mesh;
        case eStatus_TargetLineOfSight:
            // Both ends are raised by the up vector, so that the line doesn't run along the ground
            // from position to position.
            return target && CollisionLineOfSight(subject.GetPos() + GLOBAL_UP_VECTOR, target->GetPos() + GLOBAL_UP_VECTOR);
        default:                         return false;
    }
    // clang-format on
}

// Answers the questions about places and movement itself and leaves the others to HasFightStatus,
// where an unknown status is false. The subject must have an owner, which is dereferenced whatever
// the status. The modifier is a distance for the "At" questions and an angle in degrees for the
// "Facing" ones; the rest ignore it.
bool HasStatus(const Characters::CAIController& subject, eStatusType status, float modifier) {
    const Characters::CCharacterBehaviour& character = *subject.GetOwner();
    const Waypoint* waypoint = subject.GetWaypoint();
    const Interaction::CPressurePad* pad = subject.GetPressurePad();
    // clang-format off
    switch (status) {
        case eStatus_HasWaypoint:         return waypoint != nullptr;
        case eStatus_AtWaypoint:          return waypoint && StandsAt(subject, waypoint->GetPos(), modifier);
        case eStatus_FacingWaypointDir:
            // A waypoint that asks for no direction counts as faced, so a mind that waits for this
            // isn't held up there.
            return waypoint && (!waypoint->FaceDirection() || LooksAlong(subject, waypoint->GetDir(), modifier));
        // Without a waypoint there is nothing left to do, so this is true where eStatus_AtWaypoint
        // is false.
        case eStatus_WaypointComplete:    return !waypoint || subject.GetWaypointActionsComplete();
        case eStatus_HasPressurePad:      return pad != nullptr;
        // The 0 selects the usual range; the modifier has no effect on a pad.
        case eStatus_AtPressurePad:       return pad && StandsAt(subject, pad->GetNVecPos(), 0);
        case eStatus_OnHazard:            return IsOnHazard(subject);
        case eStatus_IsDoingJumpToMe:     return character.IsDoingJumpToMe();
        case eStatus_AtSpawnpoint:        return StandsAt(subject, character.GetSpawnPos(), modifier);
        case eStatus_FacingSpawnpointDir: return LooksAlong(subject, character.GetSpawnDir(), modifier);
        case eStatus_IsStuck:             return subject.IsStuck();
        // A jump that is still pending counts already.
        case eStatus_IsJumping:           return subject.IsJumping() || subject.IsJumpPending();
        default:                          return HasFightStatus(subject, status);
    }
    // clang-format on
}

}  // namespace AI
