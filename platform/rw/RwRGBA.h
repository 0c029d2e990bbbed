// Colours in bytes and in reals from 0 to 1.
#pragma once

#include <algorithm>

#include "platform/rw/RwTypes.h"

inline RwRGBA RwRGBAFromRwRGBAReal(const RwRGBAReal& color) {
    // Adding 0.5 rounds to the nearest byte: 0.5 becomes 127.5 + 0.5 = 128.
    const auto byte = [](RwReal value) { return static_cast<RwUInt8>(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); };
    return {byte(color.red), byte(color.green), byte(color.blue), byte(color.alpha)};
}

// Each byte comes back unchanged when it is converted there and back.
inline RwRGBAReal RwRGBARealFromRwRGBA(const RwRGBA& color) {
    return {color.red / 255.0f, color.green / 255.0f, color.blue / 255.0f, color.alpha / 255.0f};
}
