// The border edges of one mesh, for those who want to know whether they would walk into a wall.
#pragma once

#include <vector>

#include "libs/VuxAI/AICommon/Segment.h"

struct AINavMesh;

namespace AI {

struct NavMeshEdgeSet {
    explicit NavMeshEdgeSet(const AINavMesh* mesh);
    Segment GetEdge(size_t index) const;  // in the world

    const AINavMesh* pMesh;
    std::vector<Segment> edges;  // in the mesh, and in the order of its cells
};

}  // namespace AI
