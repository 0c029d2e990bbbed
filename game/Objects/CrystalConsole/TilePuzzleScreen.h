// A puzzle of sliding tiles. So far it is only a window.
#pragma once

#include "game/Objects/CrystalConsole/TilePuzzle.h"
#include "game/UI/WiiUIScreen.h"

class TilePuzzleScreen : public WiiUIScreen {
public:
    TilePuzzleScreen()
        : WiiUIScreen("slidingpuzzle", "UI_CrystalPuzzle.xaml", EScreen_TilePuzzle, EScreen_Main, true) {}
    void SetPuzzleId(TilePuzzleNames::eThumbID) {}
    TilePuzzle* GetTilePuzzle() { return &mPuzzle; }

private:
    TilePuzzle mPuzzle;
};
