// The bodies that everything on the disc is built of. Each stands on the ground around the origin.
#pragma once

#include "tools/discgen/shapes/Mesh.h"
#include "tools/discgen/shapes/Polygon.h"

namespace discgen {

// The bevel takes the edges off, which then shine like sanded wood.
Mesh MakeBox(const RwV3d& size, float bevel);
// A ramp: rises towards +z from nothing to its full height.
Mesh MakeWedge(const RwV3d& size);
Mesh MakeStairs(const RwV3d& size, int steps);
// Turned on a lathe: the profile has radius and height of each ring, from below.
Mesh MakeLathe(const std::vector<RwV2d>& profile, int sides);
std::vector<RwV2d> CapsuleProfile(float radius, float height, int sides);
// Along a line through space, open at the ends.
Mesh MakeTube(float radius, const std::vector<RwV3d>& line, int sides);
// A flat piece with that outline, sawn out of a board. Its sides are the rim.
Mesh MakePlate(const Outline& outline, float thickness, float bevel, bool hasBottom);
// A strip of that width which lies on the ground along a line.
Mesh MakeRibbon(float width, const std::vector<RwV3d>& line);
// Hilly ground; at the edges it is flat.
Mesh MakeField(const RwV3d& size, float cell, float waves, int seed);
// A picture that stands upright and is seen from both sides; its texture covers it once.
Mesh MakeCard(float width, float height);

}  // namespace discgen
