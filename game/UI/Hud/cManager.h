// Shows the first screens after the start: two pictures in turn, each of them twice, which A skips.
//
// It has no links of its own: the HUD's manager hands it each picture's message.
#pragma once

#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/UI/Hud/Loading/sLoadingScreen.h"

namespace WZQFrontEnd {

class cManager : public RWS::CEventHandler {
public:
    enum eEndOfFadeAction {
        eAction_Boot,
        eAction_GoToScreen,
        eAction_Unpause,
        eAction_LaunchZone,
        eAction_RestartLevel,
        eAction_BackToCastle,
        eAction_LoadGame,
        eAction_None,
    };

    static void Create();
    static void Destroy();
    static bool Exists() { return s_inst != nullptr; }
    static cManager* GetInst();

    void Boot();  // black at once; it ends with the picture fading in, and lifts the boot sequence's ban on HOME
    bool IsBooting() const { return m_curBootStep != kIdle; }
    bool IsActive() const { return false; }  // it has no menu that would take the remotes
    void StartTransition(eEndOfFadeAction action);

    void HandleEvents(RWS::CMsg& msg) override;

private:
    enum eBootStep { kLoad, kFirstScreen, kSecondScreen, kThirdScreen, kLastScreen, kSkipped, kEnd, kIdle };

    cManager();
    void DoTransitions();
    eBootStep Step();
    eBootStep ShowNext(HUD::eScreenImg strap, eBootStep next);

    static inline cManager* s_inst = nullptr;
    eEndOfFadeAction m_nextAction = eAction_None;
    eBootStep m_curBootStep = kIdle;
};

}  // namespace WZQFrontEnd
