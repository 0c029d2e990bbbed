// A trial from the choice of heroes to its bill, with the banners that only the map brings.
#include "game/ProgressTracking/CSessionData.h"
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

TEST_F(Trial, TheApplauseBeginsBehindTheBannerAndTheBillShowsWhatIsLeft) {
    Begin(kSeaHero, kNobody);
    for (int frame = 0; frame < 20 * kSecond && !HasBanner(); ++frame) Frames();
    Frames(kSecond / 2);
    Photograph("intro");
    ASSERT_TRUE(HasBanner());
    EXPECT_EQ(Clock(), "");
    for (int frame = 0; frame < 10 * kSecond && HasBanner(); ++frame) Frames();
    Frames(kSecond);
    EXPECT_EQ(Clock(), "0:40");
    EXPECT_TRUE(Session::CSessionData::GetInstance()->GetPlayerCharacter(0));
    RWS::SendMsg("bell.beaten");
    EXPECT_EQ(Clock(), "0:44");
    ASSERT_TRUE(Go({Stop::Message, "ArenaWin", "DiveziVarozeSummaryScreen"}));
    EXPECT_EQ(TextOf("ui_summary_totaltime_dyn"), "00:44");
    EXPECT_TRUE(Go({Stop::Accept, "", Map()}));
}
