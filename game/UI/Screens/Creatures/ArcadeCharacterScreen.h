// The players choose their heroes. So far it is only a window.
#pragma once

#include "game/UI/WiiUIScreen.h"

class ArcadeCharacterScreen : public WiiUIScreen {
public:
    ArcadeCharacterScreen()
        : WiiUIScreen("charselect", "UI_CharacterSelect2.xaml", EScreen_CharSelect, EScreen_Main, true) {}
};
