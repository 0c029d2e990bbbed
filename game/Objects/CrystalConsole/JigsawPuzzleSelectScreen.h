// The gallery of jigsaws. So far it is only a window.
#pragma once

#include "game/UI/WiiUIScreen.h"

class JigsawPuzzleSelectScreen : public WiiUIScreen {
public:
    JigsawPuzzleSelectScreen()
        : WiiUIScreen("jigsawselect", "UI_CrystalJigsaw0.xaml", EScreen_JigsawPuzzleSelect, EScreen_Main, true) {}
};
