/*
 * Supplies the A* search with portals as places, so that a unit's way over several meshes can be
 * found. From a portal one can cross to its partner or walk to another portal of the same mesh, as
 * far as flags, blockers and hazards allow.
 */
#include "libs/VuxAI/Pathfinder/PortalSearchNode.h"

#include "libs/VuxAI/AIAgents/cAIUnit.h"
#include "libs/VuxAI/Pathfinder/AStarSearch.h"

namespace AI {

static constinit PortalSearchNode::Pool ms_portalNodes;

PortalSearchNode::Pool& PortalSearchNode::GetFreeList() { return ms_portalNodes; }

float PortalSearchNode::GoalDistanceEstimate(const PortalSearchNode& goal) const {
    return NVec3(p_portal->mat.pos).SquareDistance(goal.p_portal->mat.pos);
}

float PortalSearchNode::GetCost(const PortalSearchNode& successor) const {
    constexpr float kWalkingCost = 1;
    const float distanceSq = GoalDistanceEstimate(successor);
    // Crossing adds the portal's cost, walking adds 1: partners at the same spot with cost 20
    // count 0 + 20, portals 3 apart in one mesh 9 + 1 = 10.
    if (successor.p_portal == p_portal->p_otherPortal) return distanceSq + p_portal->cost;
    RWS_ASSERT(successor.p_portal->p_parent == p_portal->p_parent,
               "successor node is not part of same mesh group as source node");
    return distanceSq + kWalkingCost;
}

bool PortalSearchNode::GetSuccessors(PortalSearch* search, const PortalSearchNode*) const {
    const cAIUnit* unit = search->GetUserData();
    const uint32_t mask = unit ? unit->GetUltraPath()->GetPortalFlags() : 0;
    // Returning true without successors lets the search run out and fail, where false would report
    // a lack of memory. It also ensures that unit isn't null in isSafe.
    if (mask == 0) return true;
    const auto isPassable = [&](const AIPortal* portal) {
        const AIPortal* beyond = portal->p_otherPortal;
        return beyond && portal->Admits(mask) && !portal->AllCellsBlocked() && !beyond->AllCellsBlocked() &&
               !beyond->AllCellsHazard();
    };
    const auto isSafe = [&](const AINavMesh* mesh) {
        return !(mesh->flags & AINavMesh::kHazard) || unit->CanPassHazards();
    };

    if (isPassable(p_portal) && isSafe(p_portal->p_otherPortal->p_parent) &&
        !search->AddSuccessor({p_portal->p_otherPortal})) {
        return false;
    }
    // In a hazardous mesh that the unit can't pass it may still leave through this portal, but not
    // walk on to others.
    if (!isSafe(p_portal->p_parent)) return true;
    for (AIPortal* next = p_portal->p_parent->p_firstPortal; next; next = next->p_nextPortal) {
        if (next != p_portal && isPassable(next) && !search->AddSuccessor({next})) return false;
    }
    return true;
}

}  // namespace AI
