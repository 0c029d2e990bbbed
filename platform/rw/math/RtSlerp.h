// The way from one place to another: the rotation at constant speed, the position along a straight line.
#pragma once

#include "platform/rw/math/RtQuat.h"

struct RtSlerp {
    RtQuat startRotation, endRotation;
    RwV3d startPosition, endPosition;
};

void RtSlerpInitialize(RtSlerp* slerp, const RwMatrix* start, const RwMatrix* end);  // both orthonormal
void RtSlerpGetMatrix(const RtSlerp* slerp, RwMatrix* matrix, RwReal t);             // t from 0 to 1
