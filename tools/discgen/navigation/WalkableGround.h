// Covers all of a scene on which somebody can stand with triangles, also roofs and crates that nobody gets to.
//
// Neighbours share their corners to the bit. They reach right up to walls and ledges: characters keep their distance
// themselves. Versions of the library that does the work differ by single triangles, so nothing may rely on numbers.
#pragma once

#include "game/System/toolkits/math/NVec3.h"
#include "tools/discgen/navigation/NavigationPlan.h"

namespace discgen {

struct Mesh;
class RayCaster;

struct GroundTriangle {
    NVec3 GetCentre() const { return (corners[0] + corners[1] + corners[2]) / 3; }

    std::array<NVec3, 3> corners;  // against the clock, seen from above
    NavigationPlan::Kind kind;
};

// `floor` casts at `touched`. The scene is blamed for what goes wrong.
std::vector<GroundTriangle> FindWalkableGround(const Mesh& touched, const RayCaster& floor, const NavigationPlan& plan,
                                               const Statement& scene);

}  // namespace discgen
