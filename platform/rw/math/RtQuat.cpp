/*
 * Builds, combines and blends rotations held as quaternions, and converts them to and from an axis
 * with an angle or a matrix. A product a * b turns by b first and then by a, and the matrix
 * conversions follow the same sense of rotation. Blending and RtQuatUnitConvertToMatrix expect
 * quaternions of length 1.
 */
#include "platform/rw/math/RtQuat.h"

#include <algorithm>
#include <cmath>

#include "platform/rw/math/RwV3d.h"

static constexpr RwReal kRadiansPerDegree = 0.017453292519943295f;

static RwReal Dot(const RtQuat& a, const RtQuat& b) { return RwV3dDotProduct(a.imag, b.imag) + a.real * b.real; }

RtQuat RtQuatNormalize(const RtQuat& quat) {
    const RwReal length = std::sqrt(Dot(quat, quat));
    // A length of zero or NaN gives a default RtQuat instead of a division.
    return length > 0 ? RtQuat{quat.imag * (1 / length), quat.real / length} : RtQuat{};
}

RtQuat RtQuatMultiply(const RtQuat& a, const RtQuat& b) {
    return {RwV3dCrossProduct(a.imag, b.imag) + b.imag * a.real + a.imag * b.real,
            a.real * b.real - RwV3dDotProduct(a.imag, b.imag)};
}

RtQuat RtQuatSlerp(const RtQuat& a, const RtQuat& b, RwReal t) {
    const RwReal cosine = Dot(a, b);
    // A quaternion and its negative are the same rotation, so b is flipped when that is nearer: a
    // cosine of -0.5 blends over 60 degrees instead of 120.
    const RwReal sign = cosine < 0 ? -1.0f : 1.0f;
    // Rounding can push the cosine just above 1, where acos would return NaN.
    const RwReal angle = std::acos(std::min(cosine * sign, 1.0f));
    // Between almost equal rotations the straight way is the same, and doesn't divide by almost nothing.
    const bool near = angle < 0.001f;
    const RwReal weightA = near ? 1 - t : std::sin((1 - t) * angle) / std::sin(angle);
    const RwReal weightB = sign * (near ? t : std::sin(t * angle) / std::sin(angle));
    return RtQuatNormalize({a.imag * weightA + b.imag * weightB, a.real * weightA + b.real * weightB});
}

void RtQuatRotate(RtQuat* quat, const RwV3d* axis, RwReal degrees, RwOpCombineType combine) {
    // A quaternion holds half the angle: 90 degrees about z gives imag (0, 0, 0.707) and real
    // 0.707. The axis may have another length than 1.
    const RwReal half = degrees * 0.5f * kRadiansPerDegree;
    const RtQuat turn{RwV3dNormalize(*axis) * std::sin(half), std::cos(half)};
    switch (combine) {
        case rwCOMBINEREPLACE:
            *quat = turn;
            break;
        // The new turn acts before the one already held; in the next case it acts after it.
        case rwCOMBINEPRECONCAT:
            *quat = RtQuatMultiply(*quat, turn);
            break;
        case rwCOMBINEPOSTCONCAT:
            *quat = RtQuatMultiply(turn, *quat);
            break;
    }
}

void RtQuatQueryRotate(const RtQuat* quat, RwV3d* unitAxis, RwReal* degrees) {
    // atan2 needs only the ratio of sine to real, so the length of the quaternion doesn't matter.
    // The angle comes out from 0 to 360; a turn of -90 about z is reported as 90 about (0, 0, -1).
    const RwReal sine = RwV3dLength(quat->imag);
    // Without a turn any axis will do.
    *unitAxis = sine > 0 ? quat->imag * (1 / sine) : RwV3d{0, 0, 1};
    *degrees = 2 * std::atan2(sine, quat->real) / kRadiansPerDegree;
}

bool RtQuatConvertFromMatrix(RtQuat* quat, const RwMatrix* matrix) {
    const RwV3d &right = matrix->right, &up = matrix->up, &at = matrix->at;
    // The determinant is zero for flattened axes and not finite for broken ones; neither describes
    // a rotation.
    if (!std::isnormal(RwV3dDotProduct(right, RwV3dCrossProduct(up, at)))) {
        *quat = {};
        return false;
    }
    // Four times the square of each part; the largest one divides the others.
    const RwReal squares[4] = {1 + right.x - up.y - at.z, 1 - right.x + up.y - at.z, 1 - right.x - up.y + at.z,
                               1 + right.x + up.y + at.z};
    const RwReal yz = up.z + at.y, zx = at.x + right.z, xy = right.y + up.x;
    const RwReal wx = up.z - at.y, wy = at.x - right.z, wz = right.y - up.x;
    RtQuat result;
    // Each case holds the quaternion times four times its largest part, which RtQuatNormalize
    // divides out. The squares add up to 4, so the largest is at least 1. A half turn about x
    // gives 4, 0, 0, 0: starting from the real part would leave only zeros.
    switch (std::max_element(squares, squares + 4) - squares) {
        case 0:
            result = {{squares[0], xy, zx}, wx};
            break;
        case 1:
            result = {{xy, squares[1], yz}, wy};
            break;
        case 2:
            result = {{zx, yz, squares[2]}, wz};
            break;
        default:
            result = {{wx, wy, wz}, squares[3]};
            break;
    }
    *quat = RtQuatNormalize(result);
    return true;
}

void RtQuatUnitConvertToMatrix(const RtQuat* quat, RwMatrix* matrix) {
    const RwReal x = quat->imag.x, y = quat->imag.y, z = quat->imag.z, w = quat->real;
    matrix->right = {1 - 2 * (y * y + z * z), 2 * (x * y + w * z), 2 * (z * x - w * y)};
    matrix->up = {2 * (x * y - w * z), 1 - 2 * (z * z + x * x), 2 * (y * z + w * x)};
    matrix->at = {2 * (z * x + w * y), 2 * (y * z - w * x), 1 - 2 * (x * x + y * y)};
    RwMatrixUpdate(matrix);
    // The flag is set without a check, so the length matters: imag (0, 0, 1) with real 1 would
    // give right = (-1, 2, 0), which isn't a unit vector.
    matrix->flags |= rwMATRIXTYPEORTHONORMAL;
}
