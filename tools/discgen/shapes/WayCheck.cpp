/*
 * Walks along a way in small strides and fails its statement at the first place where nobody could
 * go on. Each stride looks for the floor below, compares it with the last one, and then feels
 * ahead and to both sides for obstacles. The height found is carried into the next stride, so
 * ramps and stairs are followed up and down. What comes back are the places stepped on, the start
 * included.
 */
#include "tools/discgen/shapes/WayCheck.h"

#include <cmath>

#include "platform/rw/math/RwV3d.h"
#include "tools/discgen/shapes/RayCaster.h"
#include "tools/discgen/source/Words.h"

namespace discgen {

namespace {

// The limit holds for each stride, so slopes up to about 50 degrees pass.
constexpr float kStride = 0.1f, kHighestStep = 0.12f;
constexpr float kHalfWidth = 0.5f;                           // of who walks, and some room
constexpr float kKnees = 0.5f, kChest = 1.0f, kHead = 1.7f;  // above the floor

}  // namespace

std::string NamePlace(const RwV3d& place) {
    const auto round = [](float value) { return std::to_string(static_cast<int>(std::lround(value))); };
    return round(place.x) + " " + round(place.y) + " " + round(place.z);
}

std::vector<RwV3d> CheckWay(const RayCaster& ground, const Statement& way) {
    constexpr RwV3d kDown{0, -1, 0};
    constexpr float kDeepest = 100;
    Words words(way);
    const float start = words.Real();
    const std::vector<float> points = words.Reals();
    words.End();
    if (points.size() < 4 || points.size() % 2) way.Fail("a way leads through two points or more");
    // The first number is only a height to look down from; the floor beneath it decides where the
    // walk begins.
    RwV3d place{points[0], start, points[1]};
    place.y -= ground.Cast(place, kDown, kDeepest).distance;

    std::vector<RwV3d> places{place};
    for (size_t i = 2; i < points.size(); i += 2) {
        const RwV3d from{points[i - 2], 0, points[i - 1]}, to{points[i], 0, points[i + 1]};
        const RwV3d ahead = RwV3dNormalize(to - from), side{ahead.z, 0, -ahead.x};
        // Only whole strides count, and the next stretch starts from its own point.
        const int strides = static_cast<int>(RwV3dLength(to - from) / kStride);
        for (int stride = 0; stride < strides; ++stride) {
            const RwV3d next = from + ahead * (kStride * static_cast<float>(stride + 1));
            const RwV3d above{next.x, place.y + kKnees, next.z};
            // Measured from knee height over the last floor: a hit 0.45 below gives -0.05, a small
            // step up, and one at 0.6 gives 0.1 down.
            const float drop = ground.Cast(above, kDown, kDeepest).distance - kKnees;
            if (drop > kHighestStep) way.Fail("the way has a hole at " + NamePlace(place));
            if (-drop > kHighestStep) way.Fail("the way has a step at " + NamePlace(place));
            place = {next.x, place.y - drop, next.z};
            places.push_back(place);
            for (const float height : {kKnees, kChest, kHead}) {
                const RwV3d body{place.x, place.y + height, place.z};
                for (const RwV3d& direction : {ahead, side, -side}) {
                    if (ground.Cast(body, direction, kHalfWidth).distance < kHalfWidth) {
                        way.Fail("something stands in the way at " + NamePlace(place));
                    }
                }
            }
        }
    }
    return places;
}

}  // namespace discgen
