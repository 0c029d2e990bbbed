// The menu of the two galleries. So far it is only a window.
#pragma once

#include "game/UI/WiiUIScreen.h"

class CrystalConsoleScreen : public WiiUIScreen {
public:
    CrystalConsoleScreen()
        : WiiUIScreen("crystalconsole", "UI_CrystalConsole.xaml", EScreen_CrystalConsole, EScreen_PrimalPad, true) {}
};
