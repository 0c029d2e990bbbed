/*
 * BuildNightVision prepares a fixed ramp of 256 colours and one period of a sine. IncNightVision
 * adds the two into the palette, so the wobble doesn't build up in the ramp.
 */
#include "game/System/Graphics/FullScreenEffects/NightVision.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace FullScreenEffects {

static constexpr int kWobble = 4, kWobblePeriod = 64;  // levels up and down; entries
static RwRGBA sNightVisionBuffer[256];
static int sNightVisionCurve[kWobblePeriod];

void BuildNightVision() {
    // Both ends leave room for the wobble.
    const auto level = [](float part) { return static_cast<RwUInt8>(static_cast<int>(247 * part) + kWobble); };
    for (int i = 0; i < 256; ++i) {
        const float brightness = static_cast<float>(i) / 255;
        const RwUInt8 dim = level(std::pow(brightness, 0.8f) * 0.3f);
        sNightVisionBuffer[i] = {dim, level(std::pow(brightness, 0.35f)), dim, 0};
        // Set only here, as the steps leave alpha alone; it makes the filter cover the picture
        // fully.
        sNightVisionPalete[i].alpha = 255;
    }
    for (int i = 0; i < kWobblePeriod; ++i) {
        sNightVisionCurve[i] = static_cast<int>(kWobble * std::sin(2 * std::numbers::pi * i / kWobblePeriod));
    }
}

void IncNightVision(float step) {
    constexpr float kEntriesPerSecond = 47;
    static float base = 0;
    base = std::fmod(base + kEntriesPerSecond * step, static_cast<float>(kWobblePeriod));
    for (int i = 0; i < 256; ++i) {
        // The mask wraps the index and needs a period that is a power of two.
        const int wobble = sNightVisionCurve[(i + static_cast<int>(base)) & (kWobblePeriod - 1)];
        for (const auto part : {&RwRGBA::red, &RwRGBA::green, &RwRGBA::blue}) {
            sNightVisionPalete[i].*part = static_cast<RwUInt8>(sNightVisionBuffer[i].*part + wobble);
        }
    }
}

}  // namespace FullScreenEffects
