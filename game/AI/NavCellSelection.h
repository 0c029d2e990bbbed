// Cells of one navigation mesh that a search has found.
//
// Navigation data isn't read yet, so no box holds any cell.
#pragma once

#include <vector>

#include "platform/rw/math/RwMatrix.h"

struct AIHeader;
struct AINavMesh;
namespace AI {
class cAIBlocker;
}

struct AINavCell {
    void AddBlocker(AI::cAIBlocker*) {}
    void RemoveBlocker(AI::cAIBlocker*) {}
};

namespace AI {

struct NavCellSelection {
    AINavMesh* p_mesh = nullptr;
    std::vector<AINavCell*> cells;
};

// Adds a selection for each mesh with cells that meet the unit cube seen through the matrix.
inline void GetCellsInCube(AIHeader*, const RwMatrix&, std::vector<NavCellSelection>&) {}

}  // namespace AI
