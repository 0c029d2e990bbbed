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
    OwnDisc();
    std::filesystem::remove(discPath("bootmenu.xml"));
    putOnDisc("bootmenu.xml", ("<bootmenu>" + levels + "</bootmenu>").c_str());
    Restart();
    EXPECT_EQ(Read(), "9/42 4/18 21.7%");
}
