// A colour that swings between two, for what the developers' overlay wants noticed.
#pragma once

#include <cmath>
#include <initializer_list>
#include <numbers>

#include "game/System/Core/DebugUtils/DebugLib.h"

namespace AI::Debug {

// Keeps a phase from 0 to 1 that Update moves on, and mixes the two colours by the sine of it.
// Setting either colour shows it at once and starts the phase anew.
class ColourPulse {
public:
    using Col = DebugLib::Col;

    constexpr ColourPulse(Col first, Col second, float rate)
        : m_col1(first), m_col2(second), m_rate(rate), m_col(second) {}
    void SetColour1(Col colour) { Restart(m_col1 = colour); }
    void SetColour2(Col colour) { Restart(m_col2 = colour); }
    void SetRate(float cyclesPerSecond) { m_rate = cyclesPerSecond; }
    Col GetColour() const { return m_col; }
    operator Col() const { return m_col; }

    void Update(float seconds) {
        // Only the fraction of a cycle is kept, so the phase stays small and precise however long
        // it runs.
        m_timer = std::fmod(m_timer + seconds * m_rate, 1.0f);
        // Phase 0 is halfway between the colours, 0.25 is the second and 0.75 the first.
        const float share = (1 + std::sin(2 * std::numbers::pi_v<float> * m_timer)) / 2;
        for (uint8_t Col::*channel : {&Col::red, &Col::green, &Col::blue, &Col::alpha}) {
            // The difference is an int and may be negative. From 255 to 128 at a share of 0.5
            // gives 255 - 63.5, cut to 191.
            m_col.*channel = static_cast<uint8_t>(m_col1.*channel + (m_col2.*channel - m_col1.*channel) * share);
        }
    }

private:
    void Restart(Col colour) {
        m_timer = 0;
        m_col = colour;
    }

    Col m_col1, m_col2;
    float m_rate, m_timer = 0;
    Col m_col;
};

}  // namespace AI::Debug
