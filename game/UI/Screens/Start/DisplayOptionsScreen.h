// Brightness and subtitles.
#pragma once

#include "game/UI/Screens/Start/OptionScreen.h"

class DisplayOptionsScreen : public OptionScreen {
public:
    DisplayOptionsScreen();
    void PreActivate() override;
    void ProcessButtonMessage(const char* event) override;

private:
    // Reads the option itself, so it has to come after any change to it.
    void ShowSubtitlesState();
};
