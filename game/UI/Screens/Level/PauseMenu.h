// The pause menu. So far it is only a window.
#pragma once

#include "game/PauseManager/PauseManager.h"
#include "game/UI/WiiUIScreen.h"

class PauseMenu : public WiiUIScreen {
public:
    PauseMenu() : WiiUIScreen("PauseWindow", "UI_Pause.xaml", EScreen_Pause, EScreen_FrontEndDisabled, true) {}
    void OnPop() override { Pause::gPauseManager.SetUnPaused(Pause::ePC_Default); }
};
