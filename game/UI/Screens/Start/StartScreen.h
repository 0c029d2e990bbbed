// The title: A leads on to the profiles. Its pictures are in memory only while it is shown.
#pragma once

#include "game/UI/WiiUIScreen.h"

class StartScreen : public WiiUIScreen {
public:
    StartScreen();

    void LoadXamlWindow() override;
    void UnloadXamlWindow() override;
    void PreActivate() override;
    void OnButtonAccept() override;
    bool CanPop() override { return false; }
    void OnEscape() override;
};
