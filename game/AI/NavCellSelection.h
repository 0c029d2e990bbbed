// Cells of one navigation mesh that a search has found.
//
// Navigation data isn't read yet, so no box holds any cell.
#pragma once

#include <vector>

#include "game/System/toolkits/math/NVec3.h"
#include "platform/rw/math/RwMatrix.h"

struct AIHeader;
struct AILocation;
struct AINavMesh;
namespace AI {
class cAIBlocker;
}

struct AINavCell {
    NVec3 center;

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
// Whether a cell lies under the point, no farther below than the tolerance. The location may be null.
inline bool GetPositionOnNavMesh(AILocation*, const NVec3& /*point*/, float /*tolerance*/) { return false; }

}  // namespace AI
