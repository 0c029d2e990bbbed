#include "game/System/toolkits/math/CD.h"

#include <algorithm>

#include "platform/rw/RwV3d.h"

namespace UTILS::CD {

// Narrows the part of the way that lies between two parallel planes; false when nothing is left.
static bool Clip(float from, float way, float min, float max, float& enter, float& leave) {
    if (way == 0) return from >= min && from <= max;
    const float a = (min - from) / way, b = (max - from) / way;
    enter = std::max(enter, std::min(a, b));
    leave = std::min(leave, std::max(a, b));
    return enter <= leave;
}

bool RayAABBIsec(const RwV3d& from, const RwV3d& to, const RwV3d& min, const RwV3d& max, RwV3d& hit) {
    const RwV3d way = to - from;
    float enter = 0, leave = 1;
    if (!Clip(from.x, way.x, min.x, max.x, enter, leave) || !Clip(from.y, way.y, min.y, max.y, enter, leave) ||
        !Clip(from.z, way.z, min.z, max.z, enter, leave)) {
        return false;
    }
    hit = from + way * enter;
    return true;
}

}  // namespace UTILS::CD
