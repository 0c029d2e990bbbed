// The main menu. Its buttons name the screens that they open; all that it does itself is to ask before the player
// quits.
#pragma once

#include "game/UI/WiiUIScreen.h"

class PrimalPadScreen : public WiiUIScreen {
public:
    PrimalPadScreen();

    void SetPopScreenID(EScreen cameFrom) override { m_cameFrom = cameFrom; }
    void PreActivate() override;
    bool AnswerNo() override;
    void OnActivate(int) override {}
    void OnDeactivate(int) override { SetVisible(false); }
    void ProcessButtonMessage(const char* event) override;

private:
    void Ask(bool asks);

    EScreen m_cameFrom = EScreen_Main;
    bool m_asks = false;  // whether he really wants to quit
};
