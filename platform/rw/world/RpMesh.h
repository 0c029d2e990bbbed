// Vertices and triangles, as a geometry and a world sector hold them.
//
// Physics points straight into the vertices (12 bytes apart) and triangles (8 bytes apart), so a finished mesh never
// moves in memory. Normals, prelights and texture coordinates are either absent or as many as the vertices.
#pragma once

#include <vector>

#include "platform/rw/math/RwTypes.h"

struct RpTriangle {
    RwUInt16 vertIndex[3] = {};
    RwUInt16 matIndex = 0;
};
static_assert(sizeof(RpTriangle) == 8 && sizeof(RwV3d) == 12);

struct RwTexCoords {
    RwReal u = 0, v = 0;
};

inline constexpr RwInt32 kRpMaxTexCoordSets = 8;

struct RpMesh {
    std::vector<RwV3d> vertices, normals;
    std::vector<RwRGBA> prelights;
    std::vector<std::vector<RwTexCoords>> texCoords;  // a set for each texture
    std::vector<RpTriangle> triangles;
};

RwBBox RpMeshGetBBox(const RpMesh& mesh);
