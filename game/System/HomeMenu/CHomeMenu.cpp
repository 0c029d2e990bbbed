#include "game/System/HomeMenu/CHomeMenu.h"

#include <algorithm>
#include <string>

#include "game/System/HomeMenu/HomeMenuTexts.h"
#include "game/System/Types/MenuColours.h"
#include "platform/console/pad.h"
#include "platform/console/sc.h"

namespace {

constexpr float kButtonWidth = 260, kButtonHeight = 46, kButtonStep = 56, kMargin = 24;
constexpr float kTitleHeight = 40;

Font::BBox GetButton(int index) {
    constexpr float kTop = (MenuPainter::kHeight - 4 * kButtonStep + kTitleHeight) / 2;
    return {(MenuPainter::GetWidth() - kButtonWidth) / 2, kTop + static_cast<float>(index) * kButtonStep, kButtonWidth,
            kButtonHeight};
}

}  // namespace

CHomeMenu::CHomeMenu() {
    // Whoever opened the menu still holds the button.
    for (HeldButton* button : {&m_accept, &m_back, &m_up, &m_down}) button->Ignore();
    m_pointer.Update();
    m_selected = std::max<int>(FindPointed(), eContinue);
}

int CHomeMenu::FindPointed() const {
    int button = kButtons - 1;
    while (button >= 0 && !m_pointer.IsOver(GetButton(button))) --button;
    return button;
}

CHomeMenu::eChoice CHomeMenu::Update() {
    ++m_age;
    const uint32_t held = m_pointer.Update();
    if (m_pointer.HasMoved()) m_selected = FindPointed();
    if (m_up.Update(held & WPAD_BUTTON_UP)) m_selected = (std::max(m_selected, 0) + kButtons - 1) % kButtons;
    if (m_down.Update(held & WPAD_BUTTON_DOWN)) m_selected = (m_selected + 1) % kButtons;
    if (m_back.Update(held & (WPAD_BUTTON_HOME | WPAD_BUTTON_B | WPAD_BUTTON_ESCAPE))) return eContinue;
    return m_accept.Update(held & WPAD_BUTTON_A) ? static_cast<eChoice>(m_selected) : eNothing;
}

void CHomeMenu::Draw() const {
    constexpr int kFadeFrames = 6;
    constexpr float kTextSize = 20;
    MenuPainter painter(std::min(1.0f, static_cast<float>(m_age) / kFadeFrames));
    const Font::BBox first = GetButton(0), last = GetButton(kButtons - 1);
    painter.Panel({0, 0, MenuPainter::GetWidth(), MenuPainter::kHeight}, 0, MenuColours::kShade);
    painter.Panel({first.x - kMargin, first.y - kTitleHeight - kMargin, first.w + 2 * kMargin,
                   last.y + last.h - first.y + kTitleHeight + 2 * kMargin},
                  18, MenuColours::kNight, MenuColours::kDeepNight);
    painter.Text("HOME", {first.x, first.y - kTitleHeight - 12, first.w, kTitleHeight}, 22, MenuColours::kStraw,
                 Font::eJustifyCentre);

    const HomeMenuTexts& texts = GetHomeMenuTexts(SCGetLanguage());
    for (int i = 0; i < kButtons; ++i) {
        const Font::BBox box = GetButton(i);
        const bool selected = i == m_selected;
        painter.Panel(box, 12, selected ? MenuColours::kStraw : MenuColours::kLake,
                      selected ? MenuColours::kClay : MenuColours::kDeepLake);
        std::u16string text = texts.buttons[i];
        if (i == eRumble) text += WPADIsMotorEnabled() ? texts.on : texts.off;
        painter.Text(text.c_str(), box, kTextSize, selected ? MenuColours::kNight : MenuColours::kCream,
                     Font::eJustifyCentre);
    }
    m_pointer.Draw(painter);
}
