/*
 * Checks the closing bill in the real program: what was found against what the disc's level list
 * offers, and the score that two players earn together. Each test begins a new game, sets its
 * finds or scores directly, then sends the message that opens the bill. The totals follow the boot
 * menu, so a test that replaces it has to start the program again before it reads them.
 */
#include "tests/game/front/TourGame.h"

namespace {

class LastBill : public TourGame {
protected:
    // Who has found all that the forest has.
    std::string Read() {
        if (!BeginGame()) return "";
        FindEverything();
        if (!Go({Stop::Message, "ShowEndSummaryScreen", "EndSummaryScreen"})) return "";
        return TextOf("TarvoniCollected") + " " + TextOf("JigsawsCollected") + " " + TextOf("FinalPercentage");
    }
    // The result is recorded three times: when the bill opens, when it closes, and when the zone ends.
    void PlayForTwo(const char* end, const char* bill, const char* next, int score) {
        ASSERT_TRUE(BeginGame());
        Session::CSessionData& session = *Session::CSessionData::GetInstance();
        Session::PlayerData &first = *session.GetPlayerData(0u), &second = *session.GetPlayerData(1u);
        // The scores make 5000 + 700 = 5700. Where the foes count too, the 2 + 3 of both players
        // bring 500 more, which gives 6200.
        first.score = 5000, first.enemiesKilled = 2;
        second.score = 700, second.enemiesKilled = 3;
        ASSERT_TRUE(Go({Stop::Message, end, bill}) && Go({Stop::Accept, "", next}));
        const auto& level = *ProgressTracking::CGameStatTracker::GetInstance()->GetLevelStats("EnForest1");
        EXPECT_EQ(std::pair(level.GetTopScore(), level.GetScore()), std::pair(score, score));
        EXPECT_EQ(second.score, 0u) << "he would bring it along";
    }
};

}  // namespace

TEST_F(LastBill, CountsWhatTheDiscHas) { EXPECT_EQ(Read(), "9/9 4/4 100.0%"); }

TEST_F(LastBill, KnowsAllPuzzlesOfAWholeGame) {
    std::string levels;
    const auto add = [&](const std::string& level, const std::string& zone) {
        levels += "<level name=\"" + level + "\"> <zone name=\"" + zone + "\"/> </level>";
    };
    for (int level = 0; level < eStory_Num; ++level) {
        add(GetLevelName(eStoryLevels(level)), GetLevelStartingZone(eStoryLevels(level)));
    }
    for (int trial = 0; trial < eTT_Num; ++trial) {
        const char* arena = GetDiveziVarozEtartingZoneName(eDiveziVarozeLevels(trial));
        add(arena, arena);
    }
    // The folder becomes one of links, so the removal below takes away a link and not the file on
    // the shared disc.
    OwnDisc();
    std::filesystem::remove(discPath("bootmenu.xml"));
    putOnDisc("bootmenu.xml", ("<bootmenu>" + levels + "</bootmenu>").c_str());
    Restart();
    // The percentage joins both counts: 9 + 4 found of 42 + 18 is 13 of 60, or 21.7%.
    EXPECT_EQ(Read(), "9/42 4/18 21.7%");
}

TEST_F(LastBill, PaysBothPlayersOnce) { PlayForTwo("ShowEndSummaryScreen", "EndSummaryScreen", "credits", 5700); }

TEST_F(LastBill, LikeThatOfALevelWhichAddsTheFoesOfBoth) {
    PlayForTwo("ShowSummaryScreen", "summaryscreen", Map(), 6200);
}
