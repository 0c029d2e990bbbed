/*
 * Drives rows of bars through the getter and setter that each row supplies. Activation reads the
 * values into the bars. A click on an arrow steps its row at once and remembers the arrow, and
 * Update goes on moving the row while the button is held. Both use Move, which writes the new
 * value to the option and shows the bars again. Leaving the screen asks for a save.
 */
#include "game/UI/Screens/Start/OptionScreen.h"

#include "game/LoadSave/LoadSave.h"
#include "game/UI/PadPresses.h"
#include "game/UI/Plova/UIManager.h"
#include "game/misc/StringHash.h"

static constexpr int kNumBars = 10;
static constexpr float kHoldRate = 0.3f;  // of the whole row, in a second

OptionScreen::OptionScreen(const char* windowName, const char* xamlName, EScreen screenId, std::span<const Row> rows)
    : WiiUIScreen(windowName, xamlName, screenId, EScreen_PrimalPad, true), m_rows(rows), m_volCtrl(rows.size()) {}

void OptionScreen::PreActivate() {
    WiiUIScreen::PreActivate();
    RwTexture* lit = Plova::UIManager::FindImageTexture("UI_Optionsbar_on");
    RwTexture* unlit = Plova::UIManager::FindImageTexture("UI_Optionsbar_off");
    for (size_t row = 0; row < m_rows.size(); ++row) {
        m_volCtrl[row].Initialize(m_rows[row].bars, kNumBars, lit, unlit, m_rows[row].get());
        m_volCtrl[row].UpdateNeeded();
    }
    ShowBars();
    button_in_focus = kNoArrow;
    GiveFocus(m_rows.front().arrows[1]);
}

void OptionScreen::OnActivate(int padId) {
    mActivatingPad = padId;
    WiiUIScreen::OnActivate(padId);
}

void OptionScreen::ProcessButtonMessage(const char* event) {
    for (size_t arrow = 0; arrow < 2 * m_rows.size(); ++arrow) {
        if (!UTILS::StringsEqual(event, m_rows[arrow / 2].arrows[arrow % 2])) continue;
        // Arrows are counted two to a row: 3 is arrow 1 of row 1, the one for more.
        button_in_focus = static_cast<int>(arrow);
        m_volCtrl[arrow / 2].Normalize();
        Move(1.0f / kNumBars);
    }
}

void OptionScreen::Update(float seconds) {
    if (button_in_focus == kNoArrow) return;
    const char* arrow = m_rows[button_in_focus / 2].arrows[button_in_focus % 2];
    // A hold lasts while the pad that activated the screen keeps the button down over the arrow.
    // Once broken, it needs a new click.
    if (UI::GetHeldButtons(mActivatingPad) & EButton_Accept &&
        Plova::UIManager::GetInstance()->IsMouseOver(GetScreenName(), arrow)) {
        // A tick of 0.5 s moves the row by 0.15, which is one and a half of its ten bars.
        Move(kHoldRate * seconds);
    } else {
        button_in_focus = kNoArrow;
    }
}

void OptionScreen::Move(float amount) {
    const int row = button_in_focus / 2;
    m_volCtrl[row].UpdateState(button_in_focus % 2 ? amount : -amount);
    m_rows[row].set(m_volCtrl[row].GetState(), true);
    ShowBars();
}

void OptionScreen::ShowBars() {
    for (VolumeChange& row : m_volCtrl) row.UpdateBarsVisibility(Plova::UIManager::GetInstance(), GetScreenName());
}

// Within a level no full save: the players would give up their heroes. Any save writes the options.
void OptionScreen::PostExit() {
    WiiUIScreen::PostExit();
    RWS::SendMsg(mPopScreenID == EScreen_Pause ? LoadSave::ForceAutoSaveGame : LoadSave::FullSaveGame);
}

void OptionScreen::SetPopScreenID(EScreen cameFrom) {
    // Other screens leave the last answer in place, since PostExit chooses the kind of save by it.
    if (cameFrom == EScreen_PrimalPad || cameFrom == EScreen_Pause) mPopScreenID = cameFrom;
}
