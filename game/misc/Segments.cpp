/*
 * Tests a stretch of line against a box, axis by axis, and two stretches against each other by the
 * sides on which their ends lie. Touching counts in both.
 */
#include "game/misc/Segments.h"

#include <algorithm>

#include "platform/rw/RwV3d.h"

namespace UTILS::CD {

bool RayAABBIsec(const RwV3d& from, const RwV3d& to, const RwV3d& boxMin, const RwV3d& boxMax, RwV3d& hit) {
    float enter = 0, leave = 1;
    for (const auto axis : {&RwV3d::x, &RwV3d::y, &RwV3d::z}) {
        const float start = from.*axis, way = to.*axis - start;
        // Without movement along this axis there is nothing to divide by; the start must already
        // lie between the two faces.
        if (way == 0) {
            if (start < boxMin.*axis || start > boxMax.*axis) return false;
            continue;
        }
        // Shares of the way: from 0 to 10, a box from 2 to 4 gives 0.2 and 0.4. Going backwards
        // swaps them, hence min and max below.
        const float low = (boxMin.*axis - start) / way, high = (boxMax.*axis - start) / way;
        enter = std::max(enter, std::min(low, high));
        leave = std::min(leave, std::max(low, high));
    }
    if (enter > leave) return false;
    hit = from + (to - from) * enter;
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
    // Lines along one another give 0 for every side, even when they lie apart; the overlap tests
    // rule that out.
    return Overlap(a.from.x, a.to.x, b.from.x, b.to.x) && Overlap(a.from.y, a.to.y, b.from.y, b.to.y) &&
           Side(a, b.from) * Side(a, b.to) <= 0 && Side(b, a.from) * Side(b, a.to) <= 0;
}

}  // namespace UTILS::CD
