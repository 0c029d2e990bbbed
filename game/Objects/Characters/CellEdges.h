// The borders of a navigation mesh as walls, from which a move is kept half a metre away. Heights don't count.
#pragma once

#include "libs/VuxAI/NavMesh/AILocation.h"
#include "libs/VuxAI/NavMesh/AINavMesh.h"

namespace Characters {

// In the world. `result` is where the move ends; true when that isn't `to`.
bool ConstrainToCellEdges(NVec3& result, const NVec3& from, NVec3 to, const AINavMesh& mesh, const AINavCell& cell);
// The same with all cells up to `depth` links away.
bool RecurseConstrainToCellEdges(NVec3& result, const NVec3& from, NVec3 to, const AINavMesh& mesh,
                                 const AINavCell& cell, int depth);
// The same with all cells that come near the move, however many links or seams lie between. A move that would still
// leave over a border doesn't happen.
bool ConstrainToNearbyEdges(const NVec3& from, NVec3& to, const AILocation& place);

bool HasSeam(const AINavMesh& mesh, const AINavCell& cell);  // a border that is no wall: another room begins there

// Whether the way, in the mesh's coordinates, crosses a border of the cell, which may be null.
bool LineIntersectsNavCellFlatY(const AINavCell* cell, const NVec3& a, const NVec3& b);
void ScaleLine(AILine& line, float factor);  // at both ends: with 1.2 each grows by a fifth of its length

}  // namespace Characters
