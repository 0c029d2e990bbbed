// Where lines meet things.
#pragma once

#include "platform/rw/math/RwTypes.h"

namespace UTILS::CD {

// Whether the way from one point to the other enters the box, and where; at its beginning when that is inside.
bool RayAABBIsec(const RwV3d& from, const RwV3d& to, const RwV3d& min, const RwV3d& max, RwV3d& hit);

struct Line {
    RwV2d from, to;
};
bool LinesIntersect(const Line& a, const Line& b);  // touching counts

}  // namespace UTILS::CD
