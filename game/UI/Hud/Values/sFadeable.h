// An alpha that follows a wish, by a step in each picture.
#pragma once

namespace HUD {

struct sFadeable {
    static constexpr int kOpaque = 255;

    explicit sFadeable(int step) : speed(step) {}
    void UpdateAlpha() {
        const int left = desiredAlpha - actualAlpha;
        actualAlpha += left > speed ? speed : left < -speed ? -speed : left;
    }

    int desiredAlpha = 0, actualAlpha = 0, speed;
};

}  // namespace HUD
