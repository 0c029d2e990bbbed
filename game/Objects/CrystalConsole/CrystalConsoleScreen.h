// The menu of the two galleries: a window, whose buttons say all.
#pragma once

#include "game/UI/WiiUIScreen.h"

class CrystalConsoleScreen : public WiiUIScreen {
public:
    CrystalConsoleScreen()
        : WiiUIScreen("crystalconsole", "UI_CrystalConsole.xaml", EScreen_CrystalConsole, EScreen_PrimalPad, true) {}
};
