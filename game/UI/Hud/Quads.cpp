#include "game/UI/Hud/Quads.h"

#include "game/Objects/Cameras/CCameraDirector.h"
#include "platform/console/vi.h"
#include "platform/rw/draw/RwIm2D.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/materials/RwTexture.h"

namespace HUD {

void MakeSquarePixels(float* x, float*) {
    // 480 lines and 528, each at 4:3 and 16:9. Heights stay as they are.
    static constexpr float scaleFactors[2][2] = {{10 / 9.0f, 5 / 6.0f}, {100 / 109.0f, 0.6896551f}};
    const auto* director = Camera::CCameraDirector::Instance();
    const bool tall = VIGetTvFormat() != VI_NTSC && VIGetTvFormat() != VI_EURGB60;
    if (x) *x *= scaleFactors[tall][director && director->GetWideScreenMode()];
}

void RenderQuad(RwRaster* raster, float x, float y, float w, float h, float z, const RwRGBA* colour) {
    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, raster);
    RwRenderStateSet(rwRENDERSTATETEXTUREFILTER, rwFILTERLINEAR);
    RwRenderStateSet(rwRENDERSTATEALPHATESTFUNCTION, rwALPHATESTFUNCTIONGREATER);
    RwRenderStateSet(rwRENDERSTATEALPHATESTFUNCTIONREF, 0);
    RwRenderStateSet(rwRENDERSTATESRCBLEND, rwBLENDSRCALPHA);
    RwRenderStateSet(rwRENDERSTATEDESTBLEND, rwBLENDINVSRCALPHA);
    const RwRenderStateScope address(rwRENDERSTATETEXTUREADDRESS, rwTEXTUREADDRESSCLAMP);
    const auto corner = [&](float u, float v) {
        return RwIm2DVertex{x + u * w, y + v * h, z, colour->red, colour->green, colour->blue, colour->alpha, u, v};
    };
    const RwIm2DVertex corners[] = {corner(0, 0), corner(0, 1), corner(1, 0), corner(1, 1)};
    RwIm2DRenderPrimitive(rwPRIMTYPETRISTRIP, corners, 4);
}

}  // namespace HUD
