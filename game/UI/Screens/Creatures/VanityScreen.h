// A creature on its turntable. So far it is only a window.
#pragma once

#include "game/Objects/CrystalConsole/PuzzleTables.h"
#include "game/UI/WiiUIScreen.h"

class VanityScreen : public WiiUIScreen {
public:
    VanityScreen() : WiiUIScreen("creaturedisplay", "UI_CrystalCreature.xaml", EScreen_Vanity, EScreen_Main, true) {}
    void SetPuzzleId(TilePuzzleNames::eThumbID) {}
};
