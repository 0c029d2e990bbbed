// Where lines meet things.
#pragma once

struct RwV3d;

namespace UTILS::CD {

// Whether the way from one point to the other enters the box, and where; at its beginning when that is inside.
bool RayAABBIsec(const RwV3d& from, const RwV3d& to, const RwV3d& min, const RwV3d& max, RwV3d& hit);

}  // namespace UTILS::CD
