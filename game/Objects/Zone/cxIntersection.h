// What a query for the zone's ground and walls has found.
#pragma once

#include "platform/rw/math/RwTypes.h"

struct cxIntersection {
    void Clear() { *this = {}; }

    RwV3d Normal, Position;
    int FaceID = -1;  // of the triangle in its sector
    RwV3d verts[3];
    float distance = -1;  // along the query's line: 0 at its start, 1 at its end
    RwUInt16 matIndex = 0xFFFF;
    int surfType = 50;  // not known
};
