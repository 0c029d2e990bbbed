// The pause menu. Only the remote that opened it is heard; the second player's has a button by which he drops out.
//
// B answers the question with "No", and else does nothing here. Plus, which opened the menu, does that and closes it.
#pragma once

#include "game/UI/PadPresses.h"
#include "game/UI/WiiUIScreen.h"

class PauseMenu : public WiiUIScreen {
public:
    PauseMenu();

    void HandleEvents(RWS::CMsg& msg) override;
    void SetPopScreenID(EScreen cameFrom) override { m_cameFrom = cameFrom; }
    void PreActivate() override;
    void PostExit() override;
    const char* GetEnterAnim() override { return IsSecondPlayers() ? "Enter2Player" : "Enter1Player"; }
    const char* GetExitAnim() override { return IsSecondPlayers() ? "Exit2Player" : "Exit1Player"; }
    bool CanPop() override { return false; }
    void OnActivate(int padId) override;
    void Update(float seconds) override;
    void ProcessButtonMessage(const char* event) override;

private:
    static bool IsSecondPlayers();
    static void EnableOnlyPad(int padId);
    static void UpdateGlobalActivatingPad();  // hands the menus back to the first remote
    static void HandOverOptions();
    bool IsClosing() const { return mbQuittingFromLevel || mbWantsUnpauseOnExit; }
    void BeginClosing();

    void Resume();
    void DropOut();
    void ShowQuestion(bool show);
    void QuitTheGame();
    void ExitAnimCallbackArrived();

    RWS::CEventId m_playerDropsIn, m_playerDropsOut;
    int mActivatingPadId = 0;
    int mNumPlayers = 1;
    EScreen m_cameFrom = EScreen_FrontEndDisabled;
    bool mbQuittingFromLevel = false;
    bool mbPopUpVisible = false;
    bool mbWantsUnpauseOnExit = false;
    int m_waitBeforeStartingTick = -1;  // ticks from a drop-out until the menu closes
    UI::PadPresses m_presses;
};
