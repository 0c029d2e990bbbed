// Matrices that look somewhere, are taken apart or mirrored.
#pragma once

#include "platform/rw/math/RwMatrix.h"

// The rotation in radians: first about x, then y (at most a quarter turn), then z. A half turn about z is always given
// as -pi: what looks backwards is told from what looks forwards by it. Looking along x, z is 0.
void RwMatrixGetEulerAngles(const RwMatrix* matrix, RwV3d* angles);
// The mirror image in the plane of the points p with normal . p = distance.
void RwMatrixReflect(RwMatrix* out, const RwMatrix* matrix, const RwPlane* plane);

namespace RWS::Utils {

// Sets the three axes and leaves the position alone. The second form looks from the matrix's own position.
void CreateLookAtMatrix(RwMatrix* matrix, const RwV3d* eye, const RwV3d* target);
void CreateLookAtMatrix(RwMatrix* matrix, const RwV3d* target);

}  // namespace RWS::Utils
