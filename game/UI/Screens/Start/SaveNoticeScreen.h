// What the player should know of his saved games. It comes by itself over the title or the map, and leads back there.
#pragma once

#include "game/UI/WiiUIScreen.h"

class SaveNoticeScreen : public WiiUIScreen {
public:
    SaveNoticeScreen()
        : WiiUIScreen("savenotice", "UI_SaveNotice.xaml", EScreen_SaveNotice, EScreen_Start, true, "Understood") {}

    static bool HasNews();
    void PreActivate() override;
    void SetPopScreenID(EScreen cameFrom) override;

private:
    const char* m_text = "SaveNotice_Failed";
};
