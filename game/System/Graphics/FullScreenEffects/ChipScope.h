// For a draw that programs the chip by itself: afterwards the chip is as it was, and the engine never knows.
//
// Don't set the engine's render states meanwhile: it would remember what the chip forgets.
#pragma once

#include "platform/gx/gx.h"

class ChipScope {
public:
    // Begins with one stage, without channels, coordinates, warps, tests, blending and culling. Maps, projection and
    // fog stay.
    ChipScope();
    ~ChipScope() { gx::state() = m_before; }
    ChipScope(const ChipScope&) = delete;
    ChipScope& operator=(const ChipScope&) = delete;

private:
    gx::State m_before = gx::state();
};

// A stage whose colour is d + mix(a, b, c) and whose alpha is that of register 1.
void SetColourStage(int stage, uint8_t coord, uint8_t map, GXTevColorArg a, GXTevColorArg b, GXTevColorArg c,
                    GXTevColorArg d);
