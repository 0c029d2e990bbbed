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

}  // namespace Camera
