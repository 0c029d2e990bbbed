// A way from 0 to 1 that gathers speed, keeps it, and loses it again.
#pragma once

namespace Effects {

// `in` and `out` are the parts of the time that the first and the last take. From t = 1 on it is 1.
constexpr float CalculateEase(float t, float in, float out) {
    if (t >= 1) return 1;
    const float both = in + out;
    if (both == 0) return t;
    if (both > 1) in /= both, out /= both;
    const float speed = 1 / (2 - in - out);
    if (t < in) return speed * t * t / in;
    if (t < 1 - out) return speed * (2 * t - in);
    return 1 - speed * (1 - t) * (1 - t) / out;
}

}  // namespace Effects
