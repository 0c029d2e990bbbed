// Where straight lines meet boxes and each other.
#pragma once

#include "platform/rw/RwTypes.h"

namespace UTILS::CD {

// Whether the way from one point to the other enters the box, and where: at `from` when it begins inside.
bool RayAABBIsec(const RwV3d& from, const RwV3d& to, const RwV3d& boxMin, const RwV3d& boxMax, RwV3d& hit);

struct Line {
    RwV2d from, to;
};
bool LinesIntersect(const Line& a, const Line& b);  // touching counts

}  // namespace UTILS::CD
