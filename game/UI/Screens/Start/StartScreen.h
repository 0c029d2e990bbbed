// The title. So far it is only a window.
#pragma once

#include "game/UI/WiiUIScreen.h"

class StartScreen : public WiiUIScreen {
public:
    StartScreen() : WiiUIScreen("titlestart", "UI_StartGame.xaml", EScreen_Start, EScreen_FrontEndDisabled, true, "StartGame") {}
};
