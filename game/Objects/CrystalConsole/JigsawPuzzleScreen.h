// A jigsaw. So far it is only a window.
#pragma once

#include "game/Objects/CrystalConsole/JigsawPuzzle.h"
#include "game/UI/WiiUIScreen.h"

class JigsawPuzzleScreen : public WiiUIScreen {
public:
    JigsawPuzzleScreen()
        : WiiUIScreen("jigsawpuzzle", "UI_CrystalJigsaw.xaml", EScreen_JigsawPuzzle, EScreen_Main, true) {}
    JisawPuzzleNames::eThumbID GetPuzzleId() const { return {}; }
    void SetPuzzleId(JisawPuzzleNames::eThumbID) {}
    JigsawPuzzle* GetJigsawPuzzle() { return &mPuzzle; }

private:
    JigsawPuzzle mPuzzle;
};
