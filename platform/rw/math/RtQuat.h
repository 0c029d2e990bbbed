// Rotations as quaternions: imaginary part first. A unit quaternion and its negative turn alike.
#pragma once

#include "platform/rw/math/RwMatrix.h"

struct RtQuat {
    RwV3d imag;
    RwReal real = 1;
};

RtQuat RtQuatNormalize(const RtQuat& quat);               // of length zero: no rotation
RtQuat RtQuatMultiply(const RtQuat& a, const RtQuat& b);  // b turns first, then a
// Along the shorter way, at constant speed: t = 0 gives a, 1 gives b.
RtQuat RtQuatSlerp(const RtQuat& a, const RtQuat& b, RwReal t);

void RtQuatRotate(RtQuat* quat, const RwV3d* axis, RwReal degrees, RwOpCombineType combine);
void RtQuatQueryRotate(const RtQuat* quat, RwV3d* unitAxis, RwReal* degrees);  // 0 to 360
// Of an orthonormal matrix. False, and no rotation, when its axes span no space.
bool RtQuatConvertFromMatrix(RtQuat* quat, const RwMatrix* matrix);
// Writes the axes of a matrix and leaves its position; the quaternion has length 1.
void RtQuatUnitConvertToMatrix(const RtQuat* quat, RwMatrix* matrix);
