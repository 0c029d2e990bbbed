/*
 * Makes the two kinds of path that a source can spell out, splines and polygons, by reading points
 * up to the end of the line, checking them and packing them as an asset.
 */
#include "tools/discgen/entities/Paths.h"

#include "platform/rw/math/RpSpline.h"
#include "platform/rw/math/RwV3d.h"
#include "tools/assets/EngineObject.h"
#include "tools/assets/StreamWriter.h"
#include "tools/discgen/source/Words.h"

namespace discgen {

static constexpr size_t kBehindPathName = 2;

static void CheckPoints(const std::vector<RwV3d>& points, size_t least, const Statement& statement) {
    if (points.size() < least) statement.Fail("it needs " + std::to_string(least) + " points at least");
    // Only neighbours are compared, so a path may come back to an earlier point.
    for (size_t index = 1; index < points.size(); ++index) {
        if (RwV3dLength(points[index] - points[index - 1]) == 0) statement.Fail("a point is there twice in a row");
    }
}

Asset MakeSpline(const Statement& statement) {
    Words words(statement, kBehindPathName);
    RpSpline spline;
    if (words.Takes("closed")) spline.type = rpSPLINETYPECLOSEDLOOPBSPLINE;
    while (!words.IsFinished()) spline.controlPoints.push_back(words.Vector());
    CheckPoints(spline.controlPoints, 2, statement);
    return {"rwID_SPLINE", assets::WriteObject([&](RwStream* out) { return RpSplineStreamWrite(&spline, out); }), {}};
}

Asset MakePolygon(const Statement& statement) {
    Words words(statement, kBehindPathName);
    // One height serves all corners, which are then given as pairs of x and z: "polygon yard
    // height 2 0 0 4 0 4 4" has the corners 0 2 0, 4 2 0 and 4 2 4.
    const float height = words.Takes("height") ? words.Real() : 0;
    // The braces below matter: they guarantee that x is read before z, which the arguments of a
    // plain call wouldn't.
    std::vector<RwV3d> corners;
    while (!words.IsFinished()) corners.push_back({words.Real(), height, words.Real()});
    CheckPoints(corners, 3, statement);
    assets::Bytes area;
    area.U32(static_cast<uint32_t>(corners.size()));
    for (const RwV3d& corner : corners) area.Real(corner.x).Real(corner.y).Real(corner.z);
    return {"rwID_POLYAREA", assets::WrapResource(area), {}};
}

}  // namespace discgen
