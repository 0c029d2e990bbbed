// Triangles on their way from the sources to the game, each with all that belongs to it.
//
// Seen from outside, corners go round against the clock. Texture coordinates are in metres until a surface is put on.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "platform/rw/math/RwMatrix.h"
#include "platform/rw/world/RpMesh.h"

namespace discgen {

struct Corner {
    RwV3d position, normal;
    RwTexCoords uv;
};

inline constexpr uint8_t kNoPiece = 0xFF;

struct Facet {
    Corner corners[3];
    std::string texture;
    bool rim = false;          // a side of something flat, which can have a surface of its own
    bool bright = false;       // shows its texture as it is: no light falls on it, and it throws no shadow
    float shine = 0;           // how strongly the surroundings mirror in it
    float coarse = 1;          // how much longer than usual its edges may stay when light is baked
    uint8_t bone = 0;          // that it hangs on, in a figure
    uint8_t piece = kNoPiece;  // AtomicTags::E_AtomicType
    uint8_t surface = 255;     // of the ground: SurfaceTags::E_SurfaceType, which becomes the red of its material
};

struct Mesh {
    std::vector<Facet> facets;

    void Triangle(const Corner& a, const Corner& b, const Corner& c, bool rim = false);
    void Quad(const Corner& a, const Corner& b, const Corner& c, const Corner& d, bool rim = false);
    void Append(const Mesh& mesh);
    void TurnInsideOut();
    void Transform(const RwMatrix& matrix);  // also mirrored and squeezed ones
};

RwV3d NormalOf(const Facet& facet);  // of the plane, unit length

// Cuts triangles until no edge is longer than each of them may have, but for bright ones. Edges are halved by their own
// length, so neighbours stay joined.
Mesh Subdivide(const Mesh& mesh, const std::function<float(const Facet&)>& longestEdge);

}  // namespace discgen
