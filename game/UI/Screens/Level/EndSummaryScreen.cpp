#include "game/UI/Screens/Level/EndSummaryScreen.h"

#include <algorithm>
#include <cstdio>
#include <utility>

#include "game/Objects/Zone/CZoneManager.h"
#include "game/ProgressTracking/CGameStatTracker.h"
#include "game/UI/Hud/cScreenFader.h"
#include "game/UI/MenuUtils.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/Screens/Level/LevelEnd.h"
#include "game/UI/Screens/Map/CDiveziVaroze.h"
#include "game/UI/UICore/Utils.h"
#include "game/UI/UIScreenManager.h"

static int GetScoreOfAllLevels() {
    const auto& tracker = *ProgressTracking::CGameStatTracker::GetInstance();
    int total = 0;
    const auto add = [&](const char* level) {
        if (const auto* stats = tracker.GetLevelStats(level)) total += stats->GetTopScore();
    };
    for (int level = 0; level < eStory_Num; ++level) add(GetLevelName(static_cast<eStoryLevels>(level)));
    for (int trial = 0; trial < eTT_Num; ++trial) add(GetLevelName(static_cast<eDiveziVarozeLevels>(trial)));
    return total;
}

EndSummaryScreen::EndSummaryScreen() : SummaryBase("EndSummaryScreen", "UI_FinalSummary0.xaml", "Trigger End Summary") {
    ReplaceLinkedMsg(m_show, "ShowEndSummaryScreen", "");
}

void EndSummaryScreen::HandleEvents(RWS::CMsg& msg) {
    SummaryBase::HandleEvents(msg);
    if (!(msg == m_show) || !Begin("AFX_victory_dance02.snd")) return;
    ShowAfterFade();
}

void EndSummaryScreen::Show() { UIScreenManager::GetInstance()->EnableEndSummaryScreen(true, 0); }

void EndSummaryScreen::LoadUIAssets() {
    m_endAssets = RWS::FileSystem::StreamFile("UI_EndSummary");
    SummaryBase::LoadUIAssets();
}

void EndSummaryScreen::UnloadUIAssets() {
    SummaryBase::UnloadUIAssets();
    UI::DumpAssets(m_endAssets);
    UI::DumpAssets(m_ratingAssets);
}

// The last level is recorded first: what was found in it counts.
void EndSummaryScreen::Open() {
    Record(MakeLevelStats(GetScore()));
    const UIScreenManager& screens = *UIScreenManager::GetInstance();
    const int tiles = screens.GetNumTilePuzzlesUnlocked(), allTiles = screens.GetNumTilePuzzles();
    const int jigsaws = screens.GetNumJigsawsUnlocked(), allJigsaws = screens.GetNumJigsaws();
    SetText("TarvoniCollected", std::to_string(tiles) + "/" + std::to_string(allTiles));
    SetText("JigsawsCollected", std::to_string(jigsaws) + "/" + std::to_string(allJigsaws));
    const int all = std::max(allTiles + allJigsaws, 1);
    ShowRating(static_cast<float>(100 * (tiles + jigsaws)) / static_cast<float>(all));
    SetText("ui_summary_score_dyn1", WithCommas(GetScoreOfAllLevels()));
    m_onSecondPage = false;
}

void EndSummaryScreen::ShowRating(float percentage) {
    char text[16];
    std::snprintf(text, sizeof text, "%.01f%%", static_cast<double>(percentage));
    SetText("FinalPercentage", text);
    const int rating = 1 + (percentage >= 25) + (percentage >= 75) + (percentage >= 100);
    std::snprintf(text, sizeof text, "%s%02d", UI::GetLanguageCode(), rating);
    m_ratingAssets = RWS::FileSystem::StreamFile(text);
    Plova::UIManager::GetInstance()->SetTexture(m_window, "Rating", UI::Utils::FindTextureByName("UI_FinalCongrats"));
}

void EndSummaryScreen::Update(float) {
    if (!AcceptPressed() || mbAnimating) return;
    UI::PlayMenuSound("AFX_UI_summary/AFX_UI_summary_confirm");
    if (!std::exchange(m_onSecondPage, true)) return Play("Enter01");
    constexpr float kBlackAhead = 0.1f;  // seconds
    const float exitSeconds = Plova::UIManager::GetInstance()->GetMaxAnimTime(m_window, "Exit");
    HUD::gScreenFader.FadeOut(HUD::eFC_CreditsScreen, exitSeconds - kBlackAhead);
    PlayExit();
}

void EndSummaryScreen::ExitAnimCallbackArrived() {
    SettleScores(GetScore());
    Close(HUD::eFC_CreditsScreen, GetActiveZoneName());
    UIScreenManager& screens = *UIScreenManager::GetInstance();
    screens.GetMainMapScreen()->EnableTransitionAnim();  // behind the credits a new place waits
    LevelEnd::Save();
    CZoneManager::GetInstance()->Dump(true, true);
    screens.TriggerNewScreen(EScreen_Credits);
}
