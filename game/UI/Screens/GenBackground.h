// What lies behind most screens, and over the level. Its window is loaded anew whenever it appears, so that it lies
// over the level's display and under the screen that follows.
#pragma once

#include "game/UI/WiiUIScreen.h"

class GenBackground : public WiiUIScreen {
public:
    GenBackground();
    static GenBackground* Instance();

    void OnActivate(int padId) override;
    void OnDeactivate(int padId) override;
};
