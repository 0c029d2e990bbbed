// Random numbers between two bounds, both included, from the game's one sequence.
#pragma once

#include <concepts>
#include <cstdint>
#include <utility>

#include "game/System/Core/Debug.h"
#include "game/misc/Rand.h"

namespace AI {

inline float frand(float min = 0, float max = 1) { return min + RWS::RealRand() * (max - min); }
inline float Rand(float min, float max) { return frand(min, max); }

template <std::integral Whole>
Whole Rand(Whole min, Whole max) {
    RWS_ASSERT(min < max, "Rand : minVal must be less than maxVal");
    if (min > max) std::swap(min, max);
    const int64_t count = int64_t{max} - min + 1;
    return min + static_cast<Whole>(RWS::Rand() / (RWS::kRandMax / count + 1));
}
inline unsigned Rand(unsigned max) { return Rand(0u, max); }

}  // namespace AI
