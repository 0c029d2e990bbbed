/*
 * Grows boxes point by point and measures how far a point lies outside one.
 */
#include "platform/rw/math/RwBBox.h"

#include <algorithm>

#include "platform/rw/math/RwV3d.h"

void RwBBoxCalculate(RwBBox* box, const RwV3d* points, RwInt32 count) {
    *box = count > 0 ? RwBBox{points[0], points[0]} : RwBBox{};
    // The first point is already both corners; growing a zero box instead would pull in the
    // origin.
    for (RwInt32 i = 1; i < count; ++i) {
        RwBBoxAddPoint(box, &points[i]);
    }
}

void RwBBoxAddPoint(RwBBox* box, const RwV3d* point) {
    box->inf = {std::min(box->inf.x, point->x), std::min(box->inf.y, point->y), std::min(box->inf.z, point->z)};
    box->sup = {std::max(box->sup.x, point->x), std::max(box->sup.y, point->y), std::max(box->sup.z, point->z)};
}

RwReal RwBBoxSquaredDistance(const RwBBox* box, const RwV3d* point) {
    const auto outside = [](RwReal value, RwReal low, RwReal high) {
        // Between the bounds 0 wins. For bounds 0 to 2, the value 5 gives max(-5, 3, 0) = 3.
        return std::max({low - value, value - high, 0.0f});
    };
    const RwV3d away{outside(point->x, box->inf.x, box->sup.x), outside(point->y, box->inf.y, box->sup.y),
                     outside(point->z, box->inf.z, box->sup.z)};
    return RwV3dDotProduct(away, away);
}
