/*
 * Plays the map of levels on a disc made for it, and the state machine of the map's icons without
 * any game. The fixture swaps the disc's folder for one of links with its own level list, then
 * starts the program again. Tests set the finds and wins in the stat tracker, enter the map anew
 * so that it takes them up, and then read what is visible, focused and written there. Wins are
 * only added within a test, so visits have to go from few wins to many.
 */
#include <random>

#include "game/PersistantData/SaveGroups.h"
#include "game/ProgressTracking/CGameStatTracker.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/UI/Screens/Map/UIMapButton.h"
#include "game/UI/Screens/Map/sButtonStateInfo.h"
#include "tests/game/front/TourGame.h"

using Animation::UIMapButton;
using ProgressTracking::LevelStats;

namespace {

// A disc with all places of the forest. Stand-ins take the place of what the real one may still lack.
class FrontMap : public TourGame {
protected:
    // The base class has already started the program with the untouched disc, and that is needed
    // here: the menu is loaded and the missing windows are found through the running file system
    // before the folder is replaced. Each missing window then gets a copy of the main menu's
    // layout.
    explicit FrontMap(Hand hand = Keys) : TourGame(hand) {
        namespace fs = std::filesystem;
        const std::unique_ptr<char[]> menu(RWS::FileSystem::LoadFile("UI_MainMenu.xaml", nullptr, 1));
        std::vector<const char*> missing;
        for (const char* window : {"UI_CharacterSelect2.xaml", "UI_CrystalPuzzle.xaml", "UI_CrystalJigsaw.xaml",
                                   "UI_CrystalJigsaw0.xaml", "UI_ThumbCollector.xaml", "UI_FMVViewer.xaml"}) {
            if (!RWS::FileSystem::Exists(window)) missing.push_back(window);
        }
        // The folder is itself a link, so its target has to be read before the removal; the
        // removal leaves the target as it is.
        const fs::path folder = discPath("").parent_path(), disc = fs::read_symlink(folder);
        fs::remove(folder);
        fs::create_directory(folder);
        // Only the top level is walked, so a subfolder is linked as a whole.
        for (const auto& file : fs::directory_iterator(disc)) {
            fs::create_symlink(file.path(), folder / file.path().filename());
        }
        for (const char* window : missing) putOnDisc(window, menu.get());
        putOnDisc("bootmenu.xml", R"(<bootmenu>
            <level name="EnForest1"> <zone name="EnForest11"/> <zone name="EnForest12"/> </level>
            <level name="EnForest2"> <zone name="EnForest21"/> </level>
            <level name="EnForest3"> <zone name="EnForest31"/> </level>
            <level name="EnForest4"> <zone name="EnForest41"/> </level>
            <level name="ArenaForest"> <zone name="ArenaForest"/> </level>
            <level name="Map"> <zone name="MainMap"/> </level>
        </bootmenu>)");
        // The program that the base class started has read the old level list.
        Restart();
    }

    static LevelStats& Level(const char* name) {
        return *ProgressTracking::CGameStatTracker::GetInstance()->GetLevelStats(name);
    }
    // From whatever screen, with so many levels won.
    bool Visit(int won) {
        // Marks the first levels of the story as won, but takes back no earlier win: Visit(1)
        // after Visit(4) would still show four.
        for (int level = 0; level < won; ++level) {
            Level(GetLevelName(static_cast<eStoryLevels>(level))).SetLevelFinished(true);
        }
        // The detour over another screen makes the map open anew even if the player is on it
        // already, as in a loop of visits.
        UIScreenManager::GetInstance()->TriggerNewScreen(EScreen_PrimalPad);
        if (!Go({Stop::Wait, "", "primalpad"})) return false;
        UIScreenManager::GetInstance()->TriggerNewScreen(EScreen_Main);
        return Go({Stop::Wait, "", nullptr});
    }
    static bool IsShown(const char* element) { return Windows().IsElementVisible(Map(), element); }
    static bool IsUnderWay(const char* path) { return UIMapButton::Find(path)->SAnimationIsPlaying(); }
};

class FrontMapByMouse : public FrontMap {
protected:
    FrontMapByMouse() : FrontMap(Mouse) {}
};

}  // namespace

TEST_F(FrontMap, PlacesOpenInOrderEachWithItsPathAndTheMarkerOnTheNewest) {
    constexpr struct {
        const char *button, *path;
    } kPlaces[] = {{"Location0", nullptr},
                   {"Location1", "F2_F1"},
                   {"Location2", "F3_F2"},
                   {"Location3", "F4_F3"},
                   {"DiveziVaroze0", "TT_F4"}};
    ASSERT_TRUE(ToProfiles());
    // With no win only the first place is open, and each win opens one more. After the fourth the
    // arena follows, so place 4 needs won == 4.
    for (int won = 0; won < 5; ++won) {
        ASSERT_TRUE(Visit(won));
        EXPECT_EQ(Focused(), kPlaces[won].button);
        for (int place = 0; place < 5; ++place) {
            const auto& [button, path] = kPlaces[place];
            EXPECT_EQ(IsShown(button), place <= won) << button << " after " << won;
            EXPECT_EQ(UIMapButton::Find(button)->GetIsVisible(), place <= won) << button << " after " << won;
            const UIMapButton* way = path ? UIMapButton::Find(path) : nullptr;
            // The first place has no path: both sides are false for it, whatever was won.
            EXPECT_EQ(way && way->GetIsVisible(), path && place <= won) << button << " after " << won;
        }
        const RwV3d &marker = UIMapButton::Find("Blip")->GetInitialPosition(),
                    &newest = UIMapButton::Find(kPlaces[won].button)->GetInitialPosition();
        EXPECT_EQ(marker.x, newest.x) << won;
        EXPECT_EQ(IsShown("Won0"), won > 0);
    }
    EXPECT_FALSE(IsShown("Location4")) << "it isn't on the disc";
    EXPECT_FALSE(IsShown("DiveziVaroze1"));
}

TEST_F(FrontMap, AWonLevelBringsTheNextIslandOnceAndAllIsFoundAgainAfterARestart) {
    ASSERT_TRUE(BeginGame() && Go({Stop::Message, "ShowSummaryScreen", "summaryscreen"}));
    // The first win comes from the level's own summary here and not from the stat tracker, so this
    // also covers the recording of it. The focus on the second place shows that it has opened.
    ASSERT_TRUE(Go({Stop::Accept, "", nullptr, "Location1"}));
    EXPECT_TRUE(IsUnderWay("F2_F1"));
    Frames(5 * kSecond);
    EXPECT_FALSE(IsUnderWay("F2_F1"));
    // Going away and coming back must find the path drawn, without its animation starting over.
    ASSERT_TRUE(Go({Stop::Press, "NavOptions", "primalpad"}) && Go({Stop::Back, "", nullptr, "Location1"}));
    EXPECT_FALSE(IsUnderWay("F2_F1"));

    Restart();
    ASSERT_TRUE(ToProfiles() && Go({Stop::Press, "New_Profile0", nullptr, "Location1"}));
    EXPECT_TRUE(UIMapButton::Find("F2_F1")->GetIsVisible());
    ASSERT_TRUE(ToProfiles() && Go({Stop::Press, "New_Profile1", "profileedit"}));
    // The first stop of the table would press the slot of the first profile, so it is left out:
    // the second slot was pressed above. Visit(0) adds no win, so whatever stood open would have
    // come from the other profile.
    ASSERT_TRUE(Walk(std::span(kNewProfile).subspan(1)) && Visit(0));
    EXPECT_EQ(Focused(), "Location0") << "another player's map";
}

TEST_F(FrontMap, ACardCountsEachFindOnceAndAFullCountOpensItsPuzzle) {
    // Reads the counts that the card has already shown from the saved record: byte 3 has the eggs
    // and byte 7 the jigsaw pieces.
    const auto shown = [] {
        uint8_t counts[8] = {};
        int size = sizeof counts;
        Settings::GetSaveDataValueCustom("MapLevelDataContainer", "PrevAnimInfo0", counts, size,
                                         PersistantData::ESDG_Full);
        return std::pair<int, int>(counts[3], counts[7]);
    };
    // The map is the same window with and without its card, so the focus alone tells that the card
    // is open. Walk reports a wrong focus but goes on and returns true.
    const auto open = [this] { return Go({Stop::Press, "Location0", nullptr, "PlayButton"}); };
    ASSERT_TRUE(BeginGame());
    Level("EnForest1").SetNumCollectedEggs(5);
    Level("EnForest1").SetNumCollectedJigsawPieces(8);
    Level("EnForest1").SetTopScore(12345);
    ASSERT_TRUE(Visit(1) && open());
    EXPECT_EQ(TextOf("Score") + " " + TextOf("EggCount") + " " + TextOf("JigsawCount"), "12,345 5/8 8/8");
    // 5 of 8 eggs leave their puzzle closed, while 8 of 8 pieces open the jigsaw below.
    EXPECT_FALSE(IsShown("EggButton"));
    EXPECT_EQ(TextOf("JigsawCount1") + " " + TextOf("SliderCount"), "1/4 0/9") << "of those on the disc";
    PersistantData::CEntry::RevertGroup(PersistantData::ESDG_Full);  // as the next level does
    // The counts have to outlast the revert, or the card would count the same finds again.
    EXPECT_EQ(shown(), std::pair(5, 8));
    // Coming back from a puzzle opens the map anew, with the focus on the newest place and not on
    // the one whose card was open.
    ASSERT_TRUE(Go({Stop::Press, "JigsawButton", "jigsawpuzzle"}) && Go({Stop::Back, "", nullptr, "Location1"}));

    Level("EnForest1").SetNumCollectedEggs(8);
    ASSERT_TRUE(open() && Go({Stop::Press, "EggButton", "slidingpuzzle"}));
    EXPECT_EQ(shown(), std::pair(8, 8));
    ASSERT_TRUE(Go({Stop::Back, "", nullptr, "Location1"}) && open());
    ASSERT_TRUE(Go({Stop::Back, "", nullptr, "Location0"})) << "B closes the card";
    ASSERT_TRUE(open());
    Tap(SDL_SCANCODE_ESCAPE);
    Frames(kSecond);
    EXPECT_EQ(Focused(), "Location0") << "and so does plus";
}

TEST_F(FrontMap, AnArenaShowsItsBestEveningAndLeadsToTheChoiceOfHeroes) {
    ASSERT_TRUE(ToProfiles());
    Level("ArenaForest").SetTopScore(4321);
    // 125 seconds are 2 * 60 + 5, so the card writes 2:05.
    Level("ArenaForest").SetSurvivalTime(125);
    ASSERT_TRUE(Visit(4) && Go({Stop::Press, "DiveziVaroze0", nullptr, "PlayButton_Copy"}));
    EXPECT_EQ(TextOf("Score1") + " " + TextOf("Time"), "4,321 2:05");
    // No other level has a score, so the total equals the arena's. Only the end is compared, as
    // the words before it depend on the language.
    EXPECT_TRUE(TextOf("Totaltext").ends_with(" 4,321"));
    ASSERT_TRUE(Go({Stop::Press, "BackButton_Copy", nullptr, "DiveziVaroze0"}));
    ASSERT_TRUE(Go({Stop::Press, "DiveziVaroze0", nullptr}) && Go({Stop::Press, "PlayButton_Copy", "charselect"}));
    EXPECT_TRUE(Go({Stop::Back, "", nullptr, "DiveziVaroze0"}));
}

TEST_F(FrontMapByMouse, EveryPlaceAndButtonIsReached) {
    // No stop names a focus, as Walk doesn't check it for the mouse. Reach still fails unless the
    // pointer gives the button the focus, so a press succeeds only if the button can be hit where
    // it is drawn.
    constexpr Stop kStops[] = {{Stop::Press, "Location0", nullptr},
                               {Stop::Press, "BackButton", nullptr},
                               {Stop::Press, "Location3", nullptr},
                               {Stop::Back, "", nullptr},
                               {Stop::Press, "Location1", nullptr},
                               {Stop::Press, "BackButton", nullptr},
                               {Stop::Press, "NavFMV", "FMVViewerScreen"},
                               {Stop::Back, "", nullptr},
                               {Stop::Press, "NavSlider", "titlepuzzleselect"},
                               {Stop::Back, "", nullptr},
                               {Stop::Press, "DiveziVaroze0", nullptr},
                               {Stop::Press, "PlayButton_Copy", "charselect"}};
    ASSERT_TRUE(ToProfiles() && Visit(4));
    EXPECT_TRUE(Walk(kStops));
}

TEST_F(FrontMap, InTestModePlayWinsALevelOnTheSpot) {
    RWS::DebugMenu::CEntry* folder = RWS::DebugMenu::Add("MapScreen", RWS::DebugMenu::Add("UI"));
    RWS::DebugMenu::CEntry* testing = folder->Find("Toggle Test Mode");
    ASSERT_TRUE(testing && ToProfiles() && Visit(1));
    testing->SetValue("1");
    ASSERT_TRUE(Go({Stop::Press, "Location1", nullptr}));
    // No egg was set for this level: the full count comes from the test mode.
    EXPECT_EQ(TextOf("EggCount"), "8/8");
    // Play stays on the map instead of starting a zone, and the win opens the next place at once.
    EXPECT_TRUE(Go({Stop::Press, "PlayButton", nullptr, "Location1"}));
    EXPECT_TRUE(UIMapButton::Find("Location2")->GetIsVisible());
    testing->SetValue("0");
}

TEST_F(FrontMap, NoPressesLeadToADeadEnd) {
    // Space stands here twice, so that accepting comes up in two of eight draws and the walks get
    // deeper into the screens.
    constexpr SDL_Scancode kKeys[] = {SDL_SCANCODE_SPACE, SDL_SCANCODE_SPACE, SDL_SCANCODE_F,    SDL_SCANCODE_ESCAPE,
                                      SDL_SCANCODE_LEFT,  SDL_SCANCODE_RIGHT, SDL_SCANCODE_DOWN, SDL_SCANCODE_UP};
    ASSERT_TRUE(BeginGame() && Visit(4));
    const char* rounds = std::getenv("FUZZ_ROUNDS");
    for (int walk = 0; walk < (rounds ? std::atoi(rounds) : 6); ++walk) {
        // The number of the walk is the seed, so a walk that fails can be repeated with the same
        // presses and pauses.
        std::mt19937 random(walk);
        for (int press = 0; press < 25; ++press) {
            Tap(kKeys[random() % std::size(kKeys)]);
            Frames(random() % 8);
        }
        // The last press may only now begin a change of screen. After this second, an empty place
        // means that the player is on the way, and he gets up to 20 more seconds to arrive.
        Frames(kSecond);
        for (int frame = 0; frame < 20 * kSecond && Where().empty(); ++frame) Frames();
        ASSERT_NE(Where(), "") << "walk " << walk;
        if (Where() == Map()) {
            ASSERT_NE(Focused(), "") << "walk " << walk;
        } else {
            // A walk may end on another screen or in a level. The next one begins on the map
            // again, which also shows that the map can be reached from there.
            UIScreenManager::GetInstance()->TriggerNewScreen(EScreen_Main);
            ASSERT_TRUE(Go({Stop::Wait, "", nullptr})) << "walk " << walk;
        }
    }
}

TEST(MapIcons, AnIconAnnouncesWhatIsOpenInTurnAndRestsOnceItsPlaceIsComplete) {
    sButtonStateInfo info;
    // Lets eight updates pass and writes down the state at each one that asks for a pulse. The
    // request is cleared after each update, so that one pulse isn't counted twice.
    const auto watch = [&info] {
        std::string states;
        for (int second = 0; second < 8; ++second) {
            info.Update(1);
            if (info.m_wantPulseAnim) states += std::to_string(info.m_currentState);
            info.m_wantPulseAnim = false;
        }
        return states;
    };
    for (const auto state : {eDefault, eJigsaw, eEgg, eGoldenEgg}) info.SetAvailable(state, true);
    info.SetAvailable(eEgg, false);
    // With the egg withdrawn, the three other states take turns: 1, 3, 0 and then 1 again. Four
    // pulses in eight updates show that there are pauses between them.
    EXPECT_EQ(watch(), "1301");
    info.SetComplete();
    // Being complete is announced once, and the remaining updates bring no pulse.
    EXPECT_EQ(watch(), "4");
}
