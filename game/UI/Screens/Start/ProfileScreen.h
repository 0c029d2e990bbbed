// The three profiles. So far it is only a window.
#pragma once

#include "game/UI/WiiUIScreen.h"

class ProfileScreen : public WiiUIScreen {
public:
    ProfileScreen() : WiiUIScreen("profilescreen", "UI_ProfileSelect.xaml", EScreen_ProfileSelect, EScreen_Start, true) {}
    void ShowMemoryPopup(const char* /*textId*/) {}
};
