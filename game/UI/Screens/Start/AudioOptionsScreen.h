// How loud sounds and music are.
#pragma once

#include "game/UI/Screens/Start/OptionScreen.h"

class AudioOptionsScreen : public OptionScreen {
public:
    AudioOptionsScreen();
    void PreActivate() override;
};
