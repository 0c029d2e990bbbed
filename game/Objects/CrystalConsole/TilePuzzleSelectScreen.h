// The gallery of tile puzzles. So far it is only a window.
#pragma once

#include "game/UI/WiiUIScreen.h"

class TilePuzzleSelectScreen : public WiiUIScreen {
public:
    TilePuzzleSelectScreen()
        : WiiUIScreen("titlepuzzleselect", "UI_ThumbCollector.xaml", EScreen_TilePuzzleSelect, EScreen_Main, true) {}
};
