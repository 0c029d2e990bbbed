// Boxes along the axes: `inf` is the lowest corner, `sup` the highest.
#pragma once

#include "platform/rw/math/RwTypes.h"

void RwBBoxCalculate(RwBBox* box, const RwV3d* points, RwInt32 count);  // of no points: all zero
void RwBBoxAddPoint(RwBBox* box, const RwV3d* point);
// From the nearest point of the box to the point; 0 inside.
RwReal RwBBoxSquaredDistance(const RwBBox* box, const RwV3d* point);
