// How the screen manager goes from one screen to the next.
#include <string>
#include <utility>

#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/PauseManager/PauseManager.h"
#include "game/System/Audio/Manager.h"
#include "game/UI/Hud/cScreenFader.h"
#include "game/UI/MenuUtils.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/UIGlobalStrings.h"
#include "game/UI/UIScreenManager.h"
#include "game/UI/WiiUIScreen.h"
#include "game/misc/StringHash.h"

// Once a change is over, the pending screen equals the current one, so asking for the screen that
// is there does nothing; loading it anew takes BeginChange. For the map no change begins here
// unless its zone is already active and `force` is off.
void UIScreenManager::TriggerNewScreen(EScreen screen, bool force) {
    if (screen == mPendingScreen) return;
    if (screen == EScreen_Main) {
        const CZone* zone = CZoneManager::GetInstance()->GetActiveZone();
        if (force || !zone || !UTILS::StringsEqualCI(zone->GetName(), UIGlobalStrings::sMapZone)) return LoadMapZone();
    } else {
        mbTriggeredMapZoneLoad = false;
    }
    BeginChange(screen);
}

void UIScreenManager::LoadMapZone() {
    const CZoneManager::sLoadingScreenData picture{"Loading_Screen_First", "Loading_Screen_First"};
    CZoneManager& zones = *CZoneManager::GetInstance();
    zones.UseDefaultCharacters();
    zones.Activate(UIGlobalStrings::sMapZone, "", &CZoneManager::sDefaultTransitionIn,
                   &CZoneManager::sDefaultTransitionOut, &picture);
    mbTriggeredMapZoneLoad = true;
}

// Also to the screen that is there: it is then loaded anew.
void UIScreenManager::BeginChange(EScreen screen) {
    // Must come before the members below are overwritten: it reads mPendingScreen and
    // mbIsPreloading to find what the broken-off change had loaded.
    GiveUpPendingScreen();
    if (screen != EScreen_FrontEndDisabled) CancelAttractMovie();
    mPendingScreen = screen;
    mTransition = ETransition_Start;
    mTimeOnCurrentScreen = 0;
    SetNavigationEnabled(false);
    if (WiiUIScreen* next = GetUIScreenByID(screen)) {
        // The new window loads while the old screen still plays its exit. Exchange shows it only
        // if the flag has been cleared by then.
        mbIsPreloading = next->AsyncLoadStart();
        if (screen != EScreen_Main) next->SetPopScreenID(mCurrentScreen);
        Pause::gPauseManager.SetPaused(Pause::ePC_Default);
    } else if (mCurrentScreen != EScreen_Pause) {
        Pause::gPauseManager.SetUnPaused(Pause::ePC_Default);
    }

    WiiUIScreen* current = GetUIScreenByID(mCurrentScreen);
    const bool fromMap = mCurrentScreen == EScreen_Main, toMap = screen == EScreen_Main;
    // Fades only if exactly one of the two screens is the map. Leaving the map always qualifies;
    // going there doesn't when LoadMapZone has set its flag.
    if (current && fromMap != toMap && (fromMap || !mbTriggeredMapZoneLoad)) {
        const auto* windows = Plova::UIManager::GetInstance();
        HUD::gScreenFader.FadeOut(HUD::eFC_ArcadeMap,
                                  windows->GetMaxAnimTime(current->GetScreenName(), current->GetExitAnim()));
    }
}

// Takes back what was begun for a screen that will never come.
void UIScreenManager::GiveUpPendingScreen() {
    // Makes the tickets of running animations stale, so that their end can no longer move
    // mTransition.
    ++mChange;
    const bool preloading = std::exchange(mbIsPreloading, false);
    // Equal means that Exchange has already made the pending screen the current one. Its window,
    // even if still loading, is then left to CloseCurrentScreen.
    if (mPendingScreen == mCurrentScreen) return;
    if (preloading) mUIScreens[mPendingScreen]->UnloadXamlWindow();
    if (mPendingScreen == EScreen_ZonesTransition) HoldRemotes(false);
}

// Takes the change one step further per call. Leave and Exchange start an animation and put the
// state at a wait, which ExitAnimEndCallback or the check below ends.
void UIScreenManager::SetupScreen() {
    switch (mTransition) {
        case ETransition_Start:
            return Leave();
        case ETransition_ExitFinsihed:
            return Exchange();
        case ETransition_EnterFinished:
            return Arrive();
        case ETransition_ExitWait:
        case ETransition_EnterWait:  // a window that isn't enabled doesn't play
            // No end would be reported for it, and the change would hang. Adding one relies on
            // each wait standing directly before its finished state in ETransition.
            if (!Plova::UIManager::GetInstance()->IsWindowEnabled(mUIScreens[mCurrentScreen]->GetScreenName())) {
                mTransition = static_cast<ETransition>(mTransition + 1);
            }
            return;
        case ETransition_Finished:
            return;
    }
}

// Waits in the state before `next`, if there is anything to wait for.
void UIScreenManager::PlayThenGoTo(WiiUIScreen* screen, const char* storyboard, ETransition next) {
    Plova::AnimPlayback playback;
    playback.cb = ExitAnimEndCallback;
    // The pointer carries a number and is never followed: the change in the upper bits, the state
    // to go to in the low eight. Change 5 and state 2 give 5 * 256 + 2 = 1282.
    playback.pCbData = reinterpret_cast<void*>(uintptr_t{mChange} << 8 | next);
    const uint32_t change = mChange;
    // Set before the start, because the callback accepts a ticket only in this state. An animation
    // that ended within StartAnimation would otherwise be missed.
    mTransition = static_cast<ETransition>(next - 1);
    const bool plays = screen && screen->StartAnimation(storyboard, playback);
    // Without an animation the wait is skipped. If the start itself set off another change,
    // mTransition belongs to that one and must stay.
    if (!plays && change == mChange) mTransition = next;
}

// Serves enter animations as well as exit ones. It only moves the state, and the work follows in
// the next SetupScreen. A report from an earlier change, or a second one for the same wait, has no
// effect.
void UIScreenManager::ExitAnimEndCallback(const char*, bool, void* data) {
    const auto ticket = reinterpret_cast<uintptr_t>(data);
    const auto next = static_cast<ETransition>(ticket & 0xFF);
    if (s_instance && ticket >> 8 == s_instance->mChange && s_instance->mTransition == next - 1) {
        s_instance->mTransition = next;
    }
}

void UIScreenManager::Leave() {
    SetNavigationEnabled(false);
    WiiUIScreen* current = GetUIScreenByID(mCurrentScreen);
    PlayThenGoTo(current, current ? current->GetExitAnim() : nullptr, ETransition_ExitFinsihed);
}

void UIScreenManager::CloseCurrentScreen() {
    WiiUIScreen* current = GetUIScreenByID(mCurrentScreen);
    if (!current) return;
    current->PostExit();
    current->SetActive(false, 0);
    current->SetVisible(false);
    current->SetEnabled(false);
    // Remotes stay held when the transition screen is merely loaded anew.
    if (mCurrentScreen == EScreen_ZonesTransition && mPendingScreen != mCurrentScreen) HoldRemotes(false);
}

void UIScreenManager::Exchange() {
    CloseCurrentScreen();
    // Taken after the close, so a change that PostExit asks for is the one carried out here, while
    // one asked for later is noticed below.
    const uint32_t change = mChange;
    const EScreen from = mCurrentScreen, to = mPendingScreen;
    WiiUIScreen* next = GetUIScreenByID(to);
    SetBackgroundActive(next && next->GetWantsBackground(), mActivatingPadId);
    if (!next) {
        SetNavigationEnabled(true);
    } else if (!mbIsPreloading) {
        next->PreActivate();
        next->SetVisible(true);
        next->SetEnabled(true);
    } else if (from == to) {
        next->AsyncLoadStart();  // its first read has just gone with its window
    }

    SetScreenMusic(to);
    SetScreenMixer(from, to);
    if (from == EScreen_Main || to == EScreen_Main) HUD::gScreenFader.SetFadedIn(HUD::eFC_ArcadeMap);

    // Set before the return below, so that the next change leaves the screen just shown and not
    // the one already closed.
    mCurrentScreen = to;
    if (change != mChange) return;  // the new one has asked for yet another
    WiiUIScreen* shown = mbIsPreloading ? nullptr : next;
    PlayThenGoTo(shown, shown ? shown->GetEnterAnim() : nullptr, ETransition_EnterFinished);
}

void UIScreenManager::Arrive() {
    // Comes first, because SetActive may ask for another change, whose ETransition_Start must not
    // be overwritten.
    mTransition = ETransition_Finished;
    mNavigationDisableFrameCount = 2;
    SetNavigationEnabled(true);
    if (WiiUIScreen* screen = GetUIScreenByID(mCurrentScreen)) {
        screen->SetActive(true, mActivatingPadId);
        // Without a name it is the screen's own matter.
        if (*screen->GetInitialFocus()) {
            Plova::UIManager::GetInstance()->SetFocus(screen->GetScreenName(), screen->GetInitialFocus(),
                                                      static_cast<uint32_t>(mActivatingPadId));
        }
        // For traces, and for whoever plays by a script.
        RWS::SendMsg((std::string("SCREEN ") + screen->GetScreenName()).c_str());
        // What remains below waits for the arrival of the screen just asked for.
        if (IsChanging()) return;
    }
    if (mbLoadLevel) LoadLevel(-1, -1, 0);
    if (std::exchange(mbLoadMap, false)) TriggerNewScreen(EScreen_Main, true);
    // Also the black of a change next to the map that was broken off.
    if (HUD::gScreenFader.IsFlagSet(HUD::eFC_ArcadeMap)) HUD::gScreenFader.FadeIn(HUD::eFC_ArcadeMap, 1);
}

void UIScreenManager::InstantTransitionToFrontEndDisabled() {
    SetNavigationEnabled(false);
    GiveUpPendingScreen();
    // Must follow GiveUpPendingScreen, which needs the old value, and precede CloseCurrentScreen,
    // which compares it with the screen being closed.
    mPendingScreen = EScreen_FrontEndDisabled;
    CloseCurrentScreen();
    SetBackgroundActive(false, 0);
    mCurrentScreen = mPendingScreen = EScreen_FrontEndDisabled;
    mTransition = ETransition_Finished;
}

void UIScreenManager::SetScreenActive(bool active, int padId, EScreen screen) {
    if (std::exchange(mbActive, active) == active) return;
    if (active) {
        mCurrentScreen = EScreen_FrontEndDisabled;
        BeginChange(mPendingScreen);  // a change that was under way has lost its first screen
        // Returns at once if this is the pending screen just restarted; otherwise that one is
        // given up again.
        TriggerNewScreen(screen);
        // Early enough, as the pad is first read in Exchange, which SetupScreen runs later.
        mActivatingPadId = padId;
    } else {
        WiiUIScreen& map = *mUIScreens[EScreen_Main];
        Plova::UIManager::GetInstance()->SetFocus(map.GetScreenName(), nullptr);
        map.SetVisible(false);
        map.SetEnabled(false);
    }
    SetNavigationEnabled(false);
}

void UIScreenManager::SetBackgroundActive(bool active, int padId) {
    mUIScreens[EScreen_GenBackground]->SetActive(active, padId);
}

void UIScreenManager::SetNavigationEnabled(bool enabled) {
    Plova::UIManager::GetInstance()->SetNavigationEnabled(enabled);
}

// Null: the music goes on that plays.
static const char* GetScreenMusic(EScreen screen) {
    switch (screen) {
        case EScreen_Start:
            return "AFX_title_screen_loop.snd";
        case EScreen_ProfileEdit:
        case EScreen_ProfileSelect:
        case EScreen_CharSelect:
            return "AFX_menu_loop.snd";
        case EScreen_Main:
            return "AFX_map_screen_loop.snd";
        case EScreen_PrimalPad:
        case EScreen_JigsawPuzzle:
        case EScreen_TilePuzzle:
        case EScreen_Vanity:
        case EScreen_CrystalConsole:
        case EScreen_CrystalGallery:
        case EScreen_TilePuzzleSelect:
        case EScreen_JigsawPuzzleSelect:
        case EScreen_FMV_Viewer:
            return "AFX_crystal_console_loop.snd";
        default:
            return nullptr;
    }
}

// A place may have a mixer of its own, which holds again behind the pause.
void UIScreenManager::SetScreenMixer(EScreen from, EScreen to) {
    Audio::Manager& audio = *Audio::Manager::Instance();
    // From a level to the pause, on to the options, back to the pause and into the level: the
    // level's mixer is saved at the first step, untouched by the middle ones and restored at the
    // last. Leaving from a screen other than the pause restores nothing.
    if (from == EScreen_FrontEndDisabled && to != from && to != EScreen_Credits) {
        mLevelMixer = audio.GetCurrentMixer();
        UI::SetMixer("UI");
    } else if (from == EScreen_Pause && to == EScreen_FrontEndDisabled) {
        audio.SetMixerSettings(mLevelMixer, false, true);
    }
}

void UIScreenManager::SetScreenMusic(EScreen screen) {
    if (const char* music = GetScreenMusic(screen)) UI::QueueMenuMusic(music);
}
