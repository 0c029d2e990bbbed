// The main menu. Its buttons name the screens that they open; all that it does itself is to ask before the player
// quits.
#pragma once

#include "game/UI/WiiUIScreen.h"

class PrimalPadScreen : public WiiUIScreen {
public:
    PrimalPadScreen();

    void OnActivate(int) override {}
    void OnDeactivate(int) override { SetVisible(false); }
    void ProcessButtonMessage(const char* event) override;
};
