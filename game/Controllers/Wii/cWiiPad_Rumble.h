// A remote's one motor, which is on or off: a weak rumble is single ticks with pauses between them.
#pragma once

#include <cstdint>

namespace InputDevices {

struct RumbleStartData;

class cWiiPad_Rumble {
public:
    void SetPort(uint32_t port) { m_port = port; }
    void Play(const RumbleStartData* request);  // doesn't shorten the time of one that runs
    void Stop();
    void Update(float dt, bool enabled);  // not enabled: it is over, not paused

private:
    enum RumbleState { rsOn, rsOff, rsInactive, rsNum };
    static constexpr float s_rumbleTimeScale = 0.1f;  // the longest pause, in seconds

    void Enter(RumbleState state);

    float m_offPeriod = 0.1f, m_onPeriod = 0.1f, m_onOffTimer = 0;
    float m_duration = 0;  // what is left; 0 or -1: no limit
    uint32_t m_port = ~0u;
    RumbleState m_state = rsInactive;
};

}  // namespace InputDevices
