// Matrices that look somewhere, lie between two others, or are taken apart.
#pragma once

#include "platform/rw/RwMatrix.h"

// Radians about x, y and z, in the order in which they are applied. Looking straight up or down gives z = 0.
void RwMatrixGetEulerAngles(const RwMatrix* matrix, RwV3d* angles);
// The mirror image in the plane.
void RwMatrixReflect(RwMatrix* out, const RwMatrix* matrix, const RwPlane* plane);

namespace RWS::Utils {

// Sets the three axes and leaves the position alone. The second form looks from the matrix's own position.
void CreateLookAtMatrix(RwMatrix* matrix, const RwV3d* eye, const RwV3d* target);
void CreateLookAtMatrix(RwMatrix* matrix, const RwV3d* target);

// From a at t = 0 to b at t = 1, turning by the shorter way.
void InterpolateMatrices(RwMatrix* out, const RwMatrix* a, const RwMatrix* b, float t);

}  // namespace RWS::Utils
