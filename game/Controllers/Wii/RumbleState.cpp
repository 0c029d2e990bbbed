/*
 * Moves a strength toward its target at a fixed rate and resets everything once the duration is
 * over.
 */
#include "game/Controllers/Wii/RumbleState.h"

#include "game/Objects/Settings/Options.h"
#include "game/System/toolkits/math/MathUtils.h"

namespace InputDevices {

void RumbleState::Update(float dt) {
    m_timer += dt;
    if (m_duration >= 0 && m_timer >= m_duration) return Reset();
    const float step = std::fabs(dt * m_deltaRate);
    if (step > 0) m_activeValue = RWS::Utils::Converge(m_activeValue, m_targetValue, step);
}

void RumbleState::SetTargetValue(float value, float duration, float rampTime) {
    if (value != 0 && !Settings::Options::GetVibration()) return;
    m_targetValue = RWS::Clamp(value, 0, 1);
    m_duration = duration;
    m_timer = 0;
    // From 0 to 1 in half a second the rate is 2, so an Update of 0.1 seconds moves the strength
    // by 0.2.
    m_deltaRate = rampTime > 0 ? (m_targetValue - m_activeValue) / rampTime : 0;
    if (rampTime <= 0) m_activeValue = m_targetValue;
}

}  // namespace InputDevices
