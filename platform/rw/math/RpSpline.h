// A smooth curve through its control points, which it passes at equal steps of its parameter.
#pragma once

#include <vector>

#include "platform/rw/math/RwTypes.h"

struct RwStream;

inline constexpr RwUInt32 kRpSplineChunk = 0xF06;

enum RpSplineType { rpSPLINETYPEOPENLOOPBSPLINE = 1, rpSPLINETYPECLOSEDLOOPBSPLINE = 2 };
enum RpSplinePath { rpSPLINEPATHSMOOTH = 10 };

struct RpSpline {
    RpSplineType type = rpSPLINETYPEOPENLOOPBSPLINE;
    std::vector<RwV3d> controlPoints;  // writable in place
};

inline bool RpSplinePluginAttach() { return true; }  // built in

RpSpline* RpSplineCreate(RwInt32 numControlPoints, RpSplineType type, const RwV3d* controlPoints);  // 2 at least
void RpSplineDestroy(RpSpline* spline);
RwInt32 RpSplineGetNumControlPoints(const RpSpline* spline);
const RwV3d* RpSplineGetControlPoint(const RpSpline* spline, RwInt32 index);  // null outside
void RpSplineSetControlPoint(RpSpline* spline, RwInt32 index, const RwV3d* point);

// The parameter runs from 0 to 1. The tangent has length 1; either result may be null.
void RpSplineFindPosition(const RpSpline* spline, RpSplinePath path, RwReal parameter, RwV3d* position, RwV3d* tangent);

RpSpline* RpSplineStreamRead(RwStream* stream);  // behind the chunk's header; null when it is damaged
bool RpSplineStreamWrite(const RpSpline* spline, RwStream* stream);  // writes the header too
