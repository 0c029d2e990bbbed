// Drawing in the world: transform vertices, draw with them as often as wanted, end.
//
// RwIm3DTransform copies the vertices, so the caller may change them at once.
#pragma once

#include "platform/rw/draw/RwPrimitiveType.h"
#include "platform/rw/math/RwMatrix.h"

struct RxObjSpace3DVertex {
    RwReal x = 0, y = 0, z = 0;
    RwReal nx = 0, ny = 0, nz = 0;
    RwUInt8 r = 255, g = 255, b = 255, a = 255;
    RwReal u = 0, v = 0;
};
using RwIm3DVertex = RxObjSpace3DVertex;
using RwImVertexIndex = RwUInt16;

enum RwIm3DTransformFlag : RwUInt32 {
    rwIM3D_VERTEXUV = 0x01,
    rwIM3D_ALLOPAQUE = 0x02,
    rwIM3D_VERTEXXYZ = 0x08,
    rwIM3D_VERTEXRGBA = 0x10,
};

// `matrix` leads to the world; null: they are there already. False: nothing can be drawn, and no RwIm3DEnd is due.
bool RwIm3DTransform(const RwIm3DVertex* vertices, RwUInt32 count, const RwMatrix* matrix, RwUInt32 flags);
bool RwIm3DRenderPrimitive(RwPrimitiveType type);
bool RwIm3DRenderIndexedPrimitive(RwPrimitiveType type, const RwImVertexIndex* indices, RwInt32 count);
bool RwIm3DEnd();
