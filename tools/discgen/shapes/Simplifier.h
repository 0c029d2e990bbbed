// Takes out the corners of a lit mesh that nobody would miss.
//
// Light is computed on finely cut triangles, but most of it changes evenly, which a few large ones show as well. Form,
// textures and light stay as they are, but for differences that can't be seen.
#pragma once

#include "tools/discgen/shapes/Mesh.h"

namespace discgen {

// `light` has a colour for each corner, in the order of the facets.
void Simplify(Mesh& mesh, std::vector<RwRGBA>& light);

}  // namespace discgen
