// Computes how light falls on a zone's scenery: soft shadows of the sun, and corners that see little of the sky.
//
// The result is added to what the lights of the running game give, so the sun leaves a share to them.
#pragma once

#include "tools/discgen/shapes/Mesh.h"
#include "tools/discgen/source/Words.h"

namespace discgen {

class Palette;

struct Lighting {
    RwV3d toSun{0.4f, 0.8f, 0.3f};
    RwRGBAReal sun{0.5f, 0.48f, 0.4f, 1}, sky{0.5f, 0.55f, 0.6f, 1}, ground{0.3f, 0.28f, 0.22f, 1};
};

// Cuts triangles where light and shadow meet, and returns a colour for each corner, in the order of the facets.
std::vector<RwRGBA> BakeLight(Mesh& mesh, const Lighting& lighting);

// For the lights of the running game: what is bright gets none of them, and round things lose the sun a little early.
// Their few sides shadow each other where their normals would still have light, and that edge is jagged.
void TurnNormalsForTheSun(Mesh& mesh, const Lighting& lighting);

}  // namespace discgen
