/*
 * Runs the main menu's quit question and puts the focus on the button that belongs to the screen
 * the player came from; Ask changes state, text, popup and focus together.
 */
#include "game/UI/Screens/Start/PrimalPadScreen.h"

#include "game/LoadSave/CLoadSaveManager.h"
#include "game/UI/MenuUtils.h"
#include "game/misc/StringHash.h"

using LoadSave::CLoadSaveManager;

PrimalPadScreen::PrimalPadScreen()
    : WiiUIScreen("primalpad", "UI_MainMenu.xaml", EScreen_PrimalPad, EScreen_Main, true) {}

void PrimalPadScreen::PreActivate() {
    WiiUIScreen::PreActivate();
    m_asks = false;
    // With null the focus stays as the base left it.
    if (const char* button = UI::GetOptionsButton(m_cameFrom)) GiveFocus(button);
}

void PrimalPadScreen::ProcessButtonMessage(const char* event) {
    if (UTILS::StringsEqual(event, "QuitPopup")) Ask(true);
    if (UTILS::StringsEqual(event, "Back_To_MainMenu")) Ask(false);
    if (UTILS::StringsEqual(event, "UI_StartGame.xaml") && CLoadSaveManager::Exists()) {
        CLoadSaveManager::GetInstance()->SaveAgain();  // the title tells what came of it
    }
}

bool PrimalPadScreen::AnswerNo() {
    // False tells the caller that no question was open.
    if (!m_asks) return false;
    Ask(false);
    return true;
}

void PrimalPadScreen::Ask(bool asks) {
    m_asks = asks;
    SetQuestion(asks ? "Quit" : nullptr);
    StartAnimation(asks ? "Quit_Popup_IN" : "Quit_Popup_OUT");
    // The question opens on No, so pressing accept at once doesn't quit.
    GiveFocus(asks ? "QuitNo" : "QuitGame");
}
