// Whatever ends the program, the next start finds what leaving the level by its menu would have kept.
#include <csignal>

#include "game/Objects/Settings/Options.h"
#include "platform/host/Modules.h"
#include "tests/game/FullDisk.h"
#include "tests/game/front/TourGame.h"

namespace {

class WaysOut : public TourGame {
public:
    struct Place {
        const char* zone;
        std::vector<Stop> way;  // from the title's tickets, with a profile that has been there
        NVec3 egg;
    };
    struct Kept {
        std::string zone;
        unsigned score, eggs;
        int health;
        bool operator==(const Kept&) const = default;
    };

    static Session::CSessionData& Session() { return *Session::CSessionData::GetInstance(); }
    static Kept Describe() {
        const Session::PlayerData& player = *Session().GetPlayerData(0u);
        return {Where(), player.score, Session().GetSharedData()->eggs, player.health};
    }

    void Leave() {
        constexpr Stop kToQuestion[] = {{Stop::Plus, "", "PauseWindow"}, {Stop::Press, "Quit1", "PauseWindow"}};
        ASSERT_TRUE(Walk(kToQuestion));
        const bool hasMap = UIScreenManager::GetInstance()->GetMapAvailable();
        ASSERT_TRUE(Go({Stop::Press, "LeaveYes", hasMap ? nullptr : "titlestart"}));
    }
    void LeaveAndClose() {
        Leave();
        CloseWindow();
    }
    void CloseWindow() {
        SDL_Event event{.type = SDL_WINDOWEVENT};
        event.window.event = SDL_WINDOWEVENT_CLOSE;
        SDL_PushEvent(&event);
    }
    void LoseDesktop() {
        SDL_Event event{.type = SDL_QUIT};
        SDL_PushEvent(&event);
    }
    // The last choice quits, the one above restarts.
    template <int fromBelow>
    void ChooseInSystemMenu() {
        Tap(SDL_SCANCODE_HOME);
        ASSERT_TRUE(IsHomeMenuOpen());
        for (int i = 0; i < fromBelow; ++i) Tap(SDL_SCANCODE_UP);
        Tap(SDL_SCANCODE_SPACE);
    }
    template <int signal>
    void Signal() {
        host::catchSignals();
        raise(signal);
    }

    void BeginIn(const Place& place) {
        std::filesystem::remove_all(nandPath(""));
        Restart();
        ASSERT_TRUE(BeginGame());
        if (place.way.size() > 1) {
            ProgressTracking::CGameStatTracker::GetInstance()->GetLevelStats("EnForest1")->SetLevelFinished(true);
            Leave();
            Restart();
            ASSERT_TRUE(ToProfiles() && Walk(place.way));
        } else if (std::string("EnForest12") == place.zone) {
            ASSERT_TRUE(Go({Stop::Door, "", place.zone}));
        }
        Session().GetPlayerCharacter(0)->Teleport(place.egg, {0, 0, 1});
        Frames(kSecond);
        Session().GetPlayerCharacter(0)->SetHitPoints(7);
        ASSERT_EQ(Describe().eggs, 1u);
    }
    void TryAll(const Place& place);
};

// One after the other, with a little more found each time.
void WaysOut::TryAll(const Place& place) {
    constexpr struct {
        const char* name;
        void (WaysOut::*take)();
    } kWays[] = {
        {"the level's menu", &WaysOut::LeaveAndClose}, {"the window's button", &WaysOut::CloseWindow},
        {"quit", &WaysOut::ChooseInSystemMenu<1>},     {"restart", &WaysOut::ChooseInSystemMenu<2>},
        {"SIGTERM", &WaysOut::Signal<SIGTERM>},        {"SIGINT", &WaysOut::Signal<SIGINT>},
        {"SIGHUP", &WaysOut::Signal<SIGHUP>},
    };
    BeginIn(place);
    for (const auto& [name, take] : kWays) {
        SCOPED_TRACE(name);
        ASSERT_FALSE(HasFailure());
        Session().GetPlayerData(0u)->score += 100;
        const Kept left = Describe();
        (this->*take)();
        for (int frame = 0; frame < kSecond && !IsShuttingDown(); ++frame) Frames();
        ASSERT_TRUE(IsShuttingDown());
        Restart();
        ASSERT_TRUE(ToProfiles() && Walk(place.way));
        EXPECT_EQ(Describe(), left);
    }
}

const WaysOut::Place kOtherLevel{"EnForest21",
                                 {{Stop::Press, "New_Profile0", nullptr},
                                  {Stop::Press, "Location1", nullptr},
                                  {Stop::Press, "PlayButton", "EnForest21"}},
                                 {-3.5f, 0.44f, 6.5f}};

// Suites of their own run side by side.
class WaysOutOfTheMorning : public WaysOut {};
class WaysOutOfTheEvening : public WaysOut {};
class WaysOutOfAnotherLevel : public WaysOut {};

TEST_F(WaysOutOfTheMorning, KeepWhatWasPlayed) {
    TryAll({"EnForest11", {{Stop::Press, "New_Profile0", "EnForest11"}}, {21.5f, 2.2f, 29}});
}

TEST_F(WaysOutOfTheEvening, KeepWhatWasPlayed) {
    TryAll({"EnForest12", {{Stop::Press, "New_Profile0", "EnForest12"}}, {-12, 0, 40.5f}});
}

TEST_F(WaysOutOfAnotherLevel, KeepWhatWasPlayed) { TryAll(kOtherLevel); }

// He makes room only when he has left the level.
TEST_F(WaysOut, KeepWhatTheLevelsOwnSaveCouldnt) {
    constexpr Stop kToMap[] = {{Stop::Plus, "", "PauseWindow"},
                               {Stop::Press, "Quit1", "PauseWindow"},
                               {Stop::Press, "LeaveYes", "savenotice"},
                               {Stop::Press, "Understood", nullptr}};
    constexpr Stop kStopPlaying[] = {{Stop::Press, "NavOptions", "primalpad"},
                                     {Stop::Press, "QuitGame", "primalpad"},
                                     {Stop::Press, "QuitYes", "savenotice"},
                                     {Stop::Press, "Understood", "titlestart"}};
    BeginIn(kOtherLevel);
    for (const bool stopsPlaying : {false, true}) {
        SCOPED_TRACE(stopsPlaying);
        ASSERT_FALSE(HasFailure());
        const unsigned score = Session().GetPlayerData(0u)->score += 100;
        {
            const FullDisk full;
            ASSERT_TRUE(Walk(kToMap) && (!stopsPlaying || Walk(kStopPlaying)));
            CloseWindow();
            ASSERT_TRUE(Go({Stop::Wait, "", "savenotice"})) << "he can still do something about it";
        }
        CloseWindow();
        Frames(kSecond);
        ASSERT_TRUE(IsShuttingDown());
        Restart();
        ASSERT_TRUE(ToProfiles() && Walk(kOtherLevel.way));
        EXPECT_EQ(Session().GetPlayerData(0u)->score, score);
    }
    host::onTell([](const std::string&) { ADD_FAILURE() << "he reads it in the game"; });
    for (const bool goesBack : {false, true}) {
        SCOPED_TRACE(goesBack);
        ASSERT_FALSE(HasFailure());
        {
            const FullDisk full;
            ASSERT_TRUE(Walk(kToMap));
            for (int times = 0; times < 4; ++times) {  // in haste
                CloseWindow();
                Frames(2);
            }
            ASSERT_TRUE(Go({Stop::Wait, "", "savenotice"}));
            if (goesBack) {  // to make room, but too little
                ASSERT_TRUE(Go({Stop::Press, "Understood", nullptr}));
                Frames(60 * kSecond);
                CloseWindow();
                ASSERT_TRUE(Go({Stop::Wait, "", "savenotice"}) && Go({Stop::Press, "Understood", nullptr}));
            } else {
                Frames(60 * kSecond);  // he reads it for long
            }
            CloseWindow();
            Frames(kSecond);
            EXPECT_TRUE(IsShuttingDown()) << "he knows";
        }
        Restart();
        ASSERT_TRUE(ToProfiles() && Walk(kOtherLevel.way));
    }
    host::onTell(nullptr);
    const FullDisk full;
    ASSERT_TRUE(Walk(kToMap));
    LoseDesktop();
    Frames(kSecond);
    EXPECT_TRUE(IsShuttingDown()) << "nobody is left to be told";
}

// Nobody can go on with a level that has saved its end, but he can still make room.
TEST_F(WaysOut, TellWhatALevelsEndWouldCost) {
    static std::optional<FullDisk> full;
    static std::string told;
    static bool makesRoom;
    constexpr struct {
        Stop stop;
        void (WaysOut::*take)();
        bool isTold, makesRoom;
    } kEnds[] = {
        {{Stop::Wait, "", "EnForest21"}, &WaysOut::CloseWindow, true, true},
        {{Stop::Wait, "", "EnForest21"}, &WaysOut::CloseWindow, true, false},
        {{Stop::Wait, "", "EnForest21"}, &WaysOut::ChooseInSystemMenu<2>, true, true},
        {{Stop::Wait, "", "EnForest21"}, &WaysOut::Signal<SIGTERM>, false, false},
        {{Stop::Plus, "", "PauseWindow"}, &WaysOut::CloseWindow, true, true},
        {{Stop::Message, "ShowSummaryScreen", "summaryscreen"}, &WaysOut::CloseWindow, true, true},
    };
    BeginIn(kOtherLevel);
    unsigned kept = Session().GetPlayerData(0u)->score;
    for (const auto& end : kEnds) {
        SCOPED_TRACE(&end - kEnds);
        ASSERT_FALSE(HasFailure());
        const unsigned score = Session().GetPlayerData(0u)->score += 100;
        if (end.makesRoom) kept = score;
        full.emplace();
        ASSERT_TRUE(Go(end.stop));
        told.clear();
        makesRoom = end.makesRoom;
        host::onTell([](const std::string& message) {
            told += message;
            if (makesRoom) full.reset();
        });
        (this->*end.take)();
        Frames(kSecond);
        host::onTell(nullptr);
        full.reset();
        ASSERT_TRUE(IsShuttingDown());
        EXPECT_EQ(told.find("What you found last couldn't be saved."), end.isTold ? 0 : told.npos);
        Restart();
        ASSERT_TRUE(ToProfiles() && Go(kOtherLevel.way[0]));
        EXPECT_EQ(ProgressTracking::CGameStatTracker::GetInstance()->GetLevelStats("EnForest2")->GetScore(), kept);
        if (&end == std::end(kEnds) - 1) break;
        ASSERT_TRUE(Go(kOtherLevel.way[1]) && Go(kOtherLevel.way[2]));
    }
}

TEST_F(WaysOut, ALevelGoesOnAsItWasLeftAlsoInTheSameRun) {
    ASSERT_TRUE(BeginGame());
    Session().GetPlayerCharacter(0)->SetHitPoints(3);
    Session().GetPlayerCharacter(0)->SetHitCounter(8);
    Frames(kSecond);
    for (int visit = 0; visit < 2; ++visit) {
        const Kept left = Describe();
        Leave();
        ASSERT_TRUE(ToProfiles() && Go({Stop::Press, "New_Profile0", "EnForest11"}));
        EXPECT_EQ(Describe(), left);
        EXPECT_GT(Session().GetPlayerData(0u)->hitCountMeter, 0);
    }
}

TEST_F(WaysOut, KeepOptionsFromTheirOwnScreen) {
    for (const bool saves : {true, false}) {
        if (saves) {
            ASSERT_TRUE(BeginGame());
        } else {
            UIScreenManager::GetInstance()->StartNewGame();
            ASSERT_TRUE(Go({Stop::Wait, "", "EnForest11"}));
        }
        constexpr Stop kBrighter[] = {{Stop::Plus, "", "PauseWindow"},
                                      {Stop::Press, "DisplayOptions1", "displayoptions"},
                                      {Stop::Accept, "", "displayoptions"}};
        ASSERT_TRUE(Walk(kBrighter));
        const int level = Settings::Options::GetBrightnessLevel();
        CloseWindow();
        Frames(kSecond);
        Settings::Options::SetBrightnessLevel(0, false);
        Restart();
        Frames(kSecond);
        EXPECT_EQ(Settings::Options::GetBrightnessLevel(), level) << saves;
    }
    Settings::Options::ResetGameSettingsToDefault();
}

}  // namespace
