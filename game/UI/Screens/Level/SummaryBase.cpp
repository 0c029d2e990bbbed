#include "game/UI/Screens/Level/SummaryBase.h"

#include <utility>

#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/PauseManager/PauseManager.h"
#include "game/ProgressTracking/LevelStats.h"
#include "game/System/Core/Build.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/Hud/UI_Manager.h"
#include "game/UI/Hud/cScreenFader.h"
#include "game/UI/MenuUtils.h"
#include "game/UI/PlayThen.h"
#include "game/UI/Screens/GenBackground.h"
#include "game/UI/Screens/Level/LevelEnd.h"
#include "game/UI/UICore/Utils.h"
#include "game/UI/UIScreenManager.h"
#include "game/UI/XamlHud/HudWindow.h"

SummaryBase::SummaryBase(const char* window, const char* xaml, const char* debugSwitch)
    : m_window(window), m_xaml(xaml) {
    LinkMsg(RWS::iMsgRunningTick);
    LinkMsg(RWS::iMsgPausedTick);
    using RWS::DebugMenu::Add;
    if constexpr (kDeveloper) Add(debugSwitch, mbDebugTrigger, Add("Summary", Add("UI")));
}

SummaryBase::~SummaryBase() {
    RWS::DebugMenu::RemoveBoundTo(this, sizeof *this);
    Plova::UIManager::GetInstance()->RemoveWindow(m_window);
}

void SummaryBase::HandleEvents(RWS::CMsg& msg) {
    if (!(msg == RWS::iMsgRunningTick || msg == RWS::iMsgPausedTick) || !msg.pData) return;
    if (std::exchange(mbDebugTrigger, false)) InitDebugEvent();
    if (mbAwaitingFadeOut && HUD::gScreenFader.IsFadedOut()) {
        mbAwaitingFadeOut = false;
        HUD::gScreenFader.SetFadedIn(HUD::eFC_SummaryScreen);
        Show();
    } else if (mbActive && !mbExiting && !HUD::UI_Manager::IsFrozen()) {
        Update(static_cast<const RWS::MainLoop::sUpdateData*>(msg.pData)->FrameTick);
    }
}

bool SummaryBase::Begin(const char* music) {
    if (std::exchange(mbReceivedShowMessage, true)) return false;
    // A pause that was asked for in this very tick would let the level go on behind the summary.
    UIScreenManager& screens = *UIScreenManager::GetInstance();
    if (screens.GetPendingScreen() == EScreen_Pause) screens.InstantTransitionToFrontEndDisabled();
    LevelEnd::HideDisplay();
    UI::QueueMenuMusic(music);
    UI::SetMixer("UI");
    Pause::gPauseManager.SetPaused(Pause::ePC_Default);
    SummaryStats stats;
    RWS::SendMsg("GatherSummaryScreenStats", &stats);
    SetStats(stats);
    return true;
}

void SummaryBase::ShowAfterFade() {
    HUD::gScreenFader.FadeOut(HUD::eFC_SummaryScreen, 1);
    mbAwaitingFadeOut = true;
}

void SummaryBase::SetActive(bool active, int padId) {
    if (std::exchange(mbActive, active) == active) return;
    UnloadUIAssets();
    if (!active) return;
    LoadUIAssets();
    Pause::gPauseManager.SetPaused(Pause::ePC_Default);
    Plova::UIManager& windows = *Plova::UIManager::GetInstance();
    windows.SetNavigationEnabled(true);
    const bool shown = windows.SetNavigationPadMask(m_window, 1u << padId);
    mbExiting = false;
    m_presses = {};
    Open();
    shown ? Play("Enter") : ExitAnimCallbackArrived();
}

void SummaryBase::LoadUIAssets() {
    mpPlovaAssets = RWS::FileSystem::StreamFile("UI_Summary");
    Plova::UIManager::GetInstance()->LoadWindow(m_xaml, m_window);
}

void SummaryBase::UnloadUIAssets() {
    Plova::UIManager::GetInstance()->RemoveWindow(m_window);
    UI::DumpAssets(mpPlovaAssets);
}

void SummaryBase::Play(const char* storyboard) {
    mbAnimating = true;
    UI::PlayThen<&SummaryBase::AnimFinished>(this, m_window, storyboard);
}

void SummaryBase::PlayExit() {
    mbExiting = true;
    UI::PlayThen<&SummaryBase::ExitAnimCallbackArrived>(this, m_window, "Exit");
}

void SummaryBase::Close(uint32_t faderBit, const char* closedName) {
    mbReceivedShowMessage = false;
    HUD::gScreenFader.SetFadedOut(faderBit);
    GenBackground::Instance()->SetActive(false, 0);
    SetActive(false, 0);
    RWS::SendMsg(m_closed, const_cast<char*>(closedName));
}

void SummaryBase::SettleScores(int sum) {
    Session::CSessionData& session = *Session::CSessionData::GetInstance();
    session.GetPlayerData(0u)->score = static_cast<unsigned>(sum);
    session.GetPlayerData(1u)->score = 0;
}

ProgressTracking::LevelStats SummaryBase::MakeLevelStats(int topScore) const {
    const Session::CSessionData& session = *Session::CSessionData::GetInstance();
    ProgressTracking::LevelStats stats(GetActiveLevelName());
    stats.SetTopScore(topScore);
    stats.SetNumCollectedEggs(mStats.Eggs);
    stats.SetNumCollectedGoldenEggs(mStats.GoldenEggs);
    stats.SetNumCollectedJigsawPieces(mStats.Jigsaws);
    stats.SetNumKills(static_cast<int>(session.GetCombinedKills()));
    stats.SetNumCrystals(static_cast<int>(session.GetCombinedCrystals()));
    stats.SetScore(static_cast<int>(session.GetCombinedScore()));
    stats.SetLevelFinished(true);
    return stats;
}

void SummaryBase::Record(ProgressTracking::LevelStats stats) {
    RWS::SendMsg("UpdateLevelStats", &stats);
    UIScreenManager::GetInstance()->SetLevelWasCompleted(true);
    LevelEnd::Save();
}

const char* SummaryBase::GetActiveLevelName() {
    const char* name = CZoneManager::GetInstance()->GetActiveLevelName();
    return name ? name : "";
}

const char* SummaryBase::GetActiveZoneName() {
    const CZone* zone = CZoneManager::GetInstance()->GetActiveZone();
    return zone ? zone->GetName() : "";
}

void SummaryBase::SetText(const char* element, const std::string& text) const {
    UIComponents::HudWindow(m_window).SetText(element, text.c_str());
}

std::string SummaryBase::WithCommas(int number) {
    char text[16];
    UI::Utils::AddCommas(std::to_string(number).c_str(), text, sizeof text);
    return text;
}
