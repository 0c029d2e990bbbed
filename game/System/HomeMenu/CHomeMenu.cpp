#include "game/System/HomeMenu/CHomeMenu.h"

#include <string>

#include "game/System/HomeMenu/HomeMenuTexts.h"
#include "game/System/Types/MenuColours.h"
#include "game/System/Types/MenuPainter.h"
#include "platform/console/pad.h"
#include "platform/console/sc.h"

namespace {

constexpr float kButtonWidth = 260, kButtonHeight = 46, kButtonStep = 56, kMargin = 24;
constexpr float kTitleHeight = 40;

Font::BBox GetButton(float screenWidth, int index) {
    constexpr float kTop = (MenuPainter::kHeight - 4 * kButtonStep + kTitleHeight) / 2;
    return {(screenWidth - kButtonWidth) / 2, kTop + static_cast<float>(index) * kButtonStep, kButtonWidth,
            kButtonHeight};
}

bool Contains(const Font::BBox& box, float x, float y) {
    return x >= box.x && x < box.x + box.w && y >= box.y && y < box.y + box.h;
}

void DrawPointer(MenuPainter& painter, const RwV2d& tip) {
    const auto arrow = [&](float grow, const RwRGBA& colour) {
        const RwV2d corners[] = {{tip.x - grow, tip.y - 1.6f * grow},
                                 {tip.x + 17 + grow, tip.y + 16 + 0.4f * grow},
                                 {tip.x + 6, tip.y + 17 + grow},
                                 {tip.x - grow, tip.y + 23 + grow}};
        painter.Shape(corners, colour, colour);
    };
    arrow(2, MenuColours::kNight);
    arrow(0, MenuColours::kCream);
}

}  // namespace

// Whoever opened the menu still holds the button.
CHomeMenu::CHomeMenu() {
    for (HeldButton* button : {&m_accept, &m_back, &m_up, &m_down}) button->Ignore();
}

void CHomeMenu::Point(const RwV2d& place) {
    const bool moved = !m_pointing || place.x != m_pointer.x || place.y != m_pointer.y;
    m_pointing = true;
    m_pointer = place;
    if (!moved) return;  // a pointer at rest leaves the choice to the buttons
    const float width = MenuPainter::GetScreenWidth();
    for (int i = 0; i < kButtons; ++i) {
        if (Contains(GetButton(width, i), place.x * width, place.y * MenuPainter::kHeight)) m_selected = i;
    }
}

CHomeMenu::eChoice CHomeMenu::Update() {
    constexpr float kPointerReach = 1.4f;  // the picture lies in the middle of what a remote can point at
    ++m_age;
    uint32_t held = 0;
    bool pointing = false;
    for (int channel = 0; channel < 2; ++channel) {
        KPADStatus status;
        if (!KPADRead(channel, &status, 1)) continue;
        held |= status.hold;
        if (pointing || status.dpd_valid_fg < 2) continue;
        pointing = true;
        Point({(status.pos.x * kPointerReach + 1) / 2, (status.pos.y * kPointerReach + 1) / 2});
    }
    m_pointing = pointing;

    if (m_up.Update(held & WPAD_BUTTON_UP)) m_selected = (m_selected + kButtons - 1) % kButtons;
    if (m_down.Update(held & WPAD_BUTTON_DOWN)) m_selected = (m_selected + 1) % kButtons;
    if (m_back.Update(held & (WPAD_BUTTON_HOME | WPAD_BUTTON_B))) return eContinue;
    return m_accept.Update(held & WPAD_BUTTON_A) ? static_cast<eChoice>(m_selected) : eNothing;
}

void CHomeMenu::Draw() const {
    constexpr int kFadeFrames = 6;
    constexpr float kTextSize = 20;
    MenuPainter painter(std::min(1.0f, static_cast<float>(m_age) / kFadeFrames));
    const float width = painter.GetWidth();
    const Font::BBox first = GetButton(width, 0), last = GetButton(width, kButtons - 1);
    painter.Panel({0, 0, width, MenuPainter::kHeight}, 0, MenuColours::kShade);
    painter.Panel({first.x - kMargin, first.y - kTitleHeight - kMargin, first.w + 2 * kMargin,
                   last.y + last.h - first.y + kTitleHeight + 2 * kMargin},
                  18, MenuColours::kNight, MenuColours::kDeepNight);
    painter.Text("HOME", {first.x, first.y - kTitleHeight - 12, first.w, kTitleHeight}, 22, MenuColours::kStraw,
                 Font::eJustifyCentre);

    const HomeMenuTexts& texts = GetHomeMenuTexts(SCGetLanguage());
    for (int i = 0; i < kButtons; ++i) {
        const Font::BBox box = GetButton(width, i);
        const bool selected = i == m_selected;
        painter.Panel(box, 12, selected ? MenuColours::kStraw : MenuColours::kLake,
                      selected ? MenuColours::kClay : MenuColours::kDeepLake);
        std::u16string text = texts.buttons[i];
        if (i == eRumble) text = text + u": " + (WPADIsMotorEnabled() ? texts.on : texts.off);
        painter.Text(text.c_str(), box, kTextSize, selected ? MenuColours::kNight : MenuColours::kCream,
                     Font::eJustifyCentre);
    }
    if (m_pointing) DrawPointer(painter, {m_pointer.x * width, m_pointer.y * MenuPainter::kHeight});
}
