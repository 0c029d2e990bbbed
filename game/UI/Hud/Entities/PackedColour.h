// A colour that level data gives as one number, 0xAARRGGBB.
#pragma once

#include "platform/rw/math/RwTypes.h"

namespace HUD {

constexpr RwRGBA UnpackColour(RwUInt32 colour) {
    const auto byte = [=](int shift) { return static_cast<RwUInt8>(colour >> shift); };
    return {byte(16), byte(8), byte(0), byte(24)};
}

}  // namespace HUD
