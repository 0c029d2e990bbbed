// The strength of a motor that can run slower and faster: it ramps to a target, and ends after a time.
// No remote has one: theirs are only switched (cWiiPad_Rumble.h).
#pragma once

namespace InputDevices {

struct RumbleState {
    void Reset() { *this = {}; }
    void Update(float dt);
    // From 0 to 1; a negative duration has no end. With the vibration option off only 0 is taken.
    void SetTargetValue(float value, float duration, float rampTime);

    float m_targetValue = 0, m_activeValue = 0;
    float m_duration = 0;
    float m_deltaRate = 0;  // a second
    float m_timer = 0;      // since the target was set
};

}  // namespace InputDevices
