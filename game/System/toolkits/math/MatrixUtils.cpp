/*
 * Works out rotation angles, mirror images and look-at axes from a matrix's vectors, with branches
 * of their own where angles or axes would be undefined.
 */
#include "game/System/toolkits/math/MatrixUtils.h"

#include <cmath>
#include <limits>
#include <numbers>

#include "game/System/Core/Debug.h"
#include "platform/rw/math/RwV3d.h"

void RwMatrixGetEulerAngles(const RwMatrix* matrix, RwV3d* angles) {
    const RwV3d &right = matrix->right, &up = matrix->up, &at = matrix->at;
    constexpr float kPi = std::numbers::pi_v<float>, kNearlyVertical = 0.999999f, kNearlyHalfTurn = kPi - 0.0001f;
    // Here right.x and right.y are almost 0 and their atan2 would be noise, so the whole remaining
    // turn goes into the x angle. It also keeps asin from a right.z that rounding has pushed past
    // 1.
    if (std::fabs(right.z) > kNearlyVertical) {
        *angles = {std::atan2(-at.y, up.y), std::copysign(kPi / 2, -right.z), 0};
        return;
    }
    *angles = {std::atan2(up.z, at.z), std::asin(-right.z), std::atan2(right.y, right.x)};
    if (angles->z > kNearlyHalfTurn) angles->z = -kPi;
}

void RwMatrixReflect(RwMatrix* out, const RwMatrix* matrix, const RwPlane* plane) {
    // Moves v back by twice its distance from the plane, so the normal must have unit length. With
    // normal (0, 1, 0) and distance 2, a position at y = 5 goes to 5 - 2 * 3 = -1. The axes are
    // directions and use distance 0.
    const auto mirror = [plane](const RwV3d& v, float distance) {
        return v - plane->normal * (2 * (RwV3dDotProduct(v, plane->normal) - distance));
    };
    RwMatrix result = *matrix;
    result.right = mirror(matrix->right, 0);
    result.up = mirror(matrix->up, 0);
    result.at = mirror(matrix->at, 0);
    result.pos = mirror(matrix->pos, plane->distance);
    RwMatrixUpdate(&result);
    *out = result;
}

namespace RWS::Utils {

void CreateLookAtMatrix(RwMatrix* matrix, const RwV3d* eye, const RwV3d* target) {
    const RwV3d at = RwV3dNormalize(*target - *eye);
    // Shrinks to zero as the view nears the vertical. It is zero for a zero at too, so that case
    // is tested first.
    const RwV3d right = RwV3dCrossProduct({0, 1, 0}, at);
    if (RwV3dLength(at) == 0) {
        RWS_WARNING("Camera at same position as target, this is bad");
        matrix->right = {1, 0, 0};
        matrix->up = {0, 1, 0};
        matrix->at = {0, 0, 1};
    } else if (RwV3dLength(right) <= std::numeric_limits<float>::epsilon()) {
        RWS_WARNING("Camera above or below target, this is bad");
        matrix->right = {1, 0, 0};
        matrix->up = {0, 0, 1};
        matrix->at = {0, -1, 0};
    } else {
        matrix->right = RwV3dNormalize(right);
        // Both are unit vectors at right angles, so the product already has length 1.
        matrix->up = RwV3dCrossProduct(at, matrix->right);
        matrix->at = at;
    }
    RwMatrixUpdate(matrix);
}

void CreateLookAtMatrix(RwMatrix* matrix, const RwV3d* target) {
    const RwV3d eye = matrix->pos;
    CreateLookAtMatrix(matrix, &eye, target);
}

}  // namespace RWS::Utils
