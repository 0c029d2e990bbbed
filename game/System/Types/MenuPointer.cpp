#include "game/System/Types/MenuPointer.h"

#include <utility>
#include <vector>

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
    // The corners, and where each goes when the arrow's edges move outwards by one.
    static constexpr struct {
        RwV2d place, outwards;
    } kCorners[] = {
        {{0, 0}, {-1, -2.32f}}, {{17, 16}, {2.3f, 0.8f}}, {{6, 17}, {0.45f, 0.96f}}, {{0, 23}, {-1, 2.41f}}};
    const auto arrow = [&](float border, const RwRGBA& colour) {
        std::vector<RwV2d> corners;
        for (const auto& [place, outwards] : kCorners) {
            corners.push_back({m_place.x + place.x + border * outwards.x, m_place.y + place.y + border * outwards.y});
        }
        painter.Shape(corners, colour, colour);
    };
    arrow(2.6f, MenuColours::kNight);
    arrow(0, MenuColours::kCream);
}
