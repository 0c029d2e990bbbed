// A progress from 0 to 1 that gathers speed in its first quarter and loses it in the last.
#pragma once

#include <limits>

#include "game/Objects/Effects/Ease.h"

namespace Camera {

struct SmoothTimer {
    // With no time at all it is done at the first step that isn't 0.
    void Start(float seconds) {
        DT_DELTA_MOD = seconds > 0 ? 1 / seconds : std::numeric_limits<float>::infinity();
        m_Delta = m_t = 0;
    }
    void UpdateTime(float dt) {
        constexpr float kEase = 0.25f;
        if (dt > 0) m_Delta += DT_DELTA_MOD * dt;
        if (m_Delta >= 1) m_Delta = 1;
        m_t = Effects::CalculateEase(m_Delta, kEase, kEase);
    }

    float DT_DELTA_MOD = 1;  // progress in a second
    float m_Delta = 0;       // even
    float m_t = 0;           // eased
};

}  // namespace Camera
