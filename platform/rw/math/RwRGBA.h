// Colours in bytes and in reals from 0 to 1.
#pragma once

#include <algorithm>

#include "platform/rw/math/RwTypes.h"

inline RwRGBA RwRGBAFromRwRGBAReal(const RwRGBAReal& color) {
    const auto byte = [](RwReal value) {
        // Rounds to the nearest byte: 0.5 gives 127.5 + 0.5 = 128. Values above 1 give 255;
        // negative ones and NaN fail the comparison and give 0.
        return value > 0 ? static_cast<RwUInt8>(std::min(value, 1.0f) * 255 + 0.5f) : RwUInt8{0};
    };
    return {byte(color.red), byte(color.green), byte(color.blue), byte(color.alpha)};
}

inline RwRGBAReal RwRGBARealFromRwRGBA(const RwRGBA& color) {
    return {color.red / 255.0f, color.green / 255.0f, color.blue / 255.0f, color.alpha / 255.0f};
}
