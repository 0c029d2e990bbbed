// Makes slivers plump. Ways lead through the middles of edges, and characters feel only the walls two cells around.
#pragma once

#include "tools/discgen/shapes/Mesh.h"

namespace discgen {

// Turns the edge between two facets of one surface wherever that widens their narrowest angle, seen from above.
void EvenTriangles(Mesh& mesh);

}  // namespace discgen
