#include "game/UI/Screens/Start/PrimalPadScreen.h"

#include "game/misc/StringHash.h"

PrimalPadScreen::PrimalPadScreen()
    : WiiUIScreen("primalpad", "UI_MainMenu.xaml", EScreen_PrimalPad, EScreen_Main, true) {}

void PrimalPadScreen::ProcessButtonMessage(const char* event) {
    constexpr const char* kButtons[] = {"DisplayOptions", "AudioOptions", "Console", "Credits", "QuitGame", "Back"};
    const bool asks = UTILS::StringsEqual(event, "QuitPopup");
    if (!asks && !UTILS::StringsEqual(event, "Back_To_MainMenu")) return;
    SetAllowButtonFocus(kButtons, !asks);
    StartAnimation(asks ? "Quit_Popup_IN" : "Quit_Popup_OUT");
    GiveFocus(asks ? "QuitNo" : "QuitGame");
}
