// CAIController: walking behind a hero, or along a chain of waypoints. Heroes walk in a row: each has one follower.
#include <algorithm>
#include <cmath>
#include <utility>

#include "game/AI/AIDebug.h"
#include "game/AI/Manager.h"
#include "game/AI/StateMachine/CStateMachine.h"
#include "game/AI/Waypoint.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/System/Core/DebugUtils/DebugLib.h"
#include "game/misc/Rand.h"
#include "libs/VuxAI/NavMesh/AINavMesh.h"

namespace Characters {

float SquaredDistance2D(const NVec3& a, const NVec3& b) { return AI::Level(a - b).SquaredLength(); }

CAIController* FindFollower(const CAIController* leader) {
    if (!leader) return nullptr;
    const auto& all = AI::Manager::Instance()->GetAIControllers();
    const auto follower = std::ranges::find(all, leader->GetOwner(), &CAIController::GetFollowing);
    return follower == all.end() ? nullptr : *follower;
}

float GetFollowDistanceMin(const CAIController* leader) {
    constexpr float kInPeace = 4, kInFight = 8;
    return leader && (leader->GetTargetedRef() > 0 || leader->IsEnemyInPlayerRange()) ? kInFight : kInPeace;
}

NVec3 GenerateRepulsion(const CAIController* self, const CAIController* leftOut, float radius) {
    NVec3 push;
    for (const CAIController* other : AI::Manager::Instance()->GetAIControllers()) {
        const NVec3 away = self->GetPos() - other->GetPos();
        const float distance = away.Length();
        if (other == leftOut || !(distance > 0 && distance < radius)) continue;
        const float nearness = 1 - distance / radius;
        push += away * (nearness * nearness / distance);
    }
    return push;
}

void CAIController::SetFollowing(CCharacterBehaviour* leader) {
    if (m_pFollow == leader) return;
    m_pFollow = leader;
    ResetAiControl(false);
    SetControlState(csIdle);
}

void CAIController::DoFollowPlayer(float seconds) {
    if (!m_pOwner) return;
    if (!m_pFollow) {
        ChooseLeader();
    } else if (m_isStuck) {
        ChangeLeader();
    }
    if (m_pFollow) {
        const CAIController& leader = *m_pFollow->GetAIController();
        if (!MakeWay(leader, seconds)) Follow(leader);
    } else if (!IsJumping() && !IsJumpPending()) {
        SetControlState(csIdle);
    }
}

void CAIController::ChooseLeader() {
    for (const CAIController* other : AI::Manager::Instance()->GetAIControllers()) {
        if (other == this || !other->IsPlayer() || other->IsStuck()) continue;
        if (other->GetFollowing() != m_pOwner && !FindFollower(other)) return SetFollowing(other->GetOwner());
    }
}

// It takes another's place in the row, unless that one is on his way over a gap.
void CAIController::ChangeLeader() {
    for (CAIController* other : AI::Manager::Instance()->GetAIControllers()) {
        if (other == this || !other->IsPlayer() || other->IsStuck() || m_pFollow == other->GetOwner()) continue;
        if (CAIController* follower = FindFollower(other)) {
            if (follower->InSmartObject() || follower->IsJumping() || follower->IsJumpPending()) continue;
            follower->SetFollowing(nullptr);
        }
        if (other->GetFollowing() == m_pOwner) other->SetFollowing(nullptr);
        return SetFollowing(other->GetOwner());
    }
}

static void DrawLeash(const NVec3& follower, const NVec3& leader) {
    constexpr float kKnot = 0.15f;
    const NVec3 from = follower + GLOBAL_UP_VECTOR, to = leader + GLOBAL_UP_VECTOR * 0.5f;
    DebugLib::Line(from, to, DebugLib::g_colYellow);
    for (const NVec3& end : {from, to}) DebugLib::Sphere(end, kKnot, DebugLib::g_colYellow);
}

void CAIController::Follow(const CAIController& leader) {
    constexpr float kWalksWithin = 3, kRunsBeyond = 5, kHurriesMostAt = 20;
    if (AI::Debug::IsDebugSwitchActive(this, AI::Debug::dbgDiagShowFollowers)) DrawLeash(GetPos(), leader.GetPos());
    const AILocation& ground = leader.GetLastValidAILocation();
    SetDestination(ground.p_navCell ? ground.GetCenter() : leader.GetPos());

    const float distance = std::sqrt(DistanceSq2D(leader)), near = GetFollowDistanceMin(&leader);
    const bool hasArrived = distance < near && !IsJumping() && !IsJumpPending() && !m_pOwner->IsFalling() &&
                            leader.GetOwner()->GetMovementSpeed() == 0;
    const bool stands = m_controlState == csMoveTo ? hasArrived : distance <= near;
    SetControlState(stands ? csIdle : csMoveTo);
    m_followed = true;
    m_followWalk = !IsJumping() && (m_followWalk ? distance <= kRunsBeyond : distance < kWalksWithin);

    if (distance >= near) {
        const float behind = std::min((distance - near) / (kHurriesMostAt - near), 1.0f);
        m_pOwner->SetAnimationSpeed(1 + behind * behind);
    } else if (!IsJumping()) {
        const float share = distance / near;
        m_pOwner->SetMovementSpeedModifier(share * (2 - share));
    }
    if (m_pOwner->IsJumping() || m_pOwner->IsFalling()) SetControlState(csMoveTo);
}

void CAIController::SetWaypoint(AI::Waypoint* waypoint) {
    m_pWaypoint = waypoint;
    m_waypointActionsComplete = false;
}

bool CAIController::SetWaypointActionsComplete() { return !std::exchange(m_waypointActionsComplete, true); }

bool CAIController::UseRandomWaypoints() const {
    return m_pStateMachine && m_pStateMachine->GetVariable(AI::sc_varNameUseRandomWaypoints, 0) != 0;
}

AI::Waypoint* CAIController::FindNextWaypoint() const {
    AI::Waypoint* current = GetWaypoint();
    if (!UseRandomWaypoints()) {
        AI::Waypoint* next = current ? current->GetNextWaypoint() : AI::FindWaypoint(m_pFirstWaypointId);
        return next ? next : current;
    }
    std::vector<AI::Waypoint*> chain;  // which may be a round
    for (AI::Waypoint* next = AI::FindWaypoint(m_pFirstWaypointId); next && !std::ranges::count(chain, next);
         next = next->GetNextWaypoint()) {
        chain.push_back(next);
    }
    std::erase(chain, current);
    return chain.empty() ? nullptr : chain[RWS::Rand() % chain.size()];
}

}  // namespace Characters
