#include "game/UI/Hud/Quads.h"

#include "platform/rw/draw/RwIm2D.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/materials/RwTexture.h"

namespace HUD {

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
