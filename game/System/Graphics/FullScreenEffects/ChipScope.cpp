/*
 * Puts the chip into a bare state for a draw of its own. The member initialiser of m_before runs
 * ahead of the constructor's body, so the destructor restores what was there before the reset.
 */
#include "game/System/Graphics/FullScreenEffects/ChipScope.h"

#include <algorithm>

ChipScope::ChipScope() {
    gx::State& state = gx::state();
    std::ranges::fill(state.stage, GXTevStage{});
    std::ranges::fill(state.gen, GXTexGen{});
    std::ranges::fill(state.swap, GXSwapTable{});
    GXSetNumTevStages(1);
    GXSetNumChans(0);
    GXSetNumTexGens(0);
    GXSetNumIndStages(0);
    GXSetAlphaCompare(GX_ALWAYS, 0);
    GXSetZMode(false, GX_ALWAYS, false);
    GXSetBlendMode(GX_BM_NONE, GX_BL_ONE, GX_BL_ZERO);
    GXSetCullMode(GX_CULL_NONE);
}

void SetColourStage(int stage, uint8_t coord, uint8_t map, GXTevColorArg a, GXTevColorArg b, GXTevColorArg c,
                    GXTevColorArg d) {
    GXSetTevOrder(stage, coord, map, GX_COLOR_NULL);
    // Sets the inputs too, so it must precede the two calls that choose them.
    GXSetTevOp(stage, GX_REPLACE);
    GXSetTevColorIn(stage, a, b, c, d);
    GXSetTevAlphaIn(stage, GX_CA_ZERO, GX_CA_ZERO, GX_CA_ZERO, GX_CA_A1);
}
