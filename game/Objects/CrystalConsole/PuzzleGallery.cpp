#include "game/Objects/CrystalConsole/PuzzleGallery.h"

#include <algorithm>
#include <string>

#include "game/System/Locale/Locale.h"
#include "game/UI/MenuUtils.h"
#include "game/UI/Plova/Controls/Button.h"
#include "game/UI/Plova/UIManager.h"

static constexpr int kMostPuzzles = 42;

int GetPuzzleIDFromButton(const char* window, const char* button) {
    Plova::UIElement* element = Plova::UIManager::GetInstance()->FindElement(window, button);
    const Plova::Button* found = element ? element->GetAsButton() : nullptr;
    return found ? UI::GetEventNumber(found->GetOnClickEventString(), "[Game]UICrystal_ClickThumb", kMostPuzzles) : -1;
}

void PuzzleGallery::LoadXamlWindow() {
    if (!mpPlovaAssets) mpPlovaAssets = RWS::FileSystem::StreamFile(m_stream);
    WiiUIScreen::LoadXamlWindow();
}

void PuzzleGallery::UnloadXamlWindow() {
    mThumbAnimateStates.clear();
    WiiUIScreen::UnloadXamlWindow();
    UI::DumpAssets(mpPlovaAssets);
}

// The focus is on the first puzzle that waits to be solved, or rather on the one that the player comes from.
void PuzzleGallery::PreActivate() {
    WiiUIScreen::PreActivate();
    SetText("TitleText", Locale::FindString("STR_CrystalConsole"));
    SetElementVisible("ThumbCountGraphic", false);
    const auto find = [&](const std::string& name) {
        return Plova::UIManager::GetInstance()->FindElement(GetScreenName(), name.c_str());
    };
    std::string focus = "ThumbButton0";
    int best = 0;
    for (int thumb = 0; thumb < m_count; ++thumb) {
        const std::string number = std::to_string(thumb), button = "ThumbButton" + number;
        const sThumbAnimateStates state{GetPuzzleIDFromButton(GetScreenName(), button.c_str()), find(button),
                                        find("ThumbDormant" + number), find("ThumbActive" + number)};
        if (state.puzzle < 0 || !state.dormant || !state.active) continue;
        mThumbAnimateStates.push_back(state);
        mThumbAnimateStates.back().mWidthHeight = {state.dormant->Width, state.dormant->Height};
        const bool unlocked = IsUnlocked(state.puzzle), waits = unlocked && !IsComplete(state.puzzle);
        unlocked ? state.active->Show() : state.active->Hide();
        if (waits) StartAnimation(("Pulse" + number).c_str(), Plova::EAnimPlay_Forwards, true, 0.2f);
        const int worth = unlocked ? 1 + 2 * (state.puzzle == m_lastOpened) + 4 * waits : 0;
        if (worth <= best) continue;
        best = worth;
        focus = button;
    }
    GiveFocus(focus.c_str());
}

void PuzzleGallery::Update(float) {
    constexpr float kGrowth = 0.06f, kLargest = 1.4f;  // in a frame
    const sThumbAnimateStates* hovered = nullptr;
    for (sThumbAnimateStates& thumb : mThumbAnimateStates) {
        const bool isHovered = thumb.button->AcceptsFocus() && thumb.button->MouseOverRect;
        if (isHovered) hovered = &thumb;
        thumb.button->ZIndex = isHovered;
        thumb.mScale = std::clamp(thumb.mScale + (isHovered ? kGrowth : -kGrowth), 1.0f, kLargest);
        for (Plova::UIElement* element : {thumb.dormant, thumb.active}) {
            element->Width = thumb.mWidthHeight.x * thumb.mScale;
            element->Height = thumb.mWidthHeight.y * thumb.mScale;
        }
    }
    ShowCount(hovered);
}

void PuzzleGallery::ShowCount(const sThumbAnimateStates* hovered) {
    const int frame = hovered ? GetCountFrame(hovered->puzzle) : -1;
    SetElementVisible("ThumbCountGraphic", frame >= 0);
    if (frame < 0) return;
    Plova::UIManager& windows = *Plova::UIManager::GetInstance();
    windows.SetAnimSequenceFrame(GetScreenName(), "ThumbCountGraphic", frame);
    windows.SetMargin(GetScreenName(), m_countElement, hovered->button->Margin.Left, hovered->button->Margin.Top);
}

void PuzzleGallery::ProcessButtonMessage(const char* event) {
    const int puzzle = UI::GetEventNumber(event, "UICrystal_ClickThumb", kMostPuzzles);
    if (puzzle < 0) return;
    if (!IsUnlocked(puzzle)) {
        UI::PlayMenuSound("AFX_UI_crystal_console/AFX_UI_CC_Slide_Piece_error");
        return;
    }
    m_lastOpened = puzzle;
    Open(puzzle);
}
