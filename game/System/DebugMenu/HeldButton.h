// A button of a menu: it acts when it is pressed, and again and again while it is held.
#pragma once

#include "game/QuorveFrameWork/Time.h"

class HeldButton {
public:
    // Whether the button acts now; for every frame.
    bool Update(bool held) {
        constexpr uint32_t kFirstRepeat = 400, kNextRepeat = 80;  // milliseconds
        if (!held) {
            *this = {};
            return false;
        }
        const uint32_t now = RWS::Time::GetTime();
        if (m_ignored || (m_held && static_cast<int32_t>(now - m_next) < 0)) return false;
        m_next = now + (m_held ? kNextRepeat : kFirstRepeat);
        m_held = true;
        return true;
    }
    void Ignore() { m_ignored = true; }  // until it is released

private:
    bool m_held = false, m_ignored = false;
    uint32_t m_next = 0;
};
