// The cells that a mesh's grid knows in some region: all that may lie there, and some more.
#pragma once

#include "libs/VuxAI/NavMesh/AINavMesh.h"

namespace AI {

// Each once, in the mesh's order; all of them when it has no grid. The region is in the mesh's coordinates, and its
// height doesn't count. Valid until the next call, so whoever visits them asks no other question meanwhile.
std::span<AINavCell* const> GatherCells(const AINavMesh& mesh, const RwBBox& region);

template <class Visitor>
bool ForEachNavCellInBBox(Visitor& visitor, const AINavMesh* mesh, const RwBBox& region) {
    for (AINavCell* cell : GatherCells(*mesh, region)) visitor.CheckCell(cell);
    return true;
}

template <class Visitor>
void ForEachGridCellAtPoint(Visitor& visitor, const AINavMesh* mesh, const NVec3& point, float tolerance) {
    const NVec3 reach(tolerance, 0, tolerance);
    ForEachNavCellInBBox(visitor, mesh, {point + reach, point - reach});
}

}  // namespace AI
