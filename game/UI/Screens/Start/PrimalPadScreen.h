// The main menu. So far it is only a window.
#pragma once

#include "game/UI/WiiUIScreen.h"

class PrimalPadScreen : public WiiUIScreen {
public:
    PrimalPadScreen() : WiiUIScreen("primalpad", "UI_MainMenu.xaml", EScreen_PrimalPad, EScreen_Main, true) {}
};
