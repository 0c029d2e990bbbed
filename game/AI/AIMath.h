// Geometry along the ground.
#pragma once

#include "game/System/toolkits/math/NVec3.h"

namespace AI {

// The level direction from one point to another, of length 1; zero when one is above the other.
inline NVec3 Vec2dToPoint(const NVec3& from, const NVec3& to) {
    NVec3 way(to.x - from.x, 0, to.z - from.z);
    way.Normalize();
    return way;
}

}  // namespace AI
