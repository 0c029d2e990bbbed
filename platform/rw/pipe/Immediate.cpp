/*
 * Prepares GX for drawing from vertices that bring their own colours: texture from the render
 * states, one coordinate, one stage, one unlit channel and the given matrix. RxPrimitive
 * translates the engine's primitive types for the draw call.
 */
#include "platform/rw/pipe/Immediate.h"

#include "platform/gx/gx.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/pipe/RxTexture.h"

void RxImmediateSetup(const Mtx& modelView) {
    void* raster = nullptr;
    RwRenderStateGet(rwRENDERSTATETEXTURERASTER, &raster);
    if (raster) {
        const auto get = [](RwRenderState state) { return RwRenderStateGetInt(state); };
        GXLoadTexObj(RxMakeTexObj(static_cast<RwRaster*>(raster),
                                  static_cast<RwTextureFilterMode>(get(rwRENDERSTATETEXTUREFILTER)),
                                  static_cast<RwTextureAddressMode>(get(rwRENDERSTATETEXTUREADDRESSU)),
                                  static_cast<RwTextureAddressMode>(get(rwRENDERSTATETEXTUREADDRESSV))),
                     0);
    }
    GXSetNumTexGens(1);
    GXSetTexCoordGen(0, GX_TG_MTX2x4, GX_TG_TEX0, GX_IDENTITY);
    GXSetTexCoordScaleManually(0, false);
    // The swap tables of the stage stay as they are: previews of single channels set them.
    GXSetNumTevStages(1);
    GXSetTevOrder(0, 0, 0, GX_COLOR0A0);
    // With a raster, texture times vertex colour. Without one, map 0 may still hold an earlier
    // texture, so the stage passes the colour alone.
    GXSetTevOp(0, raster ? GX_MODULATE : GX_PASSCLR);
    GXSetNumChans(1);
    GXSetChanCtrl(GX_COLOR0A0, false, GX_SRC_VTX);
    GXLoadPosMtxImm(modelView);
}

GXPrimitive RxPrimitive(RwPrimitiveType type) {
    // Indexed by the enum's value, so the order must match RwPrimitiveType and `type` must be 0 to
    // 6.
    static constexpr GXPrimitive kPrimitives[] = {GX_TRIANGLES,     GX_LINES,       GX_LINESTRIP, GX_TRIANGLES,
                                                  GX_TRIANGLESTRIP, GX_TRIANGLEFAN, GX_POINTS};
    return kPrimitives[type];
}
