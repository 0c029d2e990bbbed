// CAIController: from one mesh to another through the air.
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "libs/VuxAI/AIAgents/JumpFilters.h"
#include "libs/VuxAI/NavMesh/NavCellSelection.h"
#include "libs/VuxAI/Pathfinder/UltraPath.h"

namespace Characters {

CAIController::JumpType CAIController::DetermineJumpType(const AINavMesh* fromMesh, const NVec3& from,
                                                         const AINavMesh* toMesh, const NVec3& to) {
    constexpr float sc_maxSingleAcross = 5, sc_maxSingleAcrossMoving = 4, sc_maxSingleUp = 2;
    constexpr float sc_maxDoubleAcross = 10, sc_maxDoubleAcrossMoving = 8, sc_maxDoubleUp = 4.5f;
    constexpr float kMaxFallAcrossSq = 2;
    const bool moves = fromMesh->Moves() || toMesh->Moves();
    const float single = moves ? sc_maxSingleAcrossMoving : sc_maxSingleAcross;
    const float twice = moves ? sc_maxDoubleAcrossMoving : sc_maxDoubleAcross;
    const float acrossSq = SquaredDistance2D(from, to), up = to.y - from.y;
    if (up > sc_maxDoubleUp || acrossSq > twice * twice) return jtNone;
    if (up > sc_maxSingleUp || acrossSq > single * single) return jtDouble;
    const bool isSteep = up < 0 && up * up >= acrossSq;
    return isSteep && acrossSq < kMaxFallAcrossSq ? jtFall : jtSingle;
}

bool CAIController::DetermineJumpPossible(const AI::NavCellSelection& from, const AI::NavCellSelection& to) {
    for (const AINavCell* start : from.cells) {
        for (const AINavCell* end : to.cells) {
            const NVec3 takeOff = GetWorldPos(from.p_mesh, start), landing = GetWorldPos(to.p_mesh, end);
            if (DetermineJumpType(from.p_mesh, takeOff, to.p_mesh, landing) != jtNone) return true;
        }
    }
    return false;
}

bool CAIController::IsJumping() const {
    return m_jumpStatus == jsInitialJump || m_jumpStatus == jsFinalJump || (m_jumpType == jtFall && IsJumpPending());
}

bool CAIController::DoJump(const AILocation& landing, bool twice) {
    if (!m_currentAILocation.p_navCell || !landing.p_navMesh || !landing.p_navCell) return false;
    m_jumpBegLoc = m_currentAILocation;
    m_jumpEndLoc = landing;
    m_jumpType = twice ? jtDouble : jtSingle;
    m_jumpStatus = jsNeeded;
    return true;
}

void CAIController::UpdateJump(float seconds) {
    if (m_jumpStatus == jsNone) {
        PlanJump();
    } else if (m_jumpStatus == jsNeeded && m_jumpType != jtFall) {
        TakeOff(seconds);
    }
    // The graph says with its window when the second jump may begin.
    if (m_jumpStatus == jsInitialJump && m_pOwner->IsJumping() && m_pOwner->GetAttackWindowOpen()) {
        m_pOwner->StartJump();
        m_jumpStatus = jsFinalJump;
    }
    if (m_jumpType == jtFall && m_pOwner->IsFalling()) m_jumpStatus = jsFalling;

    const bool hasLanded = (m_jumpStatus == jsInitialJump || m_jumpStatus == jsFinalJump) && !m_pOwner->IsJumping();
    if (hasLanded || (m_jumpStatus == jsFalling && !m_pOwner->IsFalling()) || m_pOwner->IsSwimming()) EndJump();
}

// Not onto another hero: he will make room.
void CAIController::PlanJump() {
    AI::PortalLink link;
    if (!GetPath().MapLocationToPortalLink(link, m_lastValidAILocation) || !link.GetTargetCell()) return;
    const AIPortal& portal = *link.GetPortal();
    if (!(portal.flags & AIPortal::kJump) || !portal.p_otherPortal) return;
    m_jumpBegLoc = {portal.p_parent, link.GetSourceCell()};
    m_jumpEndLoc = {portal.p_otherPortal->p_parent, link.GetTargetCell()};
    unsigned occupants = 0;
    m_jumpEndLoc.p_navCell->ForEachBlocker(AI::BlockerCallbackFn_CheckTypes, &occupants, this);
    if (occupants & AI::kBlockerPlayer) return;
    m_jumpType =
        DetermineJumpType(m_jumpBegLoc.p_navMesh, GetPos(), m_jumpEndLoc.p_navMesh, link.GetTargetCellCentre());
    if (m_jumpType != jtNone) m_jumpStatus = jsNeeded;
}

void CAIController::TakeOff(float seconds) {
    constexpr float kFacing = 0.99f;
    const NVec3 direction = AI::Vec2dToPoint(GetPos(), GetLandingPoint());
    m_pOwner->SetTurnDirection(direction);
    if (direction.DotProduct(GetFacing()) > kFacing) m_jumpCooldown -= seconds;
    if (m_jumpCooldown <= 0) {
        m_pOwner->StartJump();
        m_jumpCooldown = kJumpCooldown;
    }
    if (!m_pOwner->IsJumping()) return;
    m_jumpStatus = m_jumpType == jtDouble ? jsInitialJump : jsFinalJump;
    m_jumpCooldown = kJumpCooldown;
}

void CAIController::EndJump() {
    m_jumpStatus = jsNone;
    m_jumpType = jtNone;
}

NVec3 CAIController::GetLandingPoint() const {
    return GetWorldPos(m_jumpEndLoc.p_navMesh, m_jumpEndLoc.p_navCell->GetSafestPoint());
}

}  // namespace Characters
