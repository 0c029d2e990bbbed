// The buttons at the map's edge: the one under the pointer grows, pushes the next ones aside and shows its count.
#include <algorithm>
#include <utility>

#include "game/UI/PlayThen.h"
#include "game/UI/Plova/Controls/Button.h"
#include "game/UI/Plova/XAML/XAMLSerialisation.h"
#include "game/UI/Screens/Map/CDiveziVaroze.h"
#include "game/UI/UIScreenManager.h"

static constexpr float kOptionSize = 48, kOptionGrowth = 48;  // units of the virtual screen
static constexpr float kOptionSpeed = 256;                    // units a second

void CDiveziVaroze::InitOptionButtons() {
    mbCancelOptionButtonCallBack = false;
    for (sOptionButtonState& button : mOptionsButtons) {
        SetElementVisible(button.ElementName, HasScreen(button.screen));
        button.bMouseOver = false;
        Plova::UIManager::GetInstance()->GetMargin(GetScreenName(), button.ElementName, button.DefaultMargin.x,
                                                   button.DefaultMargin.y);
        LayOutOptionButton(button);
    }
}

void CDiveziVaroze::UpdateNavUpInfoText() {
    const UIScreenManager& screens = *UIScreenManager::GetInstance();
    SetCountText("JigsawCount1", screens.GetNumJigsawsUnlocked(), screens.GetNumJigsaws());
    SetCountText("SliderCount", screens.GetNumTilePuzzlesUnlocked(), screens.GetNumTilePuzzles());
    SetText("FMVCount", u"XX");
}

void CDiveziVaroze::UpdateMouseOverOptionsButtons(float seconds) {
    const Plova::Button* pointed = GetPointedButton();
    sOptionButtonState *before = nullptr, *hovered = nullptr;
    for (sOptionButtonState& button : mOptionsButtons) {
        if (button.bMouseOver) before = &button;
        button.bMouseOver = pointed && pointed->Name == Plova::HashName(button.ElementName);
        if (button.bMouseOver) hovered = &button;
    }
    mbCancelOptionButtonCallBack = !hovered || !*hovered->PopUpAnimName;
    if (hovered != before) ChangeInfoPanel(before, hovered);

    const float step = kOptionSpeed * seconds;
    for (sOptionButtonState& button : mOptionsButtons) {
        const bool pushed = hovered && &button > hovered;
        button.ScaleOffset = std::clamp(button.ScaleOffset + (button.bMouseOver ? step : -step), 0.f, kOptionGrowth);
        button.OffsetX = std::clamp(button.OffsetX + (pushed ? step : -step), 0.f, kOptionGrowth);
        LayOutOptionButton(button);
    }
}

// The old panel goes before the new one comes. Either button may be null.
void CDiveziVaroze::ChangeInfoPanel(const sOptionButtonState* from, const sOptionButtonState* to) {
    const char* next = to ? to->PopUpAnimName : "";
    if (from && *from->PopOffAnimName) {
        StartAnimation(from->PopUpAnimName, Plova::EAnimPlay_Forwards, false, 1, nullptr, nullptr, 1);
        m_nextInfoPanel = next;
        UI::PlayThen<&CDiveziVaroze::PlayNextPopUpIn>(this, GetScreenName(), from->PopOffAnimName);
    } else if (*next) {
        StartAnimation(next);
    }
}

void CDiveziVaroze::PlayNextPopUpIn() {
    if (!std::exchange(mbCancelOptionButtonCallBack, false) && *m_nextInfoPanel) StartAnimation(m_nextInfoPanel);
}

void CDiveziVaroze::LayOutOptionButton(const sOptionButtonState& button) {
    constexpr float kInfoIndent = 18, kPanelWidth = 96;
    Plova::UIManager& windows = *Plova::UIManager::GetInstance();
    const char* window = GetScreenName();
    const float left = button.DefaultMargin.x + button.OffsetX, size = kOptionSize + button.ScaleOffset;
    windows.SetMargin(window, button.ElementName, left, button.DefaultMargin.y);
    windows.SetWidthHeight(window, button.ElementName, size, size);
    if (!*button.PopUpName) return;
    float x = 0, y = 0;
    if (windows.GetMargin(window, button.PopUpName, x, y)) windows.SetMargin(window, button.PopUpName, left, y);
    if (windows.GetMargin(window, button.InfoName, x, y))
        windows.SetMargin(window, button.InfoName, left + kInfoIndent, y);
    if (windows.GetWidthHeight(window, button.PopUpName, x, y))
        windows.SetWidthHeight(window, button.PopUpName, kPanelWidth, y);
}
