// From the world to the eye of the current camera, as the chip has it: x to the right, y up, looking along -z.
#pragma once

#include "platform/gx/GXState.h"
#include "platform/rw/math/RwMatrix.h"

struct RwCamera;

void RxSetView(const RwCamera& camera);  // at the beginning of its update
RwV3d RxPointToEye(const RwV3d& point);
RwV3d RxVectorToEye(const RwV3d& vector);
Mtx RxToMtx(const RwMatrix& matrix);        // as it is
Mtx RxMatrixToEye(const RwMatrix* object);  // null: from the world

// Asks the transform hook, then loads the matrix.
void _rwDlTransformSetup(const RwMatrix* object, bool loadNormals);
