// Cells of one navigation mesh that a search has found.
//
// Navigation data isn't read yet, so no box holds any cell.
#pragma once

#include <cstdint>
#include <vector>

#include "game/System/toolkits/math/NVec3.h"
#include "platform/rw/math/RwMatrix.h"

struct AIHeader;
struct AILocation;
namespace AI {
class cAIBlocker;
}

struct AINavMesh {
    static constexpr uint32_t kHazard = 4;
    uint32_t flags = 0;
};

struct AINavCell {
    NVec3 center;
    static constexpr uint32_t kHazard = 2;
    uint32_t flags = 0;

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
// False for the mesh of a platform that is gone.
inline bool HoldsMesh(const AIHeader*, const AINavMesh*) { return false; }

}  // namespace AI
