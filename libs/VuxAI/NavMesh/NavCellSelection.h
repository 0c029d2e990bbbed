// The cells that lie in a box. A box is the matrix that maps the unit cube onto it; one without volume holds nothing.
#pragma once

#include <vector>

#include "libs/VuxAI/NavMesh/AINavMesh.h"

namespace AI {

struct NavCellSelection {
    bool InWater() const;  // the mesh, or one of the cells

    AINavMesh* p_mesh = nullptr;
    std::vector<AINavCell*> cells;
};

void GetAllNavCells(AINavMesh* mesh, NavCellSelection& selection);  // appends
NavCellSelection GetPortalCells(const AIPortal& portal);

// Adds a selection for each mesh with cells that meet the box. The world may be null.
void GetCellsInCube(AIHeader* world, const RwMatrix& box, std::vector<NavCellSelection>& selections);
// The same without those that meet the old box.
void GetCellsInCubeDifference(AIHeader* world, const RwMatrix& oldBox, const RwMatrix& newBox,
                              std::vector<NavCellSelection>& selections);

}  // namespace AI
