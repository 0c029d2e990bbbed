/*
 * Draws nothing: each function ignores its arguments and returns false, so no vertices are kept
 * between calls.
 */
#include "platform/rw/RwIm3D.h"

bool RwIm3DTransform(const RwIm3DVertex*, RwUInt32, const RwMatrix*, RwUInt32) { return false; }
bool RwIm3DRenderPrimitive(RwPrimitiveType) { return false; }
bool RwIm3DRenderIndexedPrimitive(RwPrimitiveType, const RwImVertexIndex*, RwInt32) { return false; }
bool RwIm3DRenderLine(RwInt32, RwInt32) { return false; }
bool RwIm3DEnd() { return false; }
