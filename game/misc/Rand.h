// The game's random numbers. The sequence is the same in every run: nothing seeds it. Main thread only.
#pragma once

#include <cstdint>

namespace RWS {

inline uint32_t g_randState = 1;

inline constexpr int kRandMax = 32767;

// 0 to kRandMax.
inline int Rand() {
    g_randState = g_randState * 1103515245 + 12345;
    return static_cast<int>(g_randState >> 16 & kRandMax);
}

// 0 to 1, both included.
inline float RealRand() { return static_cast<float>(Rand()) / static_cast<float>(kRandMax); }

}  // namespace RWS
