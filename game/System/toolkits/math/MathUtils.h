// Small arithmetic that everybody uses: limits, blends between values, flags.
#pragma once

#include <cmath>
#include <cstdint>
#include <limits>
#include <numbers>
#include <type_traits>

#include "game/System/Core/Debug.h"

// What a file's number may do to a whole one: saturates, and NaN gives 0.
constexpr int32_t TruncToInt(float value) {
    if (value != value) return 0;
    if (value >= 2147483648.0f) return std::numeric_limits<int32_t>::max();
    if (value <= -2147483648.0f) return std::numeric_limits<int32_t>::min();
    return static_cast<int32_t>(value);
}

namespace RWS {
namespace Utils {

inline constexpr float kShortestRange = std::numeric_limits<float>::epsilon();

template <class T>
constexpr T Min(T a, T b) {
    return b < a ? b : a;
}
template <class T>
constexpr T Max(T a, T b) {
    return a < b ? b : a;
}

// The upper limit counts when the two are the wrong way round.
template <class T>
T Clamp(T value, std::type_identity_t<T> low, std::type_identity_t<T> high) {
    RWS_ASSERT(!(high < low), "Invalid clamp range");
    return value > high ? high : value < low ? low : value;
}
template <class T>
T MinMax(T value, std::type_identity_t<T> low, std::type_identity_t<T> high) {
    return Clamp(value, low, high);
}

// From a at t = 0 to b at t = 1; numbers and vectors.
template <class T>
T Lerp(float t, const T& a, const T& b) {
    RWS_ASSERT(t >= 0 && t <= 1, "Lerp " << t << "must be in range [0.0f,1.0f]");
    return a + (b - a) * t;
}

// The value at x of the line through (x0, a) and (x1, b); a when there is no way from x0 to x1.
inline float Lerp(float a, float b, float x0, float x, float x1) {
    return std::fabs(x1 - x0) <= kShortestRange ? a : a + (x - x0) / (x1 - x0) * (b - a);
}

// The same for value between inA and inB, never outside outA and outB.
inline float Clerp(float outA, float outB, float inA, float value, float inB) {
    if (std::fabs(inB - inA) <= kShortestRange) return outA;
    return outA + Clamp((value - inA) / (inB - inA), 0.0f, 1.0f) * (outB - outA);
}

// x weighted by where it lies between low and high: biasLow at or below low, biasHigh at or above high.
inline float Bias(float x, float low, float high, float biasLow, float biasHigh) {
    return x * Clerp(biasLow, biasHigh, low, x, high);
}

// One step nearer to the target, never past it.
inline float Converge(float current, float target, float step) {
    RWS_ASSERT(step > 0, "Converge : delta must be positive and nonzero.");
    if (!(step > 0)) return current;
    return current < target ? Min(current + step, target) : Max(current - step, target);
}

constexpr bool CheckAllFlagsSet(uint32_t flags, uint32_t mask) { return (flags & mask) == mask; }
constexpr float DegToRad(float degrees) { return degrees * (std::numbers::pi_v<float> / 180); }

// The next address that is a multiple of a power of two.
template <class T>
T* Align(T* pointer, uintptr_t multiple) {
    return reinterpret_cast<T*>((reinterpret_cast<uintptr_t>(pointer) + multiple - 1) & ~(multiple - 1));
}

}  // namespace Utils

using Utils::Clamp;

}  // namespace RWS
