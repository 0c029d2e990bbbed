// What an icon of the map has to announce: it shows each of those states in turn, until its place is complete.
#pragma once

#include <cstdint>

#include "game/AI/Rand.h"

enum eButtonAnimStates : uint32_t { eDefault, eJigsaw, eEgg, eGoldenEgg, eLevelComplete };

struct sButtonStateInfo {
    static constexpr float sc_delay = 1.5f;  // seconds for each state

    void Reset() { *this = {.m_timer = AI::frand(0, 1)}; }  // icons don't switch in step
    void SetAvailable(eButtonAnimStates state, bool on) {
        m_availibleFlags = (m_availibleFlags & ~(1u << state)) | uint32_t{on} << state;
    }
    bool IsAvailable(uint32_t state) const { return m_availibleFlags >> state & 1; }
    void SetComplete() { m_availibleFlags = 1u << eLevelComplete; }

    void NextState() {
        do {
            ++m_currentState;
        } while (m_currentState < eLevelComplete && !IsAvailable(m_currentState));
        if (!IsAvailable(m_currentState)) m_currentState = eDefault;
        m_wantPulseAnim = true;
    }

    void Update(float seconds) {
        if (m_currentState == eLevelComplete) return;
        m_timer += seconds;
        if (m_timer <= sc_delay) return;
        NextState();
        m_timer = 0;
    }

    uint32_t m_availibleFlags = 0;
    uint32_t m_currentState = eDefault;
    float m_timer = 0;
    bool m_wantPulseAnim = false;  // the icon doesn't show the current state yet
};
