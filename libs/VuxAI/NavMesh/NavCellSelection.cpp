/*
 * Fills selections from a whole mesh or a portal, and tells whether one touches water.
 */
#include "libs/VuxAI/NavMesh/NavCellSelection.h"

#include <algorithm>

namespace AI {

bool NavCellSelection::InWater() const {
    return (p_mesh && p_mesh->flags & AINavMesh::kWater) ||
           std::ranges::any_of(cells, [](const AINavCell* cell) { return cell->flags & AINavCell::kWater; });
}

// A null mesh clears p_mesh but leaves the cells that the list had.
void GetAllNavCells(AINavMesh* mesh, NavCellSelection& selection) {
    selection.p_mesh = mesh;
    if (mesh) mesh->GetCells(selection.cells);
}

NavCellSelection GetPortalCells(const AIPortal& portal) {
    NavCellSelection selection{portal.p_parent, {}};
    portal.GetCells(selection.cells);
    return selection;
}

}  // namespace AI
