// The combiner turns brightness and the two colour differences into red, green and blue:
//
//     R = Y + 1.402 (V - 128)      G = Y - 0.344 (U - 128) - 0.714 (V - 128)      B = Y + 1.772 (U - 128)
//
// Red and blue are added up at half their size, as no constant is above 1. Green is subtracted, so it goes by the
// alpha.
#include "game/System/Graphics/FullScreenEffects/ScreenPass.h"
#include "game/System/Types/VideoMode.h"
#include "game/UI/MoviePlayer/MobiClipHelper.h"

namespace MobiClipHelper {

enum PlaneMap : uint8_t { kMapY, kMapU, kMapV };

static void SetDifferenceStage(int stage, PlaneMap map, GXTevKSel weights, GXTevScale scale) {
    GXSetTevOrder(stage, 0, map, GX_COLOR_NULL);
    GXSetTevKColorSel(stage, weights);
    GXSetTevKAlphaSel(stage, weights);
    GXSetTevColorIn(stage, GX_CC_ZERO, GX_CC_TEXC, GX_CC_KONST, stage == 0 ? GX_CC_C0 : GX_CC_CPREV);
    GXSetTevColorOp(stage, GX_TEV_ADD, GX_TB_ZERO, scale, false, GX_TEVPREV);
    GXSetTevAlphaIn(stage, GX_CA_ZERO, GX_CA_TEXA, GX_CA_KONST, stage == 0 ? GX_CA_A0 : GX_CA_APREV);
    GXSetTevAlphaOp(stage, GX_TEV_SUB, GX_TB_ZERO, GX_CS_SCALE_1, false, GX_TEVPREV);
}

static void SetConversionStages() {
    GXSetNumTevStages(4);
    GXSetTevColorS10(GX_TEVREG0, {-90, 0, -114, 135});
    GXSetTevKColor(0, {0, 0, 226, 88});
    GXSetTevKColor(1, {179, 0, 0, 182});
    GXSetTevKColor(2, {255, 0, 255, 128});
    SetDifferenceStage(0, kMapU, GX_TEV_K0, GX_CS_SCALE_1);
    SetDifferenceStage(1, kMapV, GX_TEV_K1, GX_CS_SCALE_2);
    SetColourStage(2, 0, kMapY, GX_CC_TEXC, GX_CC_ZERO, GX_CC_ZERO, GX_CC_CPREV);
    GXSetTevAlphaIn(2, GX_CA_TEXA, GX_CA_ZERO, GX_CA_ZERO, GX_CA_APREV);
    SetColourStage(3, GX_TEXCOORD_NULL, GX_TEXMAP_NULL, GX_CC_APREV, GX_CC_CPREV, GX_CC_KONST, GX_CC_ZERO);
    GXSetTevKColorSel(3, GX_TEV_K2);
}

void YUVRender(int width, int height, const uint8_t* y, const uint8_t* u, const uint8_t* v, bool wideScreen) {
    gx::Texture textureY(GX_TF_I8, width, height);
    gx::Texture textureU(GX_TF_I8, width / 2, height / 2), textureV(GX_TF_I8, width / 2, height / 2);
    textureY.load(0, y);
    textureU.load(0, u);
    textureV.load(0, v);

    const int lines = gREVCurrentEFBHeight, bar = wideScreen ? 0 : lines / 8;
    const ScreenPass pass(gx::kFrameWidth, lines);
    GXSetColorUpdate(true);
    GXSetAlphaUpdate(false);
    GXLoadTexObj({&textureU, GX_CLAMP, GX_CLAMP}, kMapU);
    GXLoadTexObj({&textureV, GX_CLAMP, GX_CLAMP}, kMapV);
    SetConversionStages();
    pass.DrawStages({0, bar, gx::kFrameWidth, lines - 2 * bar}, &textureY, ScreenPass::kReplace);
    if (bar == 0) return;
    for (const int top : {0, lines - bar}) {
        pass.Draw({0, top, gx::kFrameWidth, bar}, nullptr, {0, 0, 0, 255}, ScreenPass::kReplace);
    }
}

}  // namespace MobiClipHelper
