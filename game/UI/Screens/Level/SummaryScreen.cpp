#include "game/UI/Screens/Level/SummaryScreen.h"

#include "game/Objects/Zone/CZoneManager.h"
#include "game/ProgressTracking/LevelStats.h"
#include "game/UI/Hud/cScreenFader.h"
#include "game/UI/Screens/Map/CDiveziVaroze.h"
#include "game/UI/UIScreenManager.h"

static constexpr DisplayItem aTextDisplayItems[] = {
    kEnemiesLine,
    kCrystalsLine,
    {[](const SummaryStats& stats) { return stats.Eggs; }, "eggs_totalpickups", 8},
    {[](const SummaryStats& stats) { return stats.Jigsaws; }, "jigsaws_totalpickups", 8},
    kGoldenEggLine,
};

static constexpr SummaryStep kStorySteps[] = {
    {SummaryStep::Shows, "Enter"},
    {SummaryStep::Counts, "Enter_01", nullptr, "lvm_count"},
    {SummaryStep::Counts, nullptr, "lvm_count_end", "crystal_count"},
    {SummaryStep::Counts, nullptr, "crystal_count_end", "egg_count"},
    {SummaryStep::Praises, "Enter_03", "collected_all_eggs", nullptr, "egg_count_end"},
    {SummaryStep::Counts, nullptr, nullptr, "jigsaw_count"},
    {SummaryStep::Praises, "Enter_04", "collected_all_jigsaw", nullptr, "jigsaw_count_end"},
    {SummaryStep::Counts},
    {SummaryStep::Praises, "Enter_05", "collected_goldenl_egg"},
    {SummaryStep::ShowsTotal, "Enter_06_Score"},
    {SummaryStep::Waits, "Enter_07_Continue"},
    {SummaryStep::Waits, "Lit", "confirm"},
};

static constexpr CountingSummary::Script kStoryScript{aTextDisplayItems, kStorySteps, 0};

SummaryScreen::SummaryScreen() : CountingSummary("summaryscreen", "UI_Summary.xaml", "Trigger Summary", kStoryScript) {
    ReplaceLinkedMsg(m_show, "ShowSummaryScreen", "");
}

void SummaryScreen::HandleEvents(RWS::CMsg& msg) {
    CountingSummary::HandleEvents(msg);
    if (msg == m_show && Begin("AFX_results_loop.snd")) Show();
}

void SummaryScreen::Show() { UIScreenManager::GetInstance()->EnableSummaryScreen(true, 0); }

void SummaryScreen::Open() {
    CountingSummary::Open();
    RecordLevel();
}

void SummaryScreen::Update(float seconds) {
    UpdateButtons();
    UpdateState(seconds);
}

// What was collected before doesn't count again.
void SummaryScreen::RecordLevel() const {
    const Session::SharedData& finds = *Session::CSessionData::GetInstance()->GetSharedData();
    ProgressTracking::LevelStats stats = MakeLevelStats(GetFinalScore());
    stats.SetNumCollectedEggs(static_cast<int>(finds.bestEggs));
    stats.SetNumCollectedGoldenEggs(static_cast<int>(finds.bestGoldenEggs));
    stats.SetNumCollectedJigsawPieces(static_cast<int>(finds.bestJigsaw));
    Record(stats);
}

void SummaryScreen::ExitAnimCallbackArrived() {
    UIScreenManager& screens = *UIScreenManager::GetInstance();
    SettleScores(GetFinalScore());
    Close(HUD::eFC_SummaryScreen, GetActiveLevelName());
    screens.GetMainMapScreen()->EnableTransitionAnim();
    RecordLevel();
    CZoneManager::GetInstance()->Dump(true, true);
    screens.TriggerNewScreen(EScreen_Main);
    HUD::gScreenFader.FadeIn(HUD::eFC_SummaryScreen, 1);
}
