// A transformation: p' = p.x * right + p.y * up + p.z * at + pos.
//
// The 64 bytes lie in this order in files too (pos at byte 48). y is up, `at` is where an object looks, right = up x
// at. Angles are degrees, right-handed about their axis. Who writes the numbers in place calls RwMatrixUpdate
// afterwards.
#pragma once

#include "platform/rw/math/RwTypes.h"

struct RwMatrixTag {
    RwV3d right{1, 0, 0};
    RwUInt32 flags = 0;
    RwV3d up{0, 1, 0};
    RwUInt32 pad1 = 0;
    RwV3d at{0, 0, 1};
    RwUInt32 pad2 = 0;
    RwV3d pos{0, 0, 0};
    RwUInt32 pad3 = 0;
};
using RwMatrix = RwMatrixTag;
static_assert(sizeof(RwMatrix) == 64 && offsetof(RwMatrix, pos) == 48);

enum RwMatrixFlag : RwUInt32 {
    rwMATRIXTYPENORMAL = 1,
    rwMATRIXTYPEORTHONORMAL = 3,  // a mask
    rwMATRIXINTERNALIDENTITY = 0x20000,
};

void RwMatrixSetIdentity(RwMatrix* matrix);
// A point goes through a first, then through b. out may be one of them.
void RwMatrixMultiply(RwMatrix* out, const RwMatrix* a, const RwMatrix* b);
void RwMatrixTransform(RwMatrix* matrix, const RwMatrix* transform, RwOpCombineType combine);
void RwMatrixTranslate(RwMatrix* matrix, const RwV3d* translation, RwOpCombineType combine);
void RwMatrixScale(RwMatrix* matrix, const RwV3d* scale, RwOpCombineType combine);
void RwMatrixRotate(RwMatrix* matrix, const RwV3d* axis, RwReal degrees, RwOpCombineType combine);
// False, and the identity, for a matrix that cannot be inverted.
bool RwMatrixInvert(RwMatrix* out, const RwMatrix* in);
void RwMatrixOrthoNormalize(RwMatrix* out, const RwMatrix* in);
// Neither changes a number: the first says that they changed, the second derives the flags from them anew.
void RwMatrixUpdate(RwMatrix* matrix);
void RwMatrixOptimize(RwMatrix* matrix);
RwReal _rwMatrixNormalError(const RwMatrix* matrix);
RwReal _rwMatrixOrthogonalError(const RwMatrix* matrix);

void RwV3dTransformPoint(RwV3d* out, const RwV3d* in, const RwMatrix* matrix);
void RwV3dTransformPoints(RwV3d* out, const RwV3d* in, RwInt32 count, const RwMatrix* matrix);
void RwV3dTransformVector(RwV3d* out, const RwV3d* in, const RwMatrix* matrix);  // without the position
