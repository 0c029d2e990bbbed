/*
 * Finds the pointing position from the middle between two dots, mirrored, spread about the centre
 * and turned back by the slope of the line through them. The distance follows from how far apart
 * the dots appear.
 */
#include "game/Controllers/Wii/SensorBar.h"

#include "game/System/toolkits/math/MathUtils.h"
#include "platform/console/pad.h"

namespace InputDevices {

static constexpr float kDotsAcross = 1024, kDotsDown = 768;

static const WPADDot* FindDot(const WPADFSStatus& status, int traceId) {
    for (const WPADDot& dot : status.obj) {
        if (dot.traceId == traceId) return &dot;
    }
    return nullptr;
}

// With a gain of 2.5 the range 0.3 to 0.7 fills 0 to 1: 0.6 gives 0.75, and 0.8 is clamped to 1.
float NormalizePointer(float value, float gain) { return RWS::Clamp(0.5f + (value - 0.5f) * gain, 0, 1); }

float getDistance(const WPADFSStatus& status) {
    constexpr float kHalfBar = 0.1f, kHalfView = RWS::Utils::DegToRad(21);
    const WPADDot &first = status.obj[0], &second = status.obj[1];
    const float apart = std::hypot(static_cast<float>(second.x - first.x), static_cast<float>(second.y - first.y));
    if (first.size == 0 || second.size == 0 || apart == 0) return -1;
    // This comes to about 267 / apart, so dots 133 apart are some 2 metres away.
    return kDotsAcross * kHalfBar / std::tan(kHalfView) / apart;
}

RwV3d GetCoordinatesFromStatusObject(const WPADFSStatus& status) {
    constexpr float kGain = 1 / 0.4f;
    const WPADDot *first = FindDot(status, 0), *second = FindDot(status, 1);
    if (!first || !second) return {0, 0, -1};
    const float across = 1 - static_cast<float>(first->x + second->x) / 2 / kDotsAcross;
    const float down = 1 - static_cast<float>(first->y + second->y) / 2 / kDotsDown;
    // Dots without a size still give a place, but one that is neither spread nor turned.
    if (first->size == 0 || second->size == 0) return {across, down, -1};

    // A remote that is rolled sees the bar turned: turn it back.
    const float roll = std::atan2(static_cast<float>(second->y - first->y), static_cast<float>(second->x - first->x));
    // Taking off 0.5 makes the centre the point to turn about.
    const float x = NormalizePointer(across, kGain) - 0.5f, y = NormalizePointer(down, kGain) - 0.5f;
    const float cos = std::cos(roll), sin = std::sin(roll);
    return {0.5f + x * cos + y * sin, 0.5f - x * sin + y * cos, getDistance(status)};
}

}  // namespace InputDevices
