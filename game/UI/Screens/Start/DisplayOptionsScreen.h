// Brightness and subtitles. So far it is only a window.
#pragma once

#include "game/UI/WiiUIScreen.h"

class DisplayOptionsScreen : public WiiUIScreen {
public:
    DisplayOptionsScreen() : WiiUIScreen("displayoptions", "UI_DisplayOptions.xaml", EScreen_DisplayOptions, EScreen_PrimalPad, true) {}
};
