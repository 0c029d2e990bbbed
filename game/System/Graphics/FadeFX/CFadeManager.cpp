#include "game/System/Graphics/FadeFX/CFadeManager.h"

#include <utility>

#include "game/Objects/Zone/ZoneMsg.h"
#include "game/PauseManager/PauseManager.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"

CFadeManager* CFadeManager::GetInstance() {
    static CFadeManager manager;
    return &manager;
}

void CFadeManager::StartFadeOut(eFadeMode mode, float, bool zoneTransition, bool pauseGame, bool) {
    SetFadedOut();
    if (zoneTransition && mode != eFadeMode_Normal) {
        m_InZoneTransition = true;
        RWS::SendMsg(ZoneMsg::ZoneTransitionBegin);
    }
    if (pauseGame) Pause::gPauseManager.SetPaused(Pause::ePC_Default);
}

void CFadeManager::StartFadeIn(eFadeMode, float, bool unpauseGame, bool) {
    SetFadedIn();
    if (unpauseGame) Pause::gPauseManager.SetUnPaused(Pause::ePC_Default);
}

void CFadeManager::SetFadedIn() {
    if (std::exchange(m_InZoneTransition, false)) RWS::SendMsg(ZoneMsg::ZoneTransitionEnd);
    mFadeVal = 1;
}
