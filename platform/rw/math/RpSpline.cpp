/*
 * Stores control points and evaluates a piecewise cubic curve through them. RpSplineFindPosition
 * picks the span that the parameter falls into and gets its four surrounding points from PointAt,
 * which invents neighbours where an open curve ends. That needs at least two points, so both
 * RpSplineCreate and the stream reader refuse fewer. Reading and writing share DescribeSpline.
 */
#include "platform/rw/math/RpSpline.h"

#include <algorithm>

#include "platform/rw/core/ChunkIo.h"
#include "platform/rw/math/RwV3d.h"

RpSpline* RpSplineCreate(RwInt32 numControlPoints, RpSplineType type, const RwV3d* controlPoints) {
    if (numControlPoints < 2) {
        return nullptr;
    }
    // The points are copied, so the caller keeps its array.
    return new RpSpline{type, {controlPoints, controlPoints + numControlPoints}};
}

void RpSplineDestroy(RpSpline* spline) { delete spline; }

RwInt32 RpSplineGetNumControlPoints(const RpSpline* spline) {
    return static_cast<RwInt32>(spline->controlPoints.size());
}

const RwV3d* RpSplineGetControlPoint(const RpSpline* spline, RwInt32 index) {
    return index >= 0 && index < RpSplineGetNumControlPoints(spline) ? &spline->controlPoints[index] : nullptr;
}

void RpSplineSetControlPoint(RpSpline* spline, RwInt32 index, const RwV3d* point) {
    if (RpSplineGetControlPoint(spline, index)) {
        spline->controlPoints[index] = *point;
    }
}

// Also the points before the first and behind the last: a closed curve goes round, an open one runs out straight.
static RwV3d PointAt(const RpSpline& spline, RwInt32 index) {
    const std::vector<RwV3d>& points = spline.controlPoints;
    const RwInt32 count = static_cast<RwInt32>(points.size());
    if (spline.type == rpSPLINETYPECLOSEDLOOPBSPLINE) {
        // Callers ask for -1 to count + 1. With 4 points, -1 gives point 3 and 5 gives point 1;
        // adding count keeps the remainder from being negative.
        return points[(index + count) % count];
    }
    if (index < 0) {
        return points[0] * 2 - points[1];
    }
    return index < count ? points[index] : points[count - 1] * 2 - points[count - 2];
}

// Between two points the curve is the cubic whose slope at each of them is that of the line between its neighbours.
void RpSplineFindPosition(const RpSpline* spline, RpSplinePath, RwReal parameter, RwV3d* position, RwV3d* tangent) {
    const RwInt32 count = RpSplineGetNumControlPoints(spline);
    const RwInt32 spans = spline->type == rpSPLINETYPECLOSEDLOOPBSPLINE ? count : count - 1;
    // The comparison also sends NaN to 0. With 5 points on an open curve there are 4 spans, so 0.5
    // lands exactly on point 2.
    const RwReal along = (parameter > 0 ? std::min(parameter, 1.0f) : 0) * static_cast<RwReal>(spans);
    // Parameter 1 would start a span behind the last one; it becomes the last span with t = 1
    // instead.
    const RwInt32 span = std::min(static_cast<RwInt32>(along), spans - 1);
    const RwReal t = along - static_cast<RwReal>(span);

    const RwV3d before = PointAt(*spline, span - 1), start = PointAt(*spline, span);
    const RwV3d end = PointAt(*spline, span + 1), after = PointAt(*spline, span + 2);
    // The slope at the start is linear, and square is whatever makes the sum reach end at t = 1.
    // For 0, 1, 3, 4 in one coordinate, linear is 1.5, cubic -1 and square 1.5: 1 + 1.5 + 1.5 - 1
    // = 3.
    const RwV3d linear = (end - before) * 0.5f;
    const RwV3d cubic = (start - end) * 1.5f + (after - before) * 0.5f;
    const RwV3d square = end - start - linear - cubic;
    if (position) {
        *position = start + (linear + (square + cubic * t) * t) * t;
    }
    // This is the derivative of the same cubic, scaled to length 1, so it tells the direction but
    // not the speed.
    if (tangent) {
        *tangent = RwV3dNormalize(linear + (square * 2 + cubic * (3 * t)) * t);
    }
}

static void DescribeSpline(ChunkIo& io, RpSpline& spline) {
    // The type is read as a plain number and reaches the enum only after the check.
    RwUInt32 type = spline.type;
    io.Value(type);
    io.Array(spline.controlPoints);
    io.Require((type == rpSPLINETYPEOPENLOOPBSPLINE || type == rpSPLINETYPECLOSEDLOOPBSPLINE) &&
               spline.controlPoints.size() >= 2);
    if (io.IsGood()) {
        spline.type = static_cast<RpSplineType>(type);
    }
}

RpSpline* RpSplineStreamRead(RwStream* stream) {
    RpSpline* spline = new RpSpline;
    ChunkIo io(stream, ChunkIo::kRead);
    DescribeSpline(io, *spline);
    if (!io.IsGood()) {
        delete spline;
        return nullptr;
    }
    return spline;
}

bool RpSplineStreamWrite(const RpSpline* spline, RwStream* stream) {
    // Writing only assigns the type back to itself, so the spline doesn't change despite the cast.
    return WriteChunk(stream, kRpSplineChunk, [&](ChunkIo& io) { DescribeSpline(io, const_cast<RpSpline&>(*spline)); });
}
