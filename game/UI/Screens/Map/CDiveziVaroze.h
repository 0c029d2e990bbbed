// The map. So far it is only a window.
#pragma once

#include "game/UI/Levels.h"
#include "game/UI/WiiUIScreen.h"

class CDiveziVaroze : public WiiUIScreen {
public:
    CDiveziVaroze() : WiiUIScreen("DiveziVaroze", "UI_MainMap.xaml", EScreen_Main, EScreen_FrontEndDisabled, false) {}
    void OnNewGame() { SetLastStoryLevelPlayed(eStory_Invalid); }
    void EnableTransitionAnim() {}
    bool AnyLevelsAvailable() const { return false; }
};
