#include "game/System/toolkits/math/CD.h"

#include <algorithm>

#include "platform/rw/math/RwV3d.h"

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

// On which side of the line the point lies: above 0, below 0, or 0 on it.
static float Side(const Line& line, const RwV2d& point) {
    return (line.to.x - line.from.x) * (point.y - line.from.y) - (line.to.y - line.from.y) * (point.x - line.from.x);
}

static bool Overlap(float a, float b, float c, float d) {
    return std::max(std::min(a, b), std::min(c, d)) <= std::min(std::max(a, b), std::max(c, d));
}

bool LinesIntersect(const Line& a, const Line& b) {
    return Overlap(a.from.x, a.to.x, b.from.x, b.to.x) && Overlap(a.from.y, a.to.y, b.from.y, b.to.y) &&
           Side(a, b.from) * Side(a, b.to) <= 0 && Side(b, a.from) * Side(b, a.to) <= 0;
}

}  // namespace UTILS::CD
