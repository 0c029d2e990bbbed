// How the screen manager leads from the menus into a level, and what it shows between a level's parts.
#include <string>

#include "game/Controllers/CWiiControlManager.h"
#include "game/LoadSave/CLoadSaveManager.h"
#include "game/Objects/Characters/Players.h"
#include "game/Objects/CrystalConsole/CrystalConsole.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/ProgressTracking/CGameStatTracker.h"
#include "game/ProgressTracking/CSessionData.h"
#include "game/ProgressTracking/LevelStats.h"
#include "game/System/Audio/Manager.h"
#include "game/System/BootMenu/CBootMenuManager.h"
#include "game/System/HomeMenu/HomeMenu.h"
#include "game/UI/Hud/cScreenFader.h"
#include "game/UI/Levels.h"
#include "game/UI/MenuUtils.h"
#include "game/UI/Screens/Level/DiveziVarozeSummaryScreen.h"
#include "game/UI/Screens/Level/EndSummaryScreen.h"
#include "game/UI/Screens/Level/SummaryScreen.h"
#include "game/UI/Screens/Map/CDiveziVaroze.h"
#include "game/UI/Screens/Start/ProfileScreen.h"
#include "game/UI/UIScreenManager.h"
#include "game/UI/XamlHud/CUIHud.h"

// Levels and zones count from 1 in names.
static std::string WithNumber(const char* name, int index) { return name + std::to_string(index + 1); }

// `then` is what the end of the change is to do.
void UIScreenManager::LeaveMenus(bool& then) {
    TriggerNewScreen(EScreen_FrontEndDisabled);
    if (!IsChanging()) BeginChange(EScreen_FrontEndDisabled);
    then = true;
    HUD::gScreenFader.FadeOut(HUD::eFC_ArcadeMap, 0.6f);
}

void UIScreenManager::StartNewGame() {
    if (LoadSave::CLoadSaveManager::Exists()) LoadSave::CLoadSaveManager::GetInstance()->LeaveProfile();
    RWS::SendMsg(LoadSave::MsgLoadGameData);
    SetupPostProfile(true);
    mContinueDomain = mContinueLevel = mContinueZone = 0;
    LeaveMenus(mbLoadLevel);
}

void UIScreenManager::LoadLevel(int domain, int level, int zone) {
    if (domain != -1) return LoadLevel(WithNumber(GetDomainName(static_cast<eDomain>(domain)), level).c_str(), zone);
    mContinueDomain == -1 ? LoadLevel(eDomain_Forest, 0, 0) : LoadLevel(mContinueDomain, mContinueLevel, mContinueZone);
}

void UIScreenManager::LoadLevel(const char* levelName, int zone) {
    const std::string zoneName = WithNumber(levelName, zone);
    const std::string screen = UI::GetLoadingScreenName(levelName, GetDomainNumber(levelName));
    const CZoneManager::sLoadingScreenData picture{screen.c_str(), screen.c_str()};
    Audio::Manager::Instance()->StopMusic(0);
    Characters::SetBlockPlayer2Join(false);
    mbLoadLevel = false;
    if (auto* display = UIComponents::CUIHud::GetInstance()) display->SetHudVisibilityLock(false);
    const auto* registry = BootMenu::CBootMenuManager::GetInstance();
    const BootMenu::CBootEntity* entry = registry ? registry->GetRootEntity()->FindByName(zoneName.c_str()) : nullptr;
    CZoneManager& zones = *CZoneManager::GetInstance();
    zones.UseDefaultCharacters();
    zones.Activate(zoneName.c_str(), entry ? entry->GetFilter() : nullptr, &CZoneManager::sDefaultTransitionIn,
                   &CZoneManager::sDefaultTransitionOut, &picture);
}

// No domain has a fifth level: who has won the first four goes on at the map.
void UIScreenManager::SetupPostProfile(bool newGame) {
    constexpr int kLevelsPerDomain = 5;
    mContinueDomain = mContinueLevel = mContinueZone = -1;
    if (CrystalConsole* console = CrystalConsole::Instance()) console->ResetAllPuzzles();
    GetMainMapScreen()->OnNewGame();
    const auto& tracker = *ProgressTracking::CGameStatTracker::GetInstance();
    for (int domain = 0; domain < eDomain_Num; ++domain) {
        for (int level = 0; level < kLevelsPerDomain; ++level) {
            const std::string name = WithNumber(GetDomainName(static_cast<eDomain>(domain)), level);
            const ProgressTracking::LevelStats* stats = tracker.GetLevelStats(name.c_str());
            if (stats && stats->GetLevelFinished()) continue;
            mContinueDomain = domain;
            mContinueLevel = level;
            mContinueZone = stats ? stats->GetBestZone() : 0;
            if (!newGame) SetLastStoryLevelPlayed(GetStoryLevelFromName(name.c_str()));
            return;
        }
    }
}

void UIScreenManager::CreateCurrentProfileFinished(LoadSave::Status status) {
    UIScreenManager* self = s_instance;
    if (!self) return;
    self->LockScreen(EScreen_ProfileEdit, 0);
    if (status != LoadSave::sOk) {
        return self->ShowMemoryPopup(status == LoadSave::sErrNoSpaceNode ? "UIMemoryMessage_NAND03"
                                                                         : "UIMemoryMessage_NAND02");
    }
    if (auto* session = Session::CSessionData::GetInstance()) session->Clear();
    self->SetupPostProfile(true);
    self->LeaveMenus(self->mbLoadLevel);
}

void UIScreenManager::LoadCurrentProfileFinished(LoadSave::Status status) {
    UIScreenManager* self = s_instance;
    if (!self) return;
    // A damaged profile must not begin as an empty game: the profiles are listed anew.
    if (status != LoadSave::sOk) return self->BeginChange(EScreen_ProfileSelect);
    self->SetupPostProfile(false);
    if (CrystalConsole* console = CrystalConsole::Instance()) console->GetProfileData();
    self->LeaveMenus(self->mContinueDomain + self->mContinueLevel <= 0 ? self->mbLoadLevel : self->mbLoadMap);
}

void UIScreenManager::ShowMemoryPopup(const char* textId) {
    TriggerNewScreen(EScreen_ProfileSelect);
    static_cast<ProfileScreen*>(mUIScreens[EScreen_ProfileSelect])->ShowMemoryPopup(textId);
}

// Never during a change of screens: a door that waits for its curtain would take it away again.
void UIScreenManager::EnablePauseMenu(bool check, int padId) {
    const auto* display = UIComponents::CUIHud::GetInstance();
    const bool dark = HUD::gScreenFader.IsFading() || HUD::gScreenFader.IsFadedOut();
    if (check && (GetUIActive() || IsChanging() || dark || (display && display->TextOverlayActive()))) return;
    TriggerNewScreen(EScreen_Pause);
    mActivatingPadId = padId;
}

void UIScreenManager::PrepareSummary(bool show, int padId) {
    if (!show) return;
    HUD::gScreenFader.FadeIn(HUD::eFC_FadeTrigger, 1);
    SetBackgroundActive(true, padId);
}

void UIScreenManager::EnableSummaryScreen(bool show, int padId) {
    PrepareSummary(show, padId);
    mSummaryScreen->SetActive(show, padId);
}

void UIScreenManager::EnableTTSummaryScreen(bool show, int padId) {
    PrepareSummary(show, padId);
    mTTSummaryScreen->SetActive(show, padId);
}

void UIScreenManager::EnableEndSummaryScreen(bool show, int padId) {
    PrepareSummary(show, padId);
    mEndSummaryScreen->SetActive(show, padId);
}

static void PauseRumbleBetweenZones(bool pause) {
    auto* remotes = InputDevices::CWiiControlManager::GetInst();
    constexpr auto kWhy = InputDevices::CWiiControlManager::rpTitleScreen;
    if (remotes) pause ? remotes->SetRumblePauseFlags(kWhy) : remotes->ClrRumblePauseFlags(kWhy);
}

// Behind the curtain between zones there is neither rumble nor a HOME menu.
void UIScreenManager::HoldRemotes(bool hold) {
    PauseRumbleBetweenZones(hold);
    hold ? DisableHomeMenu(eHBB_UIScreen) : EnableHomeMenu(eHBB_UIScreen);
}

void UIScreenManager::StartScreenBetweenZones() {
    TriggerNewScreen(EScreen_ZonesTransition);
    HoldRemotes(true);
}

void UIScreenManager::EndScreenBetweenZones() {
    PauseRumbleBetweenZones(false);
    TriggerNewScreen(EScreen_FrontEndDisabled);
}
