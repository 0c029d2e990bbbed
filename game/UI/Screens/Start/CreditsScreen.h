// The credits over their movie. So far it is only a window.
#pragma once

#include "game/UI/WiiUIScreen.h"

class CreditsScreen : public WiiUIScreen {
public:
    CreditsScreen() : WiiUIScreen("credits", "UI_Credits.xaml", EScreen_Credits, EScreen_FrontEndDisabled, false) {}
};
