// Whether a player's pointer says what is chosen, for all menus alike: from when it moves, or one of its own buttons
// goes down, until something else says it.
//
// One that only trembles is at rest, and so is one that comes back after it was switched off; not one that comes into
// the picture.
#pragma once

#include <cmath>
#include <utility>

#include "platform/rw/math/RwTypes.h"

class LeadingPointer {
public:
    enum Sight { kOff, kAway, kSeen };

    // Once a tick. The place counts only when it is seen.
    void Update(Sight sight, RwV2d pixel, bool clicked) {
        constexpr float kTremble = 4;  // pixels
        const Sight before = std::exchange(m_sight, sight);
        if (sight == kOff) m_leads = false;
        if (sight != kSeen) return;
        m_place = pixel;
        if (before == kOff) m_rest = pixel;
        if (clicked || std::hypot(pixel.x - m_rest.x, pixel.y - m_rest.y) > kTremble) m_leads = true;
        if (m_leads) m_rest = pixel;
    }

    bool Leads() const { return m_leads; }
    void Yield() { m_leads = false; }
    bool IsSeen() const { return m_sight == kSeen; }
    RwV2d GetPlace() const { return m_place; }  // where it was last when it isn't seen
    void SetPlace(RwV2d pixel) { m_place = pixel; }

private:
    Sight m_sight = kOff;
    RwV2d m_place{}, m_rest{};  // it has moved when it is far enough from where it rested
    bool m_leads = false;
};
