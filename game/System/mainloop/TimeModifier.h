// Slow motion: a factor on the game's time that eases from one value to another.
//
// The easing itself runs in real time, also while the game is paused: otherwise nothing could end a factor of 0.
#pragma once

#include <algorithm>

namespace RWS::MainLoop {

class TimeModifier {
public:
    float Get() const { return m_from + m_progress * (m_to - m_from); }

    // In 0 seconds: over one second.
    void SetTarget(float target, float seconds) {
        m_from = Get();
        m_to = target;
        m_progress = 0;
        m_rate = seconds > 0 ? 1 / seconds : 1;
    }
    void Advance(float seconds) { m_progress = std::min(m_progress + seconds * m_rate, 1.0f); }

private:
    float m_from = 1, m_to = 1;
    float m_progress = 1;
    float m_rate = 1;  // per second
};

}  // namespace RWS::MainLoop
