// The borders of a navigation mesh as walls, from which a move is kept half a metre away. Heights don't count.
#pragma once

#include "libs/VuxAI/NavMesh/AINavMesh.h"

namespace Characters {

// In the world. `result` is where the move ends; true when that isn't `to`.
bool ConstrainToCellEdges(NVec3& result, const NVec3& from, NVec3 to, const AINavMesh& mesh, const AINavCell& cell);
// The same with all cells up to `depth` links away.
bool RecurseConstrainToCellEdges(NVec3& result, const NVec3& from, NVec3 to, const AINavMesh& mesh,
                                 const AINavCell& cell, int depth);

bool HasSeam(const AINavMesh& mesh, const AINavCell& cell);  // a border that is no wall: another room begins there
// The cell that holds the point, or the last before a border, going there from a cell nearby. In the world.
const AINavCell& WalkToCellUnder(const NVec3& point, const AINavMesh& mesh, const AINavCell& start);

// Whether the way, in the mesh's coordinates, crosses a border of the cell, which may be null.
bool LineIntersectsNavCellFlatY(const AINavCell* cell, const NVec3& a, const NVec3& b);
void ScaleLine(AILine& line, float factor);  // at both ends: with 1.2 each grows by a fifth of its length

}  // namespace Characters
