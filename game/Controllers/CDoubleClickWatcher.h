// Turns one button, looked at in every tick, into a queue of what the player did with it.
//
//     a tap       bmPressed bmTapped bmReleased, and bmSglClick when the window is over
//     two taps    bmPressed bmTapped bmReleased bmPressed bmDblClick bmReleased
//     holding     bmPressed, when the window is over bmRepeat bmSglClick bmHeld, bmRepeat as often again, bmReleased
//
// Its owner empties the queue in every tick: it holds seven.
#pragma once

#include <cstdint>

namespace InputDevices {

enum ButtonMessage {
    bmInvalid = -1,
    bmNoMessage,
    bmTapped,
    bmPressed,
    bmRepeat,
    bmSglClick,
    bmDblClick,
    bmHeld,
    bmReleased,
};

class CDoubleClickWatcher {
public:
    explicit CDoubleClickWatcher(float pressWindow);

    void SetPressWindow(float seconds) { m_pressWindow = seconds; }
    void Update(float dt, bool pressed);
    void Clear();  // forgets queue and window, but not that the button is down: that is no new press

    bool IsEmpty() const { return m_queueFront == m_queueBack; }
    void PushMessage(ButtonMessage message);
    ButtonMessage PopMessage();  // the oldest, or bmNoMessage

private:
    static constexpr uint32_t kSlots = 8;  // one stays free

    void Press();
    void Release();

    bool m_pressed = false;
    float m_timer = 0;  // what is left of the window; 0: none is open
    float m_repeatTimer = 0;
    float m_pressWindow;
    uint32_t m_queueFront = 0, m_queueBack = 0;
    ButtonMessage m_messageQueue[kSlots];
};

}  // namespace InputDevices
