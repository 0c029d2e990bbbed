#include "game/UI/Screens/Level/DiveziVarozeSummaryScreen.h"

#include <algorithm>
#include <cstdio>

#include "game/Objects/Zone/CZoneManager.h"
#include "game/ProgressTracking/LevelStats.h"
#include "game/System/Graphics/FadeFX/CFadeManager.h"
#include "game/UI/Hud/Entities/sSurvivalTime.h"
#include "game/UI/Hud/cScreenFader.h"
#include "game/UI/UIScreenManager.h"
#include "game/UI/XamlHud/CUIHud.h"

static constexpr DisplayItem TTSummaryDisplayItems[] = {kEnemiesLine, kCrystalsLine, kGoldenEggLine};

static constexpr SummaryStep kTrialSteps[] = {
    {SummaryStep::Shows, "Enter"},
    {SummaryStep::Counts, "Enter_02", nullptr, "lvm_count"},
    {SummaryStep::Counts, nullptr, "lvm_count_end", "crystal_count"},
    {SummaryStep::Counts, nullptr, "crystal_count_end"},
    {SummaryStep::Praises, "Enter_04", "collected_all_eggs"},
    {SummaryStep::Shows, "Enter_05"},
    {SummaryStep::ShowsTotal, "Enter_06"},
    {SummaryStep::Waits, "Enter_07"},
    {SummaryStep::Waits, "Lit", "confirm"},
};

static constexpr CountingSummary::Script kTrialScript{TTSummaryDisplayItems, kTrialSteps, 0.25f};

DiveziVarozeSummaryScreen::DiveziVarozeSummaryScreen()
    : CountingSummary("DiveziVarozeSummaryScreen", "UI_ArcadeSummary.xaml", "Trigger TT Summary", kTrialScript) {
    ReplaceLinkedMsg(m_survivalTime, UIComponents::SurvivalTimeMsgStr, "sSurvivalTime*");
}

void DiveziVarozeSummaryScreen::HandleEvents(RWS::CMsg& msg) {
    CountingSummary::HandleEvents(msg);
    if (msg == m_survivalTime && msg.pData) OnSurvivalTime(*static_cast<UIComponents::sSurvivalTime*>(msg.pData));
}

void DiveziVarozeSummaryScreen::OnSurvivalTime(UIComponents::sSurvivalTime& clock) {
    using namespace UIComponents;
    switch (clock.mode) {
        case eSurvivalTime_AddInitialToCurrent:
            mSurvTime += clock.time;
            return;
        case eSurvivalTime_ResetToZero:
            mSurvTime = 0;
            return;
        case eSurvivalTime_RetrieveTotalTime:
            clock.time = mSurvTime;
            return;
        case eSurvivalTime_UpdateKeepCurrent:
            return EndTrial(mSurvTime);
        case eSurvivalTime_UpdateSubtractRemaining:
            return EndTrial(mSurvTime - clock.time);
        case eSurvivalTime_UpdateAddRemaining:
            return EndTrial(clock.time);
    }
}

void DiveziVarozeSummaryScreen::EndTrial(float seconds) {
    if (!Begin("AFX_results_loop.snd")) return;
    mSurvTime = seconds;
    CZoneManager::GetInstance()->UseDefaultCharacters();
    ShowAfterFade();
}

void DiveziVarozeSummaryScreen::Show() { UIScreenManager::GetInstance()->EnableTTSummaryScreen(true, 0); }

void DiveziVarozeSummaryScreen::Open() {
    CountingSummary::Open();
    ShowScore(GetScore());
    mStats.TotalTime = std::max(static_cast<int>(mSurvTime), 0);
    char time[24];
    std::snprintf(time, sizeof time, "%02d:%02d", mStats.TotalTime / 60, mStats.TotalTime % 60);
    SetText("ui_summary_totaltime_dyn", time);
    RecordTrial();
}

void DiveziVarozeSummaryScreen::Update(float seconds) {
    if (mbAnimating || UIScreenManager::GetInstance()->GetPauseMenuActive()) return;
    UpdateButtons();
    UpdateState(seconds);
}

void DiveziVarozeSummaryScreen::RecordTrial() const {
    ProgressTracking::LevelStats stats = MakeLevelStats(GetFinalScore());
    stats.SetSurvivalTime(mStats.TotalTime);
    Record(stats);
}

void DiveziVarozeSummaryScreen::ExitAnimCallbackArrived() {
    Close(HUD::eFC_TTSummaryScreen, GetActiveZoneName());
    CFadeManager::GetInstance()->StartFadeOut(CFadeManager::eFadeMode_Normal, 1, false, true, true);
    RecordTrial();
    UIScreenManager::GetInstance()->TriggerNewScreen(EScreen_Main);
    HUD::gScreenFader.FadeIn(HUD::eFC_TTSummaryScreen, 1);
    if (auto* display = UIComponents::CUIHud::GetInstance()) display->ReleaseDiveziVarozeAssets();
}
