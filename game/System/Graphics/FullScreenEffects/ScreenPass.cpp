/*
 * Sets up a flat view of the picture and draws textured quads in it. Draw programs one plain stage
 * and passes on to DrawStages, which callers with their own stages use directly.
 */
#include "game/System/Graphics/FullScreenEffects/ScreenPass.h"

ScreenPass::ScreenPass(int width, int height) : m_whole{0, 0, width, height} {
    GXSetViewport(m_whole);
    GXSetScissor(m_whole);
    // One unit is one pixel, with y growing downwards.
    GXSetProjection(C_MTXOrtho(0, static_cast<float>(height), 0, static_cast<float>(width), -1, 1));
    GXLoadPosMtxImm({});
    GXSetFog(GX_FOG_NONE, 0, 1, {});
    GXSetNumTexGens(1);
}

void ScreenPass::Draw(const gx::Rect& where, const gx::Texture* texture, GXColor colour, const GXBlend& blend,
                      const Window& window) const {
    // Set for each draw, because the same pass may have used several stages before, as
    // CBloom::GatherGlow does.
    GXSetNumTevStages(1);
    GXSetTexCoordGen(0, GX_TG_MTX2x4, GX_TG_TEX0, GX_IDENTITY);
    GXSetTevColor(GX_TEVREG1, colour);
    SetColourStage(0, 0, 0, GX_CC_ZERO, GX_CC_TEXC, GX_CC_C1, GX_CC_ZERO);
    DrawStages(where, texture, blend, window);
}

void ScreenPass::DrawStages(const gx::Rect& where, const gx::Texture* texture, const GXBlend& blend,
                            const Window& window) const {
    GXLoadTexObj({texture, GX_CLAMP, GX_CLAMP}, 0);
    GXSetBlendMode(blend.mode, blend.source, blend.destination);
    const auto corner = [&](bool right, bool bottom) {
        // The flags count as 0 or 1 and so pick the near or far edge.
        GXPosition3f32(static_cast<float>(where.x + right * where.width),
                       static_cast<float>(where.y + bottom * where.height), 0);
        GXTexCoord2f32(right ? window.right : window.left, bottom ? window.bottom : window.top);
    };
    GXBegin(GX_QUADS);
    corner(false, false);
    corner(true, false);
    corner(true, true);
    corner(false, true);
    GXEnd();
}
