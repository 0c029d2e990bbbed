// Drawing in the camera's picture: pixels from its top left corner, y down, with the current render states.
#pragma once

#include "platform/rw/draw/RwPrimitiveType.h"
#include "platform/rw/math/RwTypes.h"

struct rwGameCube2DVertex {
    RwReal x = 0, y = 0, z = 0;
    RwUInt8 r = 255, g = 255, b = 255, a = 255;
    RwReal u = 0, v = 0;
};
using RwIm2DVertex = rwGameCube2DVertex;

bool RwIm2DRenderPrimitive(RwPrimitiveType type, const RwIm2DVertex* vertices, RwInt32 count);
bool RwIm2DRenderLine(const RwIm2DVertex* vertices, RwInt32 count, RwInt32 first, RwInt32 second);
RwReal RwIm2DGetNearScreenZ();
RwReal RwIm2DGetFarScreenZ();
