#include "game/System/Types/MenuPointer.h"

#include <utility>

#include "game/System/Types/MenuColours.h"
#include "platform/console/pad.h"

uint32_t MenuPointer::Update() {
    constexpr float kReach = 1.4f;  // the picture lies in the middle of what a remote can point at
    uint32_t held = 0;
    const RwV2d before = m_place;
    const bool seenBefore = std::exchange(m_seen, false);
    for (int channel = 0; channel < 2; ++channel) {
        KPADStatus status;
        if (!KPADRead(channel, &status, 1)) continue;
        held |= status.hold;
        if (m_seen || status.dpd_valid_fg < 2) continue;
        m_seen = true;
        m_place = {(status.pos.x * kReach + 1) / 2 * MenuPainter::GetWidth(),
                   (status.pos.y * kReach + 1) / 2 * MenuPainter::kHeight};
    }
    m_moved = m_seen && (!seenBefore || m_place.x != before.x || m_place.y != before.y);
    return held;
}

bool MenuPointer::IsOver(const Font::BBox& box) const {
    return m_seen && m_place.x >= box.x && m_place.x < box.x + box.w && m_place.y >= box.y && m_place.y < box.y + box.h;
}

void MenuPointer::Draw(MenuPainter& painter) const {
    if (!m_seen) return;
    const auto arrow = [&](float grow, const RwRGBA& colour) {
        const RwV2d corners[] = {{m_place.x - grow, m_place.y - 1.6f * grow},
                                 {m_place.x + 17 + grow, m_place.y + 16 + 0.4f * grow},
                                 {m_place.x + 6, m_place.y + 17 + grow},
                                 {m_place.x - grow, m_place.y + 23 + grow}};
        painter.Shape(corners, colour, colour);
    };
    arrow(2, MenuColours::kNight);
    arrow(0, MenuColours::kCream);
}
