// Turns an effect to where it is aimed.
#pragma once

#include "platform/rw/math/RwMatrix.h"
#include "platform/rw/math/RwV3d.h"

namespace Effects {

// The matrix looks along the direction, upright unless the direction's y is beyond `steepest`. Its position stays, and
// without a direction all of it.
inline void FaceAlong(RwMatrix& matrix, const RwV3d& direction, float steepest) {
    if (!(RwV3dLength(direction) > 0)) return;
    matrix.at = RwV3dNormalize(direction);
    matrix.right = RwV3dNormalize(std::fabs(matrix.at.y) <= steepest ? RwV3dCrossProduct({0, 1, 0}, matrix.at)
                                                                     : RwV3dCrossProduct(matrix.at, {0, 0, 1}));
    matrix.up = RwV3dCrossProduct(matrix.at, matrix.right);
    RwMatrixUpdate(&matrix);
}

}  // namespace Effects
