/*
 * Copies the sides of a mesh's cells that are marked as border once, when the set is made, and
 * hands them out in world space.
 */
#include "game/AI/NavMeshEdgeSet.h"

#include "libs/VuxAI/NavMesh/AINavMesh.h"

namespace AI {

NavMeshEdgeSet::NavMeshEdgeSet(const AINavMesh* mesh) : pMesh(mesh) {
    for (const AINavCell& cell : mesh->GetCells()) {
        for (unsigned side = 0; side < 3; ++side) {
            if (cell.links[side] != AINavCell::kBorder) continue;
            const AILine edge = cell.GetEdge(side);
            edges.emplace_back(edge.start, edge.end);
        }
    }
}

Segment NavMeshEdgeSet::GetEdge(size_t index) const {
    const Segment& edge = edges[index];
    // A moving mesh is converted on each call, so the edge follows its present place.
    return pMesh->Moves() ? Segment(pMesh->ToWorld(edge.Beg()), pMesh->ToWorld(edge.End())) : edge;
}

}  // namespace AI
