// How loud things are. So far it is only a window.
#pragma once

#include "game/UI/WiiUIScreen.h"

class AudioOptionsScreen : public WiiUIScreen {
public:
    AudioOptionsScreen() : WiiUIScreen("audiooptions", "UI_AudioOptions.xaml", EScreen_AudioOptions, EScreen_PrimalPad, true) {}
};
