#include "game/ProgressTracking/LevelStats.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/UI/Hud/UI_Manager.h"
#include "game/UI/Levels.h"
#include "game/UI/MoviePlayer/Movie.h"
#include "game/UI/Plova/UIEvent.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/Screens/Start/CBootSequence.h"
#include "game/UI/UIScreenManager.h"
#include "game/UI/WiiUIScreen.h"
#include "tests/game/hud/HudGame.h"
#include "tools/assets/pictures/FilmWriter.h"

// The manager's own work, on windows that do nothing but play in and out.
class Screens : public HudGame {
protected:
    Screens() {
        PutFile("MainMap", ZoneFile({Zone(), Ground()}));
        Open();
        for (int id = 0; id < EScreen_MAX; ++id) {
            const WiiUIScreen* screen = Manager().GetUIScreenByID(static_cast<EScreen>(id));
            if (screen) putOnDisc(screen->GetXamlName(), Window());
        }
        Frames(5);
    }

    static std::string Window() {
        std::string text = "<Window><Window.Resources>";
        for (const char* name : {"Enter", "Exit"}) {
            text += std::string("<Storyboard x:Key=\"") + name + R"x("><DoubleAnimationUsingKeyFrames
                Storyboard.TargetName="All" Storyboard.TargetProperty="(UIElement.Opacity)">
                <SplineDoubleKeyFrame KeyTime="0:0:0" Value="0"/><SplineDoubleKeyFrame KeyTime="0:0:0.2" Value="1"/>
                </DoubleAnimationUsingKeyFrames></Storyboard>)x";
        }
        return text + R"(</Window.Resources><Grid x:Name="All"/></Window>)";
    }
    static UIScreenManager& Manager() { return *UIScreenManager::GetInstance(); }
    static bool Reaches(EScreen screen) {
        return Until([=] { return Manager().IsTransitionFinishedFor(screen); }) != -1;
    }
    static bool GoTo(EScreen screen) { return Manager().TriggerNewScreen(screen), Reaches(screen); }
    static std::string VisibleWindows() {
        std::string text;
        for (int id = 0; id < EScreen_MAX; ++id) {
            const WiiUIScreen* screen = Manager().GetUIScreenByID(static_cast<EScreen>(id));
            if (screen && Plova::UIManager::GetInstance()->IsWindowVisible(screen->GetScreenName())) {
                text += std::string(screen->GetScreenName()) + (screen->GetActive() ? " " : "(deaf) ");
            }
        }
        return text;
    }
    static void Click(const char* text) { RWS::SendMsg(Plova::MsgButtonOnClick, const_cast<char*>(text)); }
    static std::string ZoneWhenClear() {
        Frames(20);
        const auto clear = [] { return !Hud().InLoadingSequence() && HUD::gScreenFader.IsFadedIn(); };
        return Until(clear) != -1 && Zones().GetActiveZone() ? Zones().GetActiveZone()->GetName() : "none";
    }
};

TEST_F(Screens, TheLastRequestWinsAtWhateverStepItComes) {
    const struct {
        EScreen screen;
        const char* windows;
    } lasts[] = {{EScreen_ZonesTransition, "ZonesTransitionScreen "},
                 {EScreen_CrystalGallery, "genbackground crystalgallery "},
                 {EScreen_Options, ""},
                 {EScreen_FrontEndDisabled, ""}};
    for (const auto& last : lasts) {
        for (int frames = 0; frames < 20; ++frames) {
            GoTo(EScreen_CrystalGallery);
            Manager().TriggerNewScreen(EScreen_CrystalConsole);
            Frames(frames);
            ASSERT_TRUE(GoTo(last.screen)) << frames;
            Frames(8);
            ASSERT_EQ(VisibleWindows(), last.windows) << frames;
            ASSERT_EQ(IsPaused(), *last.windows != 0) << frames;
        }
    }
}

TEST_F(Screens, ButtonsOpenScreensAndLeadBack) {
    for (const uint16_t back : {WPAD_BUTTON_B, WPAD_BUTTON_PLUS}) {
        Click("UI_CrystalGallery.xaml");
        Press(back);
        ASSERT_TRUE(Reaches(EScreen_CrystalGallery)) << "not during a change";
        Manager().LockScreen(EScreen_CrystalGallery, 1);
        Press(back);
        EXPECT_EQ(Manager().GetPendingScreen(), EScreen_CrystalGallery);
        Manager().LockScreen(EScreen_CrystalGallery, 0);
        host::remote(0).buttons = back;
        Frames(2 * kSecond);
        host::remote(0).buttons = 0;
        EXPECT_TRUE(Manager().IsTransitionFinishedFor(EScreen_PrimalPad) && !Zones().GetActiveZone()) << "once";
    }
    GoTo(EScreen_CrystalGallery);
    Click("Back");
    HUD::UI_Manager::FreezeUI(true);
    Frames(kSecond);
    EXPECT_EQ(Manager().GetCurrentScreen(), EScreen_CrystalGallery);
    HUD::UI_Manager::FreezeUI(false);
    EXPECT_TRUE(Reaches(EScreen_PrimalPad));
}

TEST_F(Screens, TheMapComesBehindItsZoneAndLeavesNoBlack) {
    Manager().TriggerNewScreen(EScreen_Main);
    EXPECT_EQ(ZoneWhenClear(), "MainMap");
    EXPECT_EQ(Manager().GetPendingScreen(), EScreen_FrontEndDisabled);
    RWS::SendMsg("ShowMapScreen");
    ASSERT_TRUE(Reaches(EScreen_Main));
    GoTo(EScreen_CrystalGallery);
    Manager().TriggerNewScreen(EScreen_Main);
    EXPECT_TRUE(HUD::gScreenFader.WantBlack());
    EXPECT_TRUE(GoTo(EScreen_CrystalConsole) && !HUD::gScreenFader.WantBlack());
}

TEST_F(Screens, ADoorsCurtainStaysUntilTheNextZoneIsThere) {
    Enter("EnForest11");
    Frames(2 * kSecond);
    Manager().StartScreenBetweenZones();
    Manager().EnablePauseMenu(true, 0);
    ASSERT_NE(Until([] { return Manager().IsScreenBetweenZonesReadyForTransition(); }), -1);
    Press(WPAD_BUTTON_B);
    EXPECT_TRUE(Manager().IsScreenBetweenZonesReadyForTransition() && !HomeMenuOpens());
    Travel("EnForest12");
    EXPECT_EQ(ZoneWhenClear(), "EnForest12");
    EXPECT_TRUE(VisibleWindows().empty() && HomeMenuOpens() && !IsPaused());

    Manager().StartScreenBetweenZones();
    Enter("EnForest11");
    Frames(kSecond);
    EXPECT_TRUE(VisibleWindows().empty() && HomeMenuOpens()) << "somebody was quicker than the curtain";
}

TEST_F(Screens, AProfileLeadsToTheFirstLevelUntilThatIsWon) {
    GoTo(EScreen_CrystalGallery);
    UIScreenManager::LoadCurrentProfileFinished(LoadSave::sErrInvalidData);
    EXPECT_TRUE(Reaches(EScreen_ProfileSelect) && !Zones().IsBusy());
    UIScreenManager::LoadCurrentProfileFinished(LoadSave::sOk);
    EXPECT_EQ(ZoneWhenClear(), "EnForest11");
    EXPECT_EQ(GetLastStoryLevelPlayed(), eStory_Forest1);

    ProgressTracking::LevelStats won("EnForest1");
    won.SetLevelFinished(true);
    RWS::SendMsg("UpdateLevelStats", &won);
    UIScreenManager::LoadCurrentProfileFinished(LoadSave::sOk);
    EXPECT_EQ(ZoneWhenClear(), "MainMap");
    EXPECT_EQ(GetLastStoryLevelPlayed(), eStory_Forest2);
    Click("TitleNewGame");
    EXPECT_EQ(ZoneWhenClear(), "EnForest11");
}

TEST_F(Screens, ATitleThatIsLeftAloneComesBackAlsoWithoutItsMovie) {
    const auto darkens = [] { return Until([] { return HUD::gScreenFader.WantBlack(); }, 31) / kSecond; };
    GoTo(EScreen_Start);
    EXPECT_EQ(darkens(), 30);
    EXPECT_TRUE(Reaches(EScreen_FrontEndDisabled) && Reaches(EScreen_Start));
    EXPECT_EQ(darkens(), 30);
    Frames(10);
    EXPECT_TRUE(GoTo(EScreen_CrystalGallery) && !HUD::gScreenFader.WantBlack()) << "the player wakes up";
    GoTo(EScreen_FrontEndDisabled);
    Frames(kSecond);
    EXPECT_EQ(Manager().GetPendingScreen(), EScreen_FrontEndDisabled);
}

TEST_F(Screens, AMovieWaitsForTheMenuThatOpensBeforeIt) {
    const std::vector<uint8_t> picture = assets::EncodeFilmPicture(std::vector<uint32_t>(16 * 16), 16, 80);
    PutFile("FMV/a.mo", assets::WriteFilm({.width = 16, .height = 16}, std::vector(30, picture), {{}}));
    const Packet movie = Packet("CMovieTrigger", assets::NameGUID("movie"))
                             .Section("CMovieTrigger")
                             .Text(0, "go")
                             .Text(2, "a")
                             .Text(3, "a");
    PutFile("EnForest11", ZoneFile({Zone(), Ground(), movie}));
    Enter("EnForest11");
    Frames(2 * kSecond);
    Manager().EnablePauseMenu(true, 0);
    Frames();
    RWS::SendMsg("go");
    ASSERT_TRUE(Reaches(EScreen_Pause));
    Frames(2 * kSecond);
    EXPECT_FALSE(Movie::GetPlayerActive());
    Manager().TriggerNewScreen(EScreen_FrontEndDisabled);
    EXPECT_NE(Until(Movie::GetPlayerActive), -1);
    EXPECT_TRUE(IsPaused());
    EXPECT_NE(Until([] { return !Movie::GetPlayerActive() && !IsPaused(); }), -1);
}

TEST_F(Screens, TheDevelopersMenuHasItsButtonsForItself) {
    ASSERT_TRUE(GoTo(EScreen_Pause));
    Frames();
    for (const bool open : {true, false}) {
        RWS::DebugMenu::SetActive(open);
        Press(WPAD_BUTTON_PLUS);
        EXPECT_EQ(Manager().GetPendingScreen(), open ? EScreen_Pause : EScreen_FrontEndDisabled);
    }
}

TEST_F(Screens, TheTitlesMovieIsSeenAndTheTitleComesBack) {
    const std::vector<uint8_t> picture = assets::EncodeFilmPicture(std::vector<uint32_t>(16 * 16), 16, 80);
    PutFile("FMV/attract_masked.mo", assets::WriteFilm({.width = 16, .height = 16}, std::vector(90, picture), {{}}));
    GoTo(EScreen_Start);
    ASSERT_NE(Until(Movie::GetPlayerActive, 35), -1);
    Frames(2 * kSecond);
    EXPECT_TRUE(Movie::GetPlayerActive() && !HUD::gScreenFader.WantBlack());
    EXPECT_TRUE(Reaches(EScreen_Start) && !Movie::GetPlayerActive());
    EXPECT_NE(Until([] { return !HUD::gScreenFader.WantBlack(); }), -1);
}

TEST_F(Screens, NobodyWaitsForALogoASummaryOrAStoryboardThatIsMissing) {
    BootSequence::Start();
    Frames(2 * kSecond);
    Press(WPAD_BUTTON_A);
    ASSERT_TRUE(Reaches(EScreen_Start));
    for (const char* end : {"ShowSummaryScreen", "ShowEndSummaryScreen"}) {
        Click("TitleNewGame");
        ASSERT_EQ(ZoneWhenClear(), "EnForest11") << end;
        RWS::SendMsg(end);
        Frames(2 * kSecond);
        EXPECT_EQ(ZoneWhenClear(), "MainMap") << end;
    }
    ASSERT_TRUE(GoTo(EScreen_Pause));
    Click("UIPause_Quit");
    Frames(2 * kSecond);
    EXPECT_NE(Until([] { return HUD::gScreenFader.IsFadedIn(); }), -1);
    EXPECT_NE(Manager().GetCurrentScreen(), EScreen_Pause);
}

TEST_F(Screens, OneThatReadsAheadAppearsWithItsStreamOrWithout) {
    struct Reader : WiiUIScreen {
        Reader() : WiiUIScreen("reader", "UI_Credits.xaml", EScreen_Options, EScreen_Start, false) {}
        void AsyncPreActivate() override {
            PreActivate();
            outcome = LoadAssetsAsync(mpPlovaAssets) && mpPlovaAssets ? "with" : "without";
        }
        std::string outcome;
    };
    PutFile("Pieces", ZoneFile({}));
    for (const auto& [file, outcome] : {std::pair{"Pieces", "with"}, {"Missing", "without"}}) {
        Reader().AsyncLoadStream(file);  // left while it reads
        Reader reader;
        reader.AsyncLoadStream(file);
        reader.SetActive(true, 0);
        Frames(4);
        EXPECT_EQ(reader.outcome, outcome);
        EXPECT_TRUE(Plova::UIManager::GetInstance()->IsWindowVisible("reader"));
    }
}

TEST(Levels, AreFoundByTheNameOfAnyOfTheirZones) {
    const std::pair<const char*, int> story[] = {
        {"EnVolc31", 18}, {"enforest12", 0}, {"EnAir4", 11}, {"EnSea", eStory_Invalid}};
    for (const auto& [name, level] : story) EXPECT_EQ(GetStoryLevelFromName(name), level) << name;
    EXPECT_EQ(GetDiveziVarozeLevelFromName("arenaearth"), eTT_Earth);
    EXPECT_EQ(GetDiveziVarozeLevelFromName("Arena"), eTT_Invalid);
}
