// The search from portal to portal, which decides the meshes that a unit crosses. It ends at any portal of the goal's
// mesh. Distances count squared, and between the portals' stored positions.
#pragma once

#include "libs/VuxAI/AICommon/FreeList.h"
#include "libs/VuxAI/NavMesh/AINavMesh.h"
#include "libs/VuxAI/Pathfinder/AStarNode.h"

namespace AI {

class cAIUnit;
struct cNullFilter {};
struct PortalSearchNode;
using PortalSearch = AStarSearch<PortalSearchNode, cAIUnit, cNullFilter>;

struct PortalSearchNode {
    static constexpr uint32_t kMaxNodes = 256;
    using Pool = FreeList<AStarNode<PortalSearchNode>, kMaxNodes>;
    static Pool& GetFreeList();

    bool IsSameState(const PortalSearchNode& other) const { return p_portal == other.p_portal; }
    bool IsGoal(const PortalSearchNode& goal) const { return p_portal->p_parent == goal.p_portal->p_parent; }
    float GoalDistanceEstimate(const PortalSearchNode& goal) const;
    float GetCost(const PortalSearchNode& successor) const;
    bool GetSuccessors(PortalSearch* search, const PortalSearchNode* parent) const;
    void SetFGH(PortalSearch*, float, float, float) const {}

    AIPortal* p_portal = nullptr;
};

}  // namespace AI
