/*
 * Imitates strengths on a motor that can only be switched, by changing between on and off periods.
 * Play sets the periods, Update counts the time and changes over, and Enter alone commands the
 * motor.
 */
#include "game/Controllers/Wii/cWiiPad_Rumble.h"

#include "game/Controllers/PadMsgs.h"
#include "game/Objects/Settings/Options.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "platform/console/pad.h"

namespace InputDevices {

void cWiiPad_Rumble::Play(const RumbleStartData* request) {
    constexpr float kForEver = 9999, kUntilStopped = -1;
    RWS_ASSERT(m_port < kNumPlayedPorts, "Port out of range!");
    if (!Settings::Options::GetVibration()) return;
    const float strength = request->m_value;
    if (!(strength > 0)) return Stop();
    // Once endless, a rumble stays so until Stop. Otherwise the longer time wins: 0.5 seconds left
    // outlast a request for 0.2.
    const bool endless = m_duration == kUntilStopped || request->m_duration == kUntilStopped;
    m_duration = endless ? kUntilStopped : RWS::Utils::Max(m_duration, request->m_duration);
    // Below full strength the motor runs until the next Update, then rests: 0.75 rests for a
    // quarter of s_rumbleTimeScale.
    m_onPeriod = strength >= 1 ? kForEver : 0;
    m_offPeriod = strength >= 1 ? 0 : (1 - strength) * s_rumbleTimeScale;
    // A rumble under way keeps its phase, so repeated requests don't restart its pause.
    if (m_state == rsInactive) m_state = rsOff;
}

void cWiiPad_Rumble::Stop() {
    m_duration = m_onOffTimer = 0;
    Enter(rsInactive);
}

void cWiiPad_Rumble::Update(float dt, bool enabled) {
    if (m_state == rsInactive) return;
    if (!enabled) return Stop();
    if (m_duration > 0) {
        m_duration -= dt;
        if (m_duration <= 0) return Stop();
    }
    const bool on = m_state == rsOn;
    m_onOffTimer += dt;
    if (m_onOffTimer <= (on ? m_onPeriod : m_offPeriod)) return;
    // Time that the motor ran at full strength must not count as pauses of a weaker rumble behind it.
    m_onOffTimer = RWS::Utils::Min(m_onOffTimer - (on ? m_onPeriod : m_offPeriod), s_rumbleTimeScale);
    Enter(on ? rsOff : rsOn);
}

void cWiiPad_Rumble::Enter(RumbleState state) {
    m_state = state;
    if (m_port < kNumPorts)
        WPADControlMotor(static_cast<int32_t>(m_port), state == rsOn ? WPAD_MOTOR_START : WPAD_MOTOR_STOP);
}

}  // namespace InputDevices
