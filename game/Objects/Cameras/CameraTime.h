// One measure of time for all cameras.
//
// Level data tunes them in amounts for each update, of which there are 30 in a second. These give the same movement at
// any other rate, and none while the game is paused.
#pragma once

#include <cmath>

namespace Camera {

// How many of those updates a step of so many seconds stands for.
constexpr float Steps(float dt) { return 30 * dt; }

// What part of the remaining way is gone in that step, when each update goes this fraction (0 to 1) of it.
inline float Share(float fraction, float dt) { return 1 - std::pow(std::fmax(1 - fraction, 0.0f), Steps(dt)); }

// Where a number or a point has come to by then.
template <class T>
T Glide(const T& from, const T& to, float fraction, float dt) {
    return from + (to - from) * Share(fraction, dt);
}

}  // namespace Camera
