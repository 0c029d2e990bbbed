// Outlines that lie flat: x and z of their corners, seen from above.
#pragma once

#include <vector>

#include "platform/rw/math/RwTypes.h"

namespace discgen {

using Outline = std::vector<RwV2d>;  // y stands for z

// Against the clock as seen from above, which is how all other functions want it.
Outline Oriented(Outline outline);
// Cuts the corners off, again and again: the result is a smooth curve within the outline. A line keeps its ends.
Outline Smoothed(const Outline& outline, int times, bool isLine = false);
// Each edge moved inwards.
Outline Inset(const Outline& outline, float distance);
// Three indices for each triangle. The outline must not cross itself.
std::vector<int> Triangulate(const Outline& outline);

}  // namespace discgen
