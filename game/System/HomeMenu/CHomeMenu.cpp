/*
 * Runs and paints a menu of four buttons. Update reads the remotes once a frame, lets the pointer
 * and then the direction buttons move the selection, and returns a choice or eNothing; acting on
 * it is left to the caller. Draw paints the sheet, the buttons and last the pointer from the state
 * that Update left. Both use GetButton, so what is seen and what can be pointed at agree.
 */
#include "game/System/HomeMenu/CHomeMenu.h"

#include <algorithm>
#include <string>

#include "game/System/HomeMenu/HomeMenuTexts.h"
#include "game/System/Types/MenuColours.h"
#include "platform/console/pad.h"
#include "platform/console/sc.h"

namespace {

// The buttons start at 128, 188, 248 and 308, with gaps of 60 - 48 = 12 between them.
constexpr float kButtonWidth = 320, kButtonHeight = 48, kButtonStep = 60, kFirstButton = 128;

Font::BBox GetButton(int index) {
    return {(MenuPainter::GetWidth() - kButtonWidth) / 2, kFirstButton + static_cast<float>(index) * kButtonStep,
            kButtonWidth, kButtonHeight};
}

// A negative `by` makes the box bigger, which DrawButton uses for the lit plate.
Font::BBox Inset(const Font::BBox& box, float by) { return {box.x + by, box.y + by, box.w - 2 * by, box.h - 2 * by}; }

// The batten with the heading on it, and the sheet that hangs from it on two cords: as all the theatre's menus.
void DrawSheet(MenuPainter& painter, const char16_t* title) {
    constexpr float kBatten = 74, kSheet = 100, kMargin = 28, kEnds = 44;
    const float width = MenuPainter::GetWidth(), left = (width - kButtonWidth) / 2 - kMargin;
    const float sheetWidth = kButtonWidth + 2 * kMargin;
    painter.Panel({0, 0, width, MenuPainter::kHeight}, 0, MenuColours::kShade);
    painter.Text(title, {0, 30, width, 40}, 40, MenuColours::kCream, Font::eJustifyCentre);
    painter.Panel({kEnds, kBatten, width - 2 * kEnds, 8}, 2, MenuColours::kBark, MenuColours::kDarkBark);
    for (const float end : {kEnds, width - kEnds})
        painter.Panel({end - 7, kBatten - 3, 14, 14}, 7, MenuColours::kStraw);
    for (const float cord : {left + 60, left + sheetWidth - 60}) {
        // The cords reach down to 108, a little below the sheet's top at 100, so the sheet drawn
        // after them covers their ends.
        painter.Panel({cord - 1, kBatten + 8, 2, kSheet - kBatten}, 0, MenuColours::kCream);
    }
    // Four steps include a gap below the last button, and the 12 takes it off. The height of 284
    // ends the sheet at 384, which is 28 below the last button's end at 356, the same margin as at
    // the top.
    const Font::BBox sheet{left, kSheet, sheetWidth, 4 * kButtonStep + 2 * kMargin - 12};
    painter.Panel(sheet, 8, MenuColours::kPaper, MenuColours::kCream);
}

// Blue wood, or lit and bigger, with a pennant that points at it.
void DrawButton(MenuPainter& painter, const Font::BBox& box, const char16_t* text, bool lit) {
    constexpr float kEdge = 5;
    const Font::BBox plate = lit ? Inset(box, -3) : box, wood = Inset(plate, lit ? 4 : 2);
    painter.Panel(plate, 11, lit ? MenuColours::kDeepNight : MenuColours::kPaper);
    painter.Panel(wood, 9, lit ? MenuColours::kClay : MenuColours::kDeepNight);
    // The face is kEdge shorter than the wood, whose darker colour shows below it as the button's
    // thickness.
    painter.Panel({wood.x, wood.y, wood.w, wood.h - kEdge}, 9, lit ? MenuColours::kStraw : MenuColours::kDeepLake);
    painter.Text(text, {box.x, box.y - 2, box.w, box.h}, 25, lit ? MenuColours::kDeepNight : MenuColours::kCream,
                 Font::eJustifyCentre);
    if (!lit) return;
    const float tip = plate.x + 4, middle = box.y + box.h / 2;
    const RwV2d pennant[] = {{tip - 42, middle - 16}, {tip, middle}, {tip - 42, middle + 16}};
    painter.Shape(pennant, MenuColours::kCurtain, MenuColours::kCurtain);
}

}  // namespace

CHomeMenu::CHomeMenu() {
    // Whoever opened the menu still holds the button.
    for (HeldButton* button : {&m_accept, &m_back, &m_up, &m_down}) button->Ignore();
    m_pointer.Update();
}

int CHomeMenu::FindPointed() const {
    // Counting down past the first button ends at -1, which is the value of eNothing.
    int button = kButtons - 1;
    while (button >= 0 && !m_pointer.IsOver(GetButton(button))) --button;
    return button;
}

void CHomeMenu::Move(int step) {
    m_selected = (m_selected + step) % kButtons;
    m_pointer.Yield();
}

CHomeMenu::eChoice CHomeMenu::Update() {
    ++m_age;
    const uint32_t held = m_pointer.Update();
    const int pointed = FindPointed();
    if (m_pointer.Leads() && pointed != eNothing) m_selected = pointed;
    // Up is a step of 3 rather than -1, because % would give a negative index: from 0 it leads to
    // 3, and from 2 to 5 % 4 = 1.
    if (m_up.Update(held & WPAD_BUTTON_UP)) Move(kButtons - 1);
    if (m_down.Update(held & WPAD_BUTTON_DOWN)) Move(1);
    if (m_back.Update(held & (WPAD_BUTTON_HOME | WPAD_BUTTON_B | WPAD_BUTTON_ESCAPE))) return eContinue;
    // A pointer click outside the buttons mustn't confirm the selection. m_accept is still updated
    // first in the condition below, so it takes note of the button either way.
    const bool beside = m_pointer.Clicks() && pointed == eNothing;
    return m_accept.Update(held & WPAD_BUTTON_A) && !beside ? static_cast<eChoice>(m_selected) : eNothing;
}

void CHomeMenu::Draw() const {
    constexpr int kFadeFrames = 6;
    // Age 3 gives half opacity, and from the sixth update on the menu is fully visible.
    MenuPainter painter(std::min(1.0f, static_cast<float>(m_age) / kFadeFrames));
    const HomeMenuTexts& texts = GetHomeMenuTexts(SCGetLanguage());
    DrawSheet(painter, texts.title);
    for (int i = 0; i < kButtons; ++i) {
        std::u16string text = texts.buttons[i];
        if (i == eRumble) text += WPADIsMotorEnabled() ? texts.on : texts.off;
        DrawButton(painter, GetButton(i), text.c_str(), i == m_selected);
    }
    m_pointer.Draw(painter);
}
