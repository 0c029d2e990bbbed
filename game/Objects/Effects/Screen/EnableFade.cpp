/*
 * A small state machine for fading. On and Off only change the state; Step moves the level and
 * settles the state when it reaches an end.
 */
#include "game/Objects/Effects/Screen/EnableFade.h"

#include <cmath>
#include <numbers>

#include "game/QuorveFrameWork/Entities/CAttributePacket.h"

void EnableFade::Read(const RWS::CAttributeCommand& command) {
    m_EnableState = command.GetAs_RwUInt32() ? ENST_Enabled : ENST_Disabled;
}

void EnableFade::On() {
    if (m_EnableState != ENST_Disabled) return;
    m_EnableLevel = 0;
    m_EnableState = ENST_Enabling;
}

void EnableFade::Off() {
    // The level may still be 0 here, as Read and the initial state don't set it. Off during a fade
    // in goes down from the level reached.
    if (m_EnableState == ENST_Enabled) m_EnableLevel = 1;
    if (m_EnableState != ENST_Disabled) m_EnableState = ENST_Disableing;
}

float EnableFade::Step(float step, float speedIn, float speedOut) {
    switch (m_EnableState) {
        case ENST_Disabled:
            return 0;
        case ENST_Enabled:
            // This step still returns the full weight; the fall begins with the next one.
            if (m_Message_Pulse) Off();
            return 1;
        case ENST_Enabling:
            m_EnableLevel += step * speedIn;
            if (m_EnableLevel >= 1 || speedIn == 0) m_EnableLevel = 1, m_EnableState = ENST_Enabled;
            break;
        case ENST_Disableing:
            m_EnableLevel -= step * speedOut;
            if (m_EnableLevel <= 0 || speedOut == 0) m_EnableLevel = 0, m_EnableState = ENST_Disabled;
            break;
    }
    // The sine eases the ends near 1: half the level already gives about 0.71.
    return std::sin(std::numbers::pi_v<float> / 2 * m_EnableLevel);
}
