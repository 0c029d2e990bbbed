// A trial from the choice of heroes to its bill, with the banners that only the map brings.
#include "game/UI/Screens/Map/CDiveziVaroze.h"
#include "tests/game/front/TourGame.h"

namespace {

class Trial : public TourGame {
protected:
    static constexpr int kSeaHero = 2, kNobody = 6;

    void Begin(int player1, int player2) {
        Frames(10);
        UIScreenManager::GetInstance()->GetMainMapScreen()->goToTheCurrentTTLevel(player1, player2);
    }
    bool Go(Stop stop) { return Walk({&stop, 1}); }
    static bool HasBanner() { return Windows().IsWindowVisible("TTOverlay"); }
    static std::string Clock() {
        const std::u16string text = Windows().FindElement("timer", "UI_HUD_Timer")->GetAsTextBlock()->GetText();
        return Windows().IsWindowVisible("timer") ? std::string(text.begin(), text.end()) : "";
    }
};

}  // namespace

TEST_F(Trial, BannersLeadFromActToActAndTheBillShowsWhatIsLeftOfTheApplause) {
    Begin(kSeaHero, kNobody);
    const auto awaitBanner = [](bool shown) {
        for (int frame = 0; frame < 20 * kSecond && HasBanner() != shown; ++frame) Frames();
        ASSERT_EQ(HasBanner(), shown);
        Frames(kSecond / 2);
    };
    awaitBanner(true);
    Photograph("intro");
    EXPECT_EQ(Clock(), "");
    for (const char* won : {"act1.won", "act2.won", "act3.won"}) {
        awaitBanner(false);
        Photograph(won);
        RWS::SendMsg(won);
        if (won == std::string("act3.won")) break;
        awaitBanner(true);
        Photograph("complete");
        awaitBanner(false);
        awaitBanner(true);
        Photograph("next");
    }
    EXPECT_EQ(Clock(), "1:25");
    Session::CSessionData::GetInstance()->GetPlayerData(0u)->score = 5000;
    Session::CSessionData::GetInstance()->GetPlayerData(1u)->score = 700;
    ASSERT_TRUE(Go({Stop::Wait, "", "DiveziVarozeSummaryScreen"}));
    EXPECT_EQ(TextOf("ui_summary_totaltime_dyn"), "01:25");
    EXPECT_EQ(TextOf("ui_summary_score_dyn"), "5,700");
    EXPECT_TRUE(Go({Stop::Accept, "", Map()}));
    EXPECT_EQ(ProgressTracking::CGameStatTracker::GetInstance()->GetLevelStats("ArenaForest")->GetTopScore(), 5700);
}
