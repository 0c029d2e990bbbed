/*
 * Picks targets for fighters and answers questions about who is near, who is human and who comes
 * next, all from the manager's list of controllers. FindTarget ranks each candidate through
 * GetTargetPriority, which chooses the rules by the side of the seeker. A lower rank is better,
 * distance decides between equals, and kNoTarget rules a candidate out. Beyond the rank, a target
 * must also take part in fights and stand on a harmless cell.
 */
#include <algorithm>
#include <cfloat>

#include "game/AI/Manager.h"
#include "game/AI/Waypoint.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/misc/Rand.h"
#include "libs/VuxAI/NavMesh/AINavMesh.h"

namespace AI {

using Characters::CAIController;
using Characters::CCharacterBehaviour;

namespace {

bool IsHuman(const CAIController& controller) { return controller.GetOwner()->IsUnderControl(); }

bool IsHumanOnMesh(CAIController* controller) {
    return IsHuman(*controller) && controller->GetCurrentAILocation().p_navMesh;
}

Characters::E_CharacterFilter GetTypeOf(const CAIController& controller) {
    return controller.GetOwner()->GetCharacterType();
}

const CAIController* GetVictim(const CAIController& controller) {
    const CCharacterBehaviour* target = controller.GetTarget();
    return target ? target->GetAIController() : nullptr;
}

// Who is parked, or switched off by the zone's filter, isn't really there.
bool TakesPartInFights(const CAIController& controller) {
    const CCharacterBehaviour& owner = *controller.GetOwner();
    return controller.IsEnabled() && owner.IsEnabled() && !owner.IsSkippingUpdates() &&
           !controller.ShouldIgnoreCombat() && !controller.IsDying() && !controller.IsDead();
}

// Who stands on no cell at all counts as unsafe too, and so can't be chosen as a target.
bool StandsOnSafeCell(CAIController& controller) {
    const AINavCell* cell = controller.GetCurrentAILocation().p_navCell;
    return cell && !(cell->flags & AINavCell::kHazard);
}

}  // namespace

CAIController* Manager::SelectFocusPlayer() const {
    const auto count = std::ranges::count_if(mp_aiControllers, IsHumanOnMesh);
    if (count == 0) return nullptr;
    // With three humans on a mesh, a remainder of 1 picks the second of them. The early return for
    // none also keeps this from dividing by zero.
    auto toSkip = RWS::Rand() % count;
    // The test for a human comes first, so that the others don't use up a skip.
    return *std::ranges::find_if(mp_aiControllers,
                                 [&](CAIController* one) { return IsHumanOnMesh(one) && toSkip-- == 0; });
}

CAIController* Manager::SelectClosestPlayer(const RwV3d& position) const {
    CAIController* closest = nullptr;
    float best = FLT_MAX;
    for (CAIController* controller : mp_aiControllers) {
        if (!IsHumanOnMesh(controller)) continue;
        // Measured to the centre of the cell that the human stands on, not to the human himself.
        const float distanceSq = controller->GetCurrentAILocation().GetCenter().SquareDistance(position);
        if (distanceSq < best) {
            best = distanceSq;
            closest = controller;
        }
    }
    return closest;
}

// With four controllers and the third given, the order tried is the fourth, first and second, so
// the one given is never returned. If it isn't in the list, start equals count and the result is
// null.
CAIController* Manager::GetNextPlayerController(const CAIController* from) const {
    const size_t count = mp_aiControllers.size();
    const size_t start = from ? std::ranges::find(mp_aiControllers, from) - mp_aiControllers.begin() : 0;
    for (size_t step = 1; start < count && step < count; ++step) {
        if (CAIController* next = mp_aiControllers[(start + step) % count]; next->IsPlayer()) return next;
    }
    return nullptr;
}

void Manager::RefreshPlayerFollowing() {
    for (CAIController* controller : mp_aiControllers) {
        if (controller->IsPlayer() && controller->GetFollowing()) controller->SetFollowing(nullptr);
    }
}

bool Manager::InRangeOfHumanPlayer(const NVec3& position, float range) const {
    return std::ranges::any_of(mp_aiControllers, [&](const CAIController* controller) {
        return IsHuman(*controller) && controller->DistanceSq2D(position) < range * range;
    });
}

bool Manager::CharacterTypeInRange(const NVec3& position, float range, unsigned typeMask) const {
    return std::ranges::any_of(mp_aiControllers, [&](const CAIController* controller) {
        return GetTypeOf(*controller) & typeMask && controller->DistanceSq2D(position) < range * range;
    });
}

int Manager::GetNumCharactersPerType(Characters::E_CharacterFilter mask) const {
    const auto isOfType = [&](const CAIController* controller) { return (GetTypeOf(*controller) & mask) != 0; };
    return static_cast<int>(std::ranges::count_if(mp_aiControllers, isOfType));
}

// A companion fights near the humans, and leaves an enemy to whoever has no other.
int Manager::GetPriorityForPlayer(const CAIController& seeker, const CAIController& candidate, float range) const {
    if (GetTypeOf(candidate) != Characters::E_CharacterFilter_Enemy) return kNoTarget;
    const CAIController* victim = GetVictim(candidate);
    // Being the seeker's own attacker exempts a candidate from this rule, however few target the
    // seeker.
    if (victim && victim != &seeker && victim->GetTargetedRef() == 1) return kNoTarget;
    if (!InRangeOfHumanPlayer(candidate.GetPos(), range)) return kNoTarget;
    if (!victim) return 1;
    if (victim == &seeker) return 0;
    return victim->HasAttackSlot(&seeker) ? kNoTarget : 2;
}

// Only a constrained enemy has a range, and it counts from his post.
int Manager::GetPriorityForEnemy(const CAIController& seeker, const CAIController& candidate, float range) const {
    if (seeker.IsConstrained()) {
        const Waypoint* waypoint = seeker.GetWaypoint();
        // Without a waypoint, the place where he spawned serves as his post.
        const NVec3 post = waypoint ? waypoint->GetPos() : seeker.GetOwner()->GetSpawnPos();
        if (!InRange2d(post, candidate.GetPos(), range)) return kNoTarget;
    }
    const bool human = IsHuman(candidate), fightsBack = GetVictim(candidate) == &seeker;
    // With a boss present, ordinary enemies pass over humans, even one who fights back.
    if (human && m_bossPresent) return kNoTarget;
    // With exactly one human, the rank depends on whether he is targeted yet. Untargeted he ranks
    // 0, ahead of a companion who fights back at 1; once targeted he drops to 2 behind that
    // companion, unless he is fighting this enemy himself, which gives 1. With any other number,
    // fighting back gives 0 and being human 1.
    if (m_numHumanPlayers != 1) return fightsBack ? 0 : human ? 1 : kNoTarget;
    if (human && candidate.GetTargetedRef() == 0) return 0;
    return fightsBack ? 1 : human ? 2 : kNoTarget;
}

int Manager::GetTargetPriority(const CAIController* seeker, const CAIController* candidate) const {
    const auto getRange = [&] {
        constexpr float kHoldingOn = 4;
        // The present target gets a longer range, so that one at the edge isn't dropped and taken
        // again in turns. With a range of 10 it is held until 14.
        return seeker->GetRangeTargeting() + (seeker->GetTarget() == candidate->GetOwner() ? kHoldingOn : 0);
    };
    if (seeker->IsPlayer()) return GetPriorityForPlayer(*seeker, *candidate, getRange());
    if (GetTypeOf(*seeker) == Characters::E_CharacterFilter_Enemy) {
        return candidate->IsPlayer() ? GetPriorityForEnemy(*seeker, *candidate, getRange()) : kNoTarget;
    }
    // A boss goes for humans only, at any distance, and all of them rank alike.
    return GetTypeOf(*seeker) == Characters::E_CharacterFilter_Boss && IsHuman(*candidate) ? 0 : kNoTarget;
}

CCharacterBehaviour* Manager::FindTarget(CCharacterBehaviour* owner) const {
    const CAIController* seeker = owner ? owner->GetAIController() : nullptr;
    if (!seeker || !TakesPartInFights(*seeker) || seeker->IsHitKnockdown()) return nullptr;
    // In a jump the present target is kept without being checked again.
    if (seeker->IsJumping() || seeker->IsJumpPending()) return seeker->GetTarget();

    const CAIController* best = nullptr;
    int bestRank = 0;
    for (CAIController* candidate : mp_aiControllers) {
        // The rank first: for most pairs it is settled by their sides.
        const int rank = candidate == seeker ? kNoTarget : GetTargetPriority(seeker, candidate);
        // The test of best is needed because bestRank starts at 0: without it, a first candidate
        // of rank 1 would be refused.
        if (rank == kNoTarget || (best && rank > bestRank)) continue;
        if (!TakesPartInFights(*candidate) || !StandsOnSafeCell(*candidate) || seeker->IsIgnoring(candidate)) continue;
        // A better rank beats any distance. After a rank 1 at 5 metres, a rank 0 at 20 takes over
        // and then a rank 0 at 10, while a rank 1 at 2 is no longer considered.
        if (!best || rank < bestRank || seeker->DistanceSq2D(*candidate) < seeker->DistanceSq2D(*best)) {
            best = candidate;
            bestRank = rank;
        }
    }
    return best ? best->GetOwner() : nullptr;
}

}  // namespace AI
