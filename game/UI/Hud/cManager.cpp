#include "game/UI/Hud/cManager.h"

#include <utility>

#include "game/Objects/Zone/CZoneManager.h"
#include "game/System/Core/Debug.h"
#include "game/System/HomeMenu/HomeMenu.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/Hud/Manager.h"
#include "game/UI/Hud/UI_Manager.h"
#include "game/UI/Hud/cScreenFader.h"

namespace WZQFrontEnd {

using HUD::eFC_LoadingScreen, HUD::gScreenFader, HUD::loadingScreen;

static constexpr float kFadeSeconds = 0.5f;
static constexpr unsigned kStrapMilliseconds = 5000, kSkipDelayMilliseconds = 1500;

void cManager::Create() {
    RWS_ASSERT(!s_inst, "!s_inst");
    if (!s_inst) s_inst = new cManager;
}

void cManager::Destroy() {
    RWS_ASSERT(s_inst, "s_inst");
    delete std::exchange(s_inst, nullptr);
}

cManager* cManager::GetInst() {
    RWS_ASSERT(s_inst, "s_inst != 0");
    return s_inst;
}

cManager::cManager() { HUD::Manager::CacheTextures(); }

void cManager::Boot() {
    m_curBootStep = kLoad;
    StartTransition(eAction_Boot);
    HUD::UI_Manager::PadStatus::EnableDetection(false);
}

void cManager::StartTransition(eEndOfFadeAction action) {
    m_nextAction = action;
    if (action == eAction_Boot) {
        gScreenFader.SetFadedOut(eFC_LoadingScreen);
    } else {
        gScreenFader.FadeOut(eFC_LoadingScreen, kFadeSeconds);
    }
}

void cManager::HandleEvents(RWS::CMsg& msg) {
    if (msg == RWS::iMsgRenderPrepared) DoTransitions();
}

void cManager::DoTransitions() {
    if (m_nextAction != eAction_Boot || gScreenFader.IsFading() || !loadingScreen.SequenceFinished()) return;
    if (!CZoneManager::GetInstance()->IsBusy()) m_curBootStep = Step();
}

// Returns the next one.
cManager::eBootStep cManager::Step() {
    switch (m_curBootStep) {
        case kLoad:
            loadingScreen.LoadStrapScreens();
            return kFirstScreen;
        case kFirstScreen:
            if (loadingScreen.IsStrapScreenLoading(0)) return kFirstScreen;
            if (!loadingScreen.GetStrapScreenLoaded(0)) return kEnd;
            loadingScreen.SetCanSkip(kSkipDelayMilliseconds);
            loadingScreen.ShowScreen(HUD::eScreenImg_WZQStrap_A, kStrapMilliseconds, true, false);
            return kSecondScreen;
        case kSecondScreen:
            return ShowNext(HUD::eScreenImg_WZQStrap_B, kThirdScreen);
        case kThirdScreen:
            return ShowNext(HUD::eScreenImg_WZQStrap_A, kLastScreen);
        case kLastScreen:
            return ShowNext(HUD::eScreenImg_WZQStrap_B, kEnd);
        case kSkipped:
            gScreenFader.SetFadedIn(eFC_LoadingScreen);
            gScreenFader.FadeOut(eFC_LoadingScreen, kFadeSeconds);
            loadingScreen.SetCanSkip(false);
            return kEnd;
        case kEnd:  // the fader stands still: black, unless a zone that came meanwhile has cleared it
            loadingScreen.UnloadStrapScreens();
            EnableHomeMenu(eHBB_BootSequence);
            gScreenFader.FadeIn(eFC_LoadingScreen, kFadeSeconds);
            loadingScreen.SetCanSkip(false);
            break;
        case kIdle:
            break;
    }
    return kIdle;
}

cManager::eBootStep cManager::ShowNext(HUD::eScreenImg strap, eBootStep next) {
    if (loadingScreen.WasSkipped()) return kSkipped;
    loadingScreen.SetCanSkip(true);
    loadingScreen.ShowScreen(strap, kStrapMilliseconds, false, next == kEnd);
    return next;
}

}  // namespace WZQFrontEnd
