/*
 * Reads two remotes, converts where one of them points into the painter's units and passes that to
 * the LeadingPointer, which decides whether the pointer leads. The hit test and the arrow use the
 * place from the latest Update, and neither counts a pointer that isn't seen.
 */
#include "game/System/Types/MenuPointer.h"

#include <utility>
#include <vector>

#include "game/System/Types/MenuColours.h"
#include "platform/console/pad.h"

uint32_t MenuPointer::Update() {
    constexpr float kReach = 1.4f;  // the picture lies in the middle of what a remote can point at
    uint32_t held = 0;
    bool clicked = false;
    LeadingPointer::Sight sight = LeadingPointer::kOff;
    RwV2d place{};
    for (int channel = 0; channel < 2; ++channel) {
        KPADStatus status;
        if (!KPADRead(channel, &status, 1)) continue;
        held |= status.hold;
        clicked |= status.clicked;
        // The first remote that sees the picture gives the place; the other one still adds its
        // buttons above.
        if (sight == LeadingPointer::kSeen || status.dpd_valid_fg < 0) continue;
        sight = status.dpd_valid_fg < 2 ? LeadingPointer::kAway : LeadingPointer::kSeen;
        // The middle stays in the middle, and a position of 1 / 1.4, about 0.71, already reaches
        // the edge.
        place = {(status.pos.x * kReach + 1) / 2 * MenuPainter::GetWidth(),
                 (status.pos.y * kReach + 1) / 2 * MenuPainter::kHeight};
    }
    // m_held starts with all bits set, so buttons that are already down at the first update don't
    // count as pressed.
    const bool pressed = held & ~std::exchange(m_held, held);
    if (pressed) m_clicks = clicked;
    m_pointer.Update(sight, place, pressed && clicked);
    return held;
}

bool MenuPointer::IsOver(const Font::BBox& box) const {
    const RwV2d place = m_pointer.GetPlace();
    // The right and lower edges are left out, so boxes that touch never both contain the pointer.
    return m_pointer.IsSeen() && place.x >= box.x && place.x < box.x + box.w && place.y >= box.y &&
           place.y < box.y + box.h;
}

void MenuPointer::Draw(MenuPainter& painter) const {
    if (!m_pointer.IsSeen()) return;
    const RwV2d tip = m_pointer.GetPlace();
    // The corners, and where each goes when the arrow's edges move outwards by one.
    static constexpr struct {
        RwV2d place, outwards;
    } kCorners[] = {
        {{0, 0}, {-1, -2.32f}}, {{17, 16}, {2.3f, 0.8f}}, {{6, 17}, {0.45f, 0.96f}}, {{0, 23}, {-1, 2.41f}}};
    const auto arrow = [&](float border, const RwRGBA& colour) {
        std::vector<RwV2d> corners;
        for (const auto& [place, outwards] : kCorners) {
            corners.push_back({tip.x + place.x + border * outwards.x, tip.y + place.y + border * outwards.y});
        }
        painter.Shape(corners, colour, colour);
    };
    // The larger dark arrow comes first; the light one covers its middle and leaves a border.
    arrow(2.6f, MenuColours::kNight);
    arrow(0, MenuColours::kCream);
}
