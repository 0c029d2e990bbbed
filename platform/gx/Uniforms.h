// The numbers that a shader reads, taken from the state for one draw.
#pragma once

#include <vector>

#include "platform/gx/ShaderPart.h"

namespace gx {

struct Row {
    float x = 0, y = 0, z = 0, w = 0;
};

struct IntegerRow {
    int32_t x = 0, y = 0, z = 0, w = 0;
};

// What a draw adds to the state: vertices in fixed point are scaled, and lines and points lie on the pixels' middles.
struct DrawFrame {
    float positionScale = 1, coordScale = 1;
    bool centred = false;
};

void fillVertex(const std::vector<Slot>& slots, const State& state, const DrawFrame& frame, Row* rows);
void fillFragment(const std::vector<Slot>& slots, const State& state, IntegerRow* rows);
// The lights of both channels, one channel's after the other's; returns the number of rows.
int fillLights(const State& state, Row* rows);

}  // namespace gx
