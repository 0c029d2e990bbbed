// The search from cell to cell within one mesh.
#pragma once

#include "libs/VuxAI/AICommon/FreeList.h"
#include "libs/VuxAI/NavMesh/AINavMesh.h"
#include "libs/VuxAI/Pathfinder/AStarNode.h"

namespace AI {

struct NavSearchNode;
using NavPathSearch = AStarSearch<NavSearchNode, AINavMesh, cCustomNavFilter>;

struct NavSearchNode {
    static constexpr uint32_t kMaxNodes = 2048;
    using Pool = FreeList<AStarNode<NavSearchNode>, kMaxNodes>;
    static Pool& GetFreeList();

    bool IsSameState(const NavSearchNode& other) const { return m_pNavCell == other.m_pNavCell; }
    bool IsGoal(const NavSearchNode& goal) const { return IsSameState(goal); }
    float GoalDistanceEstimate(const NavSearchNode& goal) const;
    float GetCost(const NavSearchNode& successor) const;
    bool GetSuccessors(NavPathSearch* search, const NavSearchNode* parent) const;
    void SetFGH(NavPathSearch* search, float f, float g, float h) const;

    void DebugDump() const;
    static void DebugDump(const AINavMesh& mesh);

    AINavCell* m_pNavCell = nullptr;
};

// Unlike AINavCell::IsBlocked it asks for the cell alone only when nobody stands there, and no filter blocks nothing.
bool NavSearchNodeTestBlocked(AINavCell* cell, cCustomNavFilter* filter);

}  // namespace AI
