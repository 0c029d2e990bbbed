/*
 * Finds presses and releases by comparing the button with its last state, and runs two timers, one
 * for the click window and one for repeats. Update queues what they yield; PopMessage takes it out
 * in the same order.
 */
#include "game/Controllers/CDoubleClickWatcher.h"

#include "game/System/Core/Debug.h"

namespace InputDevices {

CDoubleClickWatcher::CDoubleClickWatcher(float pressWindow) : m_pressWindow(pressWindow) {
    for (ButtonMessage& slot : m_messageQueue) slot = bmInvalid;
}

void CDoubleClickWatcher::Update(float dt, bool pressed) {
    if (pressed && !m_pressed) Press();
    if (!pressed && m_pressed) Release();
    m_pressed = pressed;
    if (pressed) {
        m_repeatTimer -= dt;
        // With a window of 0.25 and ticks of 0.1 the timer goes 0.15, 0.05, -0.05, so a repeat
        // comes in every third tick.
        if (m_repeatTimer < 0) {
            PushMessage(bmRepeat);
            m_repeatTimer = m_pressWindow;
        }
    }
    if (m_timer == 0) return;
    m_timer -= dt;
    if (m_timer > 0) return;
    m_timer = 0;
    PushMessage(bmSglClick);
    if (pressed) PushMessage(bmHeld);
}

void CDoubleClickWatcher::Press() {
    PushMessage(bmPressed);
    m_repeatTimer = m_pressWindow;
    const bool second = m_timer != 0;
    if (second) PushMessage(bmDblClick);
    // A second press closes the window, so no single click follows and a third press starts
    // afresh.
    m_timer = second ? 0 : m_pressWindow;
}

void CDoubleClickWatcher::Release() {
    if (m_timer != 0) PushMessage(bmTapped);
    PushMessage(bmReleased);
}

void CDoubleClickWatcher::Clear() {
    m_queueFront = m_queueBack;
    m_timer = 0;
}

void CDoubleClickWatcher::PushMessage(ButtonMessage message) {
    const uint32_t next = (m_queueBack + 1) % kSlots;
    RWS_ASSERT(next != m_queueFront, "Button message overflow");
    // A full queue drops the new message and keeps the old ones.
    if (next == m_queueFront) return;
    m_messageQueue[m_queueBack] = message;
    m_queueBack = next;
}

ButtonMessage CDoubleClickWatcher::PopMessage() {
    if (IsEmpty()) return bmNoMessage;
    const ButtonMessage message = m_messageQueue[m_queueFront];
    m_queueFront = (m_queueFront + 1) % kSlots;
    return message;
}

}  // namespace InputDevices
