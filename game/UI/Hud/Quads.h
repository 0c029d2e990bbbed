// The HUD's rectangles, in pixels of the frame buffer. Only within a camera update.
#pragma once

#include "platform/rw/math/RwTypes.h"

struct _GXRenderModeObj;
struct RwRaster;
struct rwGameCube2DVertex;

namespace HUD {

enum eLayer {
    eLayer_0,
    eLayer_1,
    eLayer_2,
    eLayer_3,
    eLayer_4,
    eLayer_5,
    eLayer_6,
    eLayer_7,
    eLayer_8,
    eLayer_9,
    eLayer_HudBg = eLayer_0,
    eLayer_FeBg = eLayer_2,
    eLayer_HudFg = eLayer_3,
    eLayer_HudText = eLayer_3,
    eLayer_FeFg = eLayer_7,
    eLayer_FeText = eLayer_7,
    eLayer_FadeScreen = eLayer_8,
    eLayer_MsgBox = eLayer_9,
};

// A higher layer is nearer.
constexpr float GetZ(int index, eLayer layer) {
    return 0.0001f * static_cast<float>(index + 1) - 0.00001f * static_cast<float>(layer);
}

bool IsWideScreen();  // not without a camera director
// From a size in square pixels to that in the frame buffer's. Either may be null; heights stay as they are.
void MakeSquarePixels(float* x, float* y);
// The part of the picture that every television shows.
void GetSafeFrameInfo(const _GXRenderModeObj** mode, float* width, float* height);

// They don't nest.
void SuspendZTesting();
void ResumeZTesting();

// Blended by their alpha; plain without a raster.
void RenderQuadInternal(RwRaster* raster, float l, float t, float r, float b, float z, const RwRGBA* colour);
void RenderQuad(RwRaster* raster, float x, float y, float w, float h, float z, const RwRGBA* colour);
void RenderQuadCentred(RwRaster* raster, float x, float y, float w, float h, float z, const RwRGBA* colour);
void FillScreen(float z, const RwRGBA& colour);

// The same step by step. The corners: top left, bottom left, top right, bottom right.
rwGameCube2DVertex* MakeVert(rwGameCube2DVertex* vertex, float x, float y, float z, float u, float v,
                             const RwRGBA* colour);  // returns the next one
void SetQuadRaster(RwRaster* raster);
void RenderCorners(const rwGameCube2DVertex* corners);

}  // namespace HUD
