/*
 * Draws nothing: both drawing functions return false, and screen depth runs from 0 to 1.
 */
#include "platform/rw/RwIm2D.h"

bool RwIm2DRenderPrimitive(RwPrimitiveType, const RwIm2DVertex*, RwInt32) { return false; }
bool RwIm2DRenderLine(const RwIm2DVertex*, RwInt32, RwInt32, RwInt32) { return false; }
RwReal RwIm2DGetNearScreenZ() { return 0; }
RwReal RwIm2DGetFarScreenZ() { return 1; }
