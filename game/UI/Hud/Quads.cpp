/*
 * Draws the HUD's rectangles and measures the screen for them. RenderQuadCentred and FillScreen
 * lead to RenderQuad, and that to RenderQuadInternal, which makes four corners, sets the raster
 * and has RenderCorners blend and draw them. Callers bracket drawing that must ignore depth with
 * SuspendZTesting and ResumeZTesting.
 */
#include "game/UI/Hud/Quads.h"

#include "game/System/Types/VideoMode.h"
#include "platform/console/vi.h"
#include "platform/rw/draw/RwIm2D.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/materials/RwTexture.h"

namespace HUD {

// There is room for one pair only: a second SuspendZTesting before the resume would save the
// states already switched off, and depth testing would stay off.
static void *bPrevZTestEnable, *bPrevZWriteEnable;

bool IsWideScreen() { return gWideScreen; }

void MakeSquarePixels(float* x, float*) {
    if (x) *x *= GetPixelAspectRatio();
}

void GetSafeFrameInfo(const _GXRenderModeObj** mode, float* width, float* height) {
    // Shares of the video mode's size, not of the frame buffer's: 574 lines give 0.808 * 574,
    // about 464.
    constexpr float kSafeShareAcross = 0.9495f, kSafeShareDown = 0.808f;
    *mode = &GetRenderMode();
    *width = kSafeShareAcross * (*mode)->viWidth;
    *height = kSafeShareDown * (*mode)->viHeight;
}

void SuspendZTesting() {
    RwRenderStateGet(rwRENDERSTATEZTESTENABLE, &bPrevZTestEnable);
    RwRenderStateGet(rwRENDERSTATEZWRITEENABLE, &bPrevZWriteEnable);
    RwRenderStateSet(rwRENDERSTATEZTESTENABLE, false);
    RwRenderStateSet(rwRENDERSTATEZWRITEENABLE, false);
}

void ResumeZTesting() {
    RwRenderStateSet(rwRENDERSTATEZTESTENABLE, bPrevZTestEnable);
    RwRenderStateSet(rwRENDERSTATEZWRITEENABLE, bPrevZWriteEnable);
}

void RenderQuadInternal(RwRaster* raster, float l, float t, float r, float b, float z, const RwRGBA* colour) {
    rwGameCube2DVertex corners[4];
    // The strip's two triangles share the edge from bottom left to top right, so the order of the
    // corners matters.
    rwGameCube2DVertex* next = MakeVert(corners, l, t, z, 0, 0, colour);
    next = MakeVert(next, l, b, z, 0, 1, colour);
    next = MakeVert(next, r, t, z, 1, 0, colour);
    MakeVert(next, r, b, z, 1, 1, colour);
    SetQuadRaster(raster);
    RenderCorners(corners);
}

void RenderQuad(RwRaster* raster, float x, float y, float w, float h, float z, const RwRGBA* colour) {
    RenderQuadInternal(raster, x, y, x + w, y + h, z, colour);
}

void RenderQuadCentred(RwRaster* raster, float x, float y, float w, float h, float z, const RwRGBA* colour) {
    RenderQuad(raster, x - w / 2, y - h / 2, w, h, z, colour);
}

void FillScreen(float z, const RwRGBA& colour) {
    RenderQuad(nullptr, 0, 0, static_cast<float>(gREVCurrentEFBWidth), static_cast<float>(gREVCurrentEFBHeight), z,
               &colour);
}

rwGameCube2DVertex* MakeVert(rwGameCube2DVertex* vertex, float x, float y, float z, float u, float v,
                             const RwRGBA* colour) {
    *vertex = {x, y, z, colour->red, colour->green, colour->blue, colour->alpha, u, v};
    // Lets the calls be chained. After the fourth corner it points past the array and must not be
    // written to.
    return vertex + 1;
}

void SetQuadRaster(RwRaster* raster) { RwRenderStateSet(rwRENDERSTATETEXTURERASTER, raster); }

void RenderCorners(const rwGameCube2DVertex* corners) {
    // These five states stay set after the call; only the address mode is put back.
    RwRenderStateSet(rwRENDERSTATETEXTUREFILTER, rwFILTERLINEAR);
    RwRenderStateSet(rwRENDERSTATEALPHATESTFUNCTION, rwALPHATESTFUNCTIONGREATER);
    RwRenderStateSet(rwRENDERSTATEALPHATESTFUNCTIONREF, 0);
    RwRenderStateSet(rwRENDERSTATESRCBLEND, rwBLENDSRCALPHA);
    RwRenderStateSet(rwRENDERSTATEDESTBLEND, rwBLENDINVSRCALPHA);
    const RwRenderStateScope address(rwRENDERSTATETEXTUREADDRESS, rwTEXTUREADDRESSCLAMP);
    RwIm2DRenderPrimitive(rwPRIMTYPETRISTRIP, corners, 4);
}

}  // namespace HUD
