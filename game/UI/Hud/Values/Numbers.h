// The HUD's small sums.
#pragma once

#include <cmath>

#include "game/System/toolkits/math/MathUtils.h"

namespace HUD {

using RWS::Utils::Max, RWS::Utils::Min;

// The lower limit counts when the two are the wrong way round.
template <class T>
constexpr T Clamp(T value, T low, T high) {
    return Max(low, Min(value, high));
}

inline bool fEqual(float a, float b, float epsilon) { return std::abs(a - b) <= epsilon; }

}  // namespace HUD
