// Drawing over the finished picture, in its pixels from the top left corner.
//
// Work textures are parts of the picture, a half, a quarter or an eighth each way, and hold nothing else: so they fit
// every number of lines and every fineness of the frame buffer, and their edges need no care.
#pragma once

#include "game/System/Graphics/FullScreenEffects/ChipScope.h"

class ScreenPass {
public:
    static constexpr GXBlend kReplace{}, kAdd{GX_BM_BLEND, GX_BL_ONE, GX_BL_ONE},
        kBlend{GX_BM_BLEND, GX_BL_SRCALPHA, GX_BL_INVSRCALPHA}, kMultiplyX2{GX_BM_BLEND, GX_BL_DSTCLR, GX_BL_SRCCLR};
    static constexpr GXColor kWhite{255, 255, 255, 255};

    // What a quad shows of its texture, in parts of it.
    struct Window {
        float left = 0, top = 0, right = 1, bottom = 1;
    };

    ScreenPass(int width, int height);

    // The top left corner that is as large as the texture.
    static gx::Rect Corner(const gx::Texture& texture) { return {0, 0, texture.width(), texture.height()}; }
    const gx::Rect& Whole() const { return m_whole; }

    // The texture, or white, times the colour, with the colour's alpha. One shader serves all these draws.
    void Draw(const gx::Rect& where, const gx::Texture* texture, GXColor colour, const GXBlend& blend,
              const Window& window = {0, 0, 1, 1}) const;
    // With the caller's stages; the texture is map 0, and the window is the vertices' first coordinates.
    void DrawStages(const gx::Rect& where, const gx::Texture* texture, const GXBlend& blend,
                    const Window& window = {0, 0, 1, 1}) const;

private:
    ChipScope m_chip;
    gx::Rect m_whole;
};
