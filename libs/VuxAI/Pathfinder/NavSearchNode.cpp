/*
 * Supplies the A* search with the cells of one mesh as places: neighbours across the three edges
 * are the successors, and a filter may close cells. AStarSearch calls these methods from
 * SearchStep, and GetSuccessors hands its finds back through AddSuccessor. The optional callbacks
 * of g_pathObserver are told about cells and their values on the way. All cell searches share the
 * one static pool.
 */
#include "libs/VuxAI/Pathfinder/NavSearchNode.h"

#include "libs/VuxAI/NavMesh/cCustomNavFilter.h"
#include "libs/VuxAI/Pathfinder/AStarSearch.h"
#include "libs/VuxAI/Pathfinder/PathObserver.h"

namespace AI {

static constinit NavSearchNode::Pool ms_cellNodes;

NavSearchNode::Pool& NavSearchNode::GetFreeList() { return ms_cellNodes; }

// Too high on purpose: a way that is found soon is worth more than the shortest.
float NavSearchNode::GoalDistanceEstimate(const NavSearchNode& goal) const {
    // A cell 10 away from the goal is estimated at 20, so nodes nearer to the goal are strongly
    // preferred.
    constexpr float scaler = 2;
    return scaler * (goal.m_pNavCell->center - m_pNavCell->center).Length();
}

float NavSearchNode::GetCost(const NavSearchNode& successor) const {
    const AINavCell& next = *successor.m_pNavCell;
    // A cell's own cost replaces the distance and isn't added to it: entering a cell of cost 5
    // whose centre is 2 away costs 5.
    return next.cost != 0 ? next.cost : (next.center - m_pNavCell->center).Length();
}

bool NavSearchNode::GetSuccessors(NavPathSearch* search, const NavSearchNode* parent) const {
    AINavMesh* mesh = search->GetUserData();
    cCustomNavFilter* filter = search->GetCustomFilter();
    if (g_pathObserver.addCell) g_pathObserver.addCell(filter, mesh, m_pNavCell, false);
    for (int edge = 0; edge < 3; ++edge) {
        AINavCell* next = mesh->GetNeighbour(*m_pNavCell, edge);
        // Borders, the cell that the search came from and closed cells are skipped. None of them
        // is an error, so a dead end still returns true.
        if (!next || (parent && next == parent->m_pNavCell) || NavSearchNodeTestBlocked(next, filter)) continue;
        if (!search->AddSuccessor({next})) return false;
        if (g_pathObserver.addCell) g_pathObserver.addCell(filter, mesh, next, true);
    }
    return true;
}

void NavSearchNode::SetFGH(NavPathSearch* search, float f, float g, float h) const {
    if (g_pathObserver.setFGH) g_pathObserver.setFGH(search->GetCustomFilter(), m_pNavCell, f, g, h);
}

void NavSearchNode::DebugDump() const {
    const auto& [a, b, c] = m_pNavCell->vertices;
    const auto& links = m_pNavCell->links;
    DebugLib::LogTTY("NavCell (0x%X): Verts[(%f,%f,%f) (%f,%f,%f) (%f,%f,%f)], Links[%d %d %d] %s %s\n",
                     DebugAddress(m_pNavCell), a.x, a.y, a.z, b.x, b.y, b.z, c.x, c.y, c.z, links[0], links[1],
                     links[2], m_pNavCell->flags & AINavCell::kWater ? "Water" : "",
                     m_pNavCell->flags & AINavCell::kHazard ? "Hazard" : "");
}

void NavSearchNode::DebugDump(const AINavMesh& mesh) {
    DebugLib::LogTTY("NavMesh %s (0x%X): %d Cells, %d Portals\n", mesh.name, DebugAddress(&mesh), mesh.navCellCount,
                     mesh.portalCount);
}

bool NavSearchNodeTestBlocked(AINavCell* cell, cCustomNavFilter* filter) {
    if (!cell || !filter) return false;
    // With blockers present the filter gets no call with a null blocker, so one that closes cells
    // by their own properties must check these in the other calls, too.
    if (!cell->p_blockers) return filter->IsBlocked(cell, nullptr);
    for (const AINavCellBlockerLink* link = cell->p_blockers; link; link = link->p_next) {
        if (filter->IsBlocked(cell, link->p_blocker)) return true;
    }
    return false;
}

}  // namespace AI
