// Smooth chance: the same place always has the same value, on every machine.
#pragma once

#include <cmath>
#include <cstdint>

namespace discgen {

// From 0 to 1.
constexpr float Chance(int x, int y, int seed) {
    uint32_t h = static_cast<uint32_t>(x) * 0x9E3779B1u ^ static_cast<uint32_t>(y) * 0x85EBCA77u ^
                 static_cast<uint32_t>(seed) * 0xC2B2AE3Du;
    h = (h ^ h >> 15) * 0x2C1B3C6Du;
    h = (h ^ h >> 12) * 0x297A2D39u;
    return static_cast<float>((h ^ h >> 15) >> 8) / 16777216.0f;
}

// From -1 to 1. With a period it repeats after that many units in both directions.
inline float Noise(float x, float y, int seed, int period = 0) {
    const int left = static_cast<int>(std::floor(x)), top = static_cast<int>(std::floor(y));
    const auto smooth = [](float t) { return t * t * (3 - 2 * t); };
    const auto wrap = [&](int value) { return period > 0 ? (value % period + period) % period : value; };
    const auto at = [&](int i, int k) { return Chance(wrap(left + i), wrap(top + k), seed); };
    const float u = smooth(x - static_cast<float>(left)), v = smooth(y - static_cast<float>(top));
    const float above = at(0, 0) + (at(1, 0) - at(0, 0)) * u, below = at(0, 1) + (at(1, 1) - at(0, 1)) * u;
    return (above + (below - above) * v) * 2 - 1;
}

}  // namespace discgen
