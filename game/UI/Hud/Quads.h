// The HUD's rectangles, in pixels of the frame buffer. Only within a camera update.
#pragma once

#include "platform/rw/math/RwTypes.h"

struct RwRaster;

namespace HUD {

enum eLayer { eLayer_FadeScreen = 8 };

// A higher layer is nearer.
constexpr float GetZ(int index, eLayer layer) {
    return 0.0001f * static_cast<float>(index + 1) - 0.00001f * static_cast<float>(layer);
}

// From a size in square pixels to that in the frame buffer's. Either may be null.
void MakeSquarePixels(float* x, float* y);

// Blended by its alpha; plain without a raster.
void RenderQuad(RwRaster* raster, float x, float y, float w, float h, float z, const RwRGBA* colour);

}  // namespace HUD
