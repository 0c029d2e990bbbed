// Navigation data as the disc tool makes it of a scene.
#include <algorithm>
#include <fstream>
#include <string>
#include <utility>

#include "libs/VuxAI/NavMesh/AIWorldImage.h"
#include "tests/Machine.h"
#include "tests/game/disc/Workbench.h"
#include "tests/game/navigation/Stroller.h"

namespace {

// A yard of 20 by 10 with a wall across it, which has a door at z = 3 and a slit at z = -3; a ramp up to a terrace; a
// crate; and an island.
constexpr char kYardShapes[] =
    "box 20 1 10 at 0 -1 0; box 1 3 1 at 0 0 4.5; box 1 3 4.6 at 0 0 -0.3; box 1 3 1.6 at 0 0 -4.2\n"
    "wedge 3 2.5 3 at 6 0 6.5; box 6 2.5 4 at 6 0 10; box 2 1 2 at -6 0 0; box 4 1 4 at -15 -1 0\n";

// Builds a scene from text with the disc tool and makes the result the current AI world, which the
// destructor takes down.
class NavigationSources : public Machine {
protected:
    ~NavigationSources() override { AI::DestroyAIWorld(std::exchange(AI::g_currentWorld, nullptr)); }

    // The error, if there is one.
    std::string Make(const std::string& lines) {
        std::filesystem::create_directories(discPath("sources/shapes"));
        std::ofstream(discPath("sources/palette.txt")) << "white 255 255 255";
        std::ofstream(discPath("sources/shapes/all.shape")) << "scene Yard {\n" << lines << "\n" << kYardShapes << "}";
        try {
            const std::vector<uint8_t> file = Workbench(discPath("sources"))["Yard.nav"];
            // The new world is read and put in place before the one it replaces is destroyed. The
            // reader gets what follows the first 12 bytes.
            AI::DestroyAIWorld(std::exchange(AI::g_currentWorld, AI::ReadAIWorld(std::span(file).subspan(12))));
            return "";
        } catch (const discgen::SourceError& error) {
            return error.what();
        }
    }
    // Where a stroller set down at this place finds itself; its cell is null when there is none.
    static AILocation At(const NVec3& place) { return Stroller(place).current; }
};

TEST_F(NavigationSources, CoverWhatCanBeReachedAndJoinItsRooms) {
    ASSERT_EQ(Make("way 1 -3 3 3 3; room 3 -9 3 4 20 4 20 -9; hazard -9 2 -9 5 -7 5 -7 2; jump -9 0 0 -14 0 0"), "");
    // The top of the crate is level ground, but no way leads up to it.
    EXPECT_FALSE(At({-6, 1, 0}).p_navCell);
    EXPECT_TRUE(At({-8, 0, 4}).p_navCell->flags == AINavCell::kHazard && At({-5, 0, 4}).p_navCell->flags == 0);
    // The terrace gets cells because the ramp joins it to the yard.
    EXPECT_NEAR(At({6, 2.5f, 11}).GetCenter().y, 2.5f, 0.3f);
    // The room's outline begins at x = 3, so the two sides are separate meshes.
    EXPECT_NE(At({6, 0, 0}).p_navMesh, At({-3, 0, 0}).p_navMesh);

    // Not through the slit.
    Stroller stroller({-2, 0, -3});
    // Starts below any z in the yard, so the first tick replaces it.
    float farthest = -9;
    for (int tick = 0; tick < 200; ++tick) {
        stroller.Chase({6, 0, -3});
        farthest = std::max(farthest, stroller.GetPos().z);
    }
    // The slit runs from z = -3.4 to -2.6, only 0.8 wide, while the door runs from 2 to 4. Start
    // and goal both lie at z = -3, so passing z = 2 shows the detour by the door.
    EXPECT_TRUE(farthest > 2 && AI::InRange2d(stroller.GetPos(), {6, 0, -3}, 0.3f));
    EXPECT_EQ(stroller.Plan({6, 2.5f, 11}), AI::UltraPath::sPathOk);
    // The jump is the only link to the island, and it opens once the flags of the path allow it.
    EXPECT_EQ(stroller.Plan({-15, 0, 0}), AI::UltraPath::sPathFail);
    stroller.path.SetPortalFlags(AIPortal::kForAirHero);
    stroller.Plan({-15, 0, 0});
    ASSERT_TRUE(stroller.path.IsPathComplete());
    // The jump is the last portal on the way, so its source cell must lie at the end given as -9 0
    // 0.
    EXPECT_TRUE(AI::InRange2d(stroller.path.GetPortalLinks().Back()->GetSourceCellCentre(), {-9, 0, 0}, 1.2f));
}

TEST_F(NavigationSources, MistakesAreNamed) {
    const std::pair<const char*, const char*> kCases[] = {
        {"", "1: it needs a way, to tell which of its ground gets cells"},
        {"room 0 0 1 1", "2: an outline has three corners or more"},
        {"jump -9 0 0 -11.5 0 0", "2: nobody can stand at -12 0 0"},
        {"jump -9 0 0 -3 0 3", "2: both ends lie in one room, where everybody would walk"},
        {"jump -3 0 0 -15 0 0", "2: nobody jumps farther than 10 metres"},
    };
    // The last jump would cover 12 metres, from -3 to -15.
    for (const auto& [lines, error] : kCases) EXPECT_EQ(Make(lines), std::string("shapes/all.shape:") + error);
}

}  // namespace
