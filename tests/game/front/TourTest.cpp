/*
 * Plays the game through its windows, using tables of stops that each give an action, its target,
 * the window expected next and sometimes an element expected there. The long tables run as one
 * chain: each begins in the window where the one before it ended, so a changed last row also
 * changes the start of the next table. WalkAll joins them for the mouse, keys and pad fixtures,
 * and again for discs from which something was taken away. The remaining tests start a game or
 * profile themselves, set player data or send messages directly, and check texts, focus, sound and
 * what is still there after a Restart.
 */
#include <filesystem>

#include "game/LoadSave/CLoadSaveManager.h"
#include "game/Objects/CrystalConsole/JigsawPuzzleScreen.h"
#include "game/Objects/Settings/Options.h"
#include "game/PersistantData/SaveDataValue.h"
#include "game/ProgressTracking/CGameStatTracker.h"
#include "game/ProgressTracking/CSessionData.h"
#include "game/System/Audio/Manager.h"
#include "game/UI/Hud/Credits.h"
#include "game/UI/Hud/Entities/sSurvivalTime.h"
#include "game/UI/Screens/Start/CBootSequence.h"
#include "platform/host/Modules.h"
#include "tests/game/front/TourGame.h"

namespace {

// The whole game, as far as it has windows. Who adds a screen adds its stops.
constexpr Stop kTour[] = {
    {Stop::Accept, "", "titlestart", "StartGame"},
    {Stop::Accept, "", "profilescreen", "New_Profile0"},
    {Stop::Back, "", "titlestart"},
    {Stop::Accept, "", "profilescreen"},
    {Stop::Press, "New_Profile1", "profileedit", "New_Profile0"},
    {Stop::Press, "Back", "profilescreen", "New_Profile1"},
    {Stop::Press, "New_Profile1", "profileedit"},
    {Stop::Press, "Capitals", "profileedit"},
    {Stop::Press, "Key1", "profileedit"},
    {Stop::Press, "OKButton", "EnForest11"},

    {Stop::Plus, "", "PauseWindow", "Resume1"},
    {Stop::Back, "", "PauseWindow"},
    {Stop::Press, "AudioOptions1", "audiooptions", "RightArrow0"},
    {Stop::Press, "LeftArrow1", "audiooptions"},
    {Stop::Back, "", "PauseWindow"},
    {Stop::Press, "DisplayOptions1", "displayoptions", "RightArrow"},
    {Stop::Press, "SubtitlesOff", "displayoptions"},
    {Stop::Press, "Back", "PauseWindow"},
    {Stop::Press, "Resume1", "EnForest11"},
    {Stop::Door, "", "EnForest12"},
    {Stop::Plus, "", "PauseWindow"},
    {Stop::Press, "Quit1", "PauseWindow", "LeaveNo"},
    {Stop::Plus, "", "PauseWindow", "Quit1"},
    {Stop::Plus, "", "EnForest12"},
    {Stop::Plus, "", "PauseWindow"},
    {Stop::Press, "Quit1", "PauseWindow"},
    {Stop::Press, "LeaveYes", "titlestart"},

    {Stop::Accept, "", "profilescreen", "New_Profile1"},
    {Stop::Press, "Delete1", "profilescreen", "PopUpNo"},
    {Stop::Press, "PopUpNo", "profilescreen", "Delete1"},
    {Stop::Press, "New_Profile1", "EnForest12"},
    {Stop::Message, "ShowSummaryScreen", "summaryscreen"},
    {Stop::Accept, "", nullptr, "Location1"},

    {Stop::Back, "", nullptr, "Location1"},
    {Stop::Press, "Location0", nullptr, "PlayButton"},
    {Stop::Press, "BackButton", nullptr, "Location0"},
    {Stop::Press, "NavFMV", "FMVViewerScreen"},
    {Stop::Press, "Back", nullptr, "Location1"},
    {Stop::Press, "NavOptions", "primalpad"},
    {Stop::Back, "", nullptr, "Location1"},
    {Stop::Press, "Location0", nullptr, "PlayButton"},
    {Stop::Press, "PlayButton", "EnForest11"},
    {Stop::Plus, "", "PauseWindow"},
    {Stop::Press, "Quit1", "PauseWindow"},
    {Stop::Press, "LeaveYes", nullptr, "Location1"},
    {Stop::Press, "NavOptions", "primalpad"},
    {Stop::Press, "QuitGame", "primalpad"},
    {Stop::Press, "QuitYes", "titlestart"},
    {Stop::Accept, "", "profilescreen"},
    {Stop::Press, "New_Profile1", nullptr, "Location1"},
};

// With everything found, a puzzle solved and all levels won.
constexpr Stop kRewards[] = {
    {Stop::Press, "NavOptions", "primalpad", "DisplayOptions"},
    {Stop::Press, "AudioOptions", "audiooptions", "RightArrow0"},
    {Stop::Press, "Back", "primalpad"},
    {Stop::Press, "DisplayOptions", "displayoptions", "RightArrow"},
    {Stop::Press, "Back", "primalpad"},
    {Stop::Press, "Console", "crystalconsole", "Tiles"},
    {Stop::Press, "Jigsaws", "jigsawselect", "ThumbButton0"},
    {Stop::Back, "", nullptr, "DiveziVaroze0"},

    {Stop::Press, "NavSlider", "titlepuzzleselect", "ThumbButton1"},
    {Stop::Press, "ThumbButton0", "creaturedisplay", "Rest"},
    {Stop::Back, "", "titlepuzzleselect", "ThumbButton1"},
    {Stop::Press, "ThumbButton1", "slidingpuzzle", "ImageTile4"},
    {Stop::Press, "Back", "titlepuzzleselect", "ThumbButton1"},
    {Stop::Back, "", nullptr, "DiveziVaroze0"},
    {Stop::Press, "NavJigsaw", "jigsawselect", "ThumbButton0"},
    {Stop::Press, "ThumbButton1", "jigsawpuzzle", "Back"},
    {Stop::Back, "", "jigsawselect"},
    {Stop::Press, "Back", nullptr, "DiveziVaroze0"},
    {Stop::Text, "UI_SaveNotice.xaml", "savenotice", "Understood"},
    {Stop::Press, "Understood", nullptr, "DiveziVaroze0"},
    {Stop::Text, "UI_CrystalGallery.xaml", "crystalgallery", "Tiles"},
    {Stop::Back, "", "primalpad"},
    {Stop::Back, "", nullptr, "DiveziVaroze0"},

    {Stop::Press, "Location0", nullptr, "PlayButton"},
    {Stop::Press, "EggButton", "creaturedisplay", "Rest"},
    {Stop::Back, "", nullptr, "DiveziVaroze0"},
    {Stop::Press, "Location1", nullptr, "PlayButton"},
    {Stop::Press, "JigsawButton", "jigsawpuzzle", "Back"},
    {Stop::Back, "", nullptr, "DiveziVaroze0"},
    {Stop::Press, "DiveziVaroze0", nullptr, "PlayButton_Copy"},
    {Stop::Press, "PlayButton_Copy", "charselect", "ThrennOfEarth"},
    {Stop::Press, "Back", nullptr, "DiveziVaroze0"},
    {Stop::Press, "DiveziVaroze0", nullptr, "PlayButton_Copy"},
    {Stop::Press, "PlayButton_Copy", "charselect"},
    {Stop::Press, "ThrennOfSea", "charselect", "ThrennOfSea"},
    {Stop::Accept, "", "ArenaForest"},
    {Stop::Plus, "", "PauseWindow", "Resume1"},
    {Stop::Plus, "", "ArenaForest"},
    {Stop::Message, "applause.gone", "DiveziVarozeSummaryScreen"},
    {Stop::Accept, "", nullptr, "DiveziVaroze0"},

    {Stop::Press, "Location3", nullptr, "PlayButton"},
    {Stop::Press, "PlayButton", "EnForest41"},
    {Stop::Message, "TriggerCongratulations", "EnForest41"},
    {Stop::Message, "ShowEndSummaryScreen", "EndSummaryScreen"},
};
// Starts in EndSummaryScreen, the last stop of kRewards, and is walked only when the film of the
// credits exists. LevelButton0 starts a film, and the Wait after it sends no input: the film has
// to end by itself and give the viewer back with the same button.
constexpr Stop kFilms[] = {
    {Stop::Accept, "", "credits"},
    {Stop::Accept, "", nullptr, "DiveziVaroze0"},
    {Stop::Press, "NavFMV", "FMVViewerScreen", "LevelButton0"},
    {Stop::Press, "LevelButton0", "MainMap"},
    {Stop::Wait, "", "FMVViewerScreen", "LevelButton0"},
    {Stop::Press, "Back", nullptr, "DiveziVaroze0"},
};

// These three helpers ask the singletons anew on each call, so a test can use them before and
// after a Restart without keeping a reference across it. They dereference what they get, so the
// game must be up and the data must exist.
LoadSave::CLoadSaveManager& Saves() { return *LoadSave::CLoadSaveManager::GetInstance(); }
Session::PlayerData& FirstPlayer() { return *Session::CSessionData::GetInstance()->GetPlayerData(0u); }
const ProgressTracking::LevelStats& FirstLevel() {
    return *ProgressTracking::CGameStatTracker::GetInstance()->GetLevelStats("EnForest1");
}

// The input device is a template argument, so one set of methods serves three fixtures, and a row
// added to a table is walked with mouse, keys and pad alike.
template <TourGame::Hand hand>
class Tour : public TourGame {
protected:
    Tour() : TourGame(hand) {}
    // Looks at the disc on each call instead of keeping the answer, so a test that deletes the
    // films first gets the short ending in WalkAll.
    static bool HasFilms() { return RWS::FileSystem::Exists("FMV/creditmovie.mo"); }
    // Makes sense only after a full walk, since it compares the windows seen so far with the
    // screens that exist. A new screen without a stop in the tables fails here under its own name.
    void ExpectAllSeen() const {
        for (int screen = 0; screen < EScreen_MAX; ++screen) {
            const WiiUIScreen* shown = UIScreenManager::GetInstance()->GetUIScreenByID(EScreen(screen));
            // An id without a screen passes. The name after << is read only when the check fails,
            // which needs a screen, so a null pointer isn't dereferenced there.
            EXPECT_TRUE(!shown || GetSeenWindows().contains(shown->GetScreenName())) << shown->GetScreenName();
        }
        // The loop above asks only for screens that have an id, so these four are asked for by
        // window name.
        for (const char* window : {"UIBootMesquo.xaml", "UIBootBravel.xaml", "UIBootOrlend.xaml", "TTOverlay"}) {
            EXPECT_TRUE(GetSeenWindows().contains(window)) << window;
        }
    }
    // The order matters: kTour makes the profile and plays with little found, FindEverything then
    // opens what kRewards visits, and the ending depends on the films. An ASSERT leaves only this
    // method, not the test, so a caller's ExpectAllSeen still runs after a broken walk and lists
    // what wasn't reached.
    void WalkAll() {
        BootSequence::Start();
        ASSERT_TRUE(Walk(kTour));
        FindEverything();
        // kTour ends with Location1 as the expected element, but kRewards needs what
        // FindEverything has just unlocked. Going out to primalpad and back brings the window up
        // again, now with DiveziVaroze0.
        ASSERT_TRUE(Go({Stop::Press, "NavOptions", "primalpad"}) && Go({Stop::Back, "", nullptr, "DiveziVaroze0"}));
        ASSERT_TRUE(Walk(kRewards));
        // With films the summary leads to the credits and on through kFilms. Without them a single
        // accept has to lead straight past the credits.
        ASSERT_TRUE(HasFilms() ? Walk(kFilms) : Go({Stop::Accept, "", nullptr}));
        Restart();
        Frames(kSecond);
        // After the Restart these values can only come from what was saved. The name B is Capitals
        // and then Key1 in the second slot, 0.8 is the one press of LeftArrow1, and the subtitles
        // went with SubtitlesOff.
        EXPECT_EQ(std::u16string(Saves().GetSlotData(1).profileName), u"B");
        EXPECT_FLOAT_EQ(Settings::Options::GetMusicVolume(), 0.8f);
        EXPECT_FALSE(Settings::Options::GetSubtitles());
        // Puts back what the walk has changed. A later walk in the same process that began at 0.8
        // would go one step lower and fail the check above.
        Settings::Options::SetMusicVolume(1, false);
        Settings::Options::SetSubtitles(true, false);
    }
};

// Nobody may wait for what a disc doesn't have.
class TourOfPoorDisc : public Tour<TourGame::Keys> {
protected:
    // Done in the constructor, so it comes before any test body changes or deletes files of the
    // disc.
    TourOfPoorDisc() { OwnDisc(); }

    // In the window's file, or in all: every attribute of this name gets another one, which means nothing.
    void Rename(const std::string& attribute, const std::string& window = "") {
        for (const auto& file : std::filesystem::directory_iterator("disc/ui")) {
            const std::string name = file.path().filename();
            uint32_t size = 0;
            const std::unique_ptr<char[]> contents(RWS::FileSystem::LoadFile(name.c_str(), &size));
            // Files that can't be loaded are passed over, and so are other windows when one was
            // named. An empty window name means all files.
            if (!contents || (!window.empty() && window != name)) continue;
            std::string xaml(contents.get(), size);
            // The space before and the equals sign after make it match whole names only: "
            // Source=" is found, but not the end of a longer name such as UriSource.
            const std::string found = ' ' + attribute + '=';
            // The match begins at the space, so at + 1 is the first letter of the name: Source
            // becomes _ource and x:Key becomes _:Key. The length stays the same, so the search can
            // go on behind the match and the rest of the file doesn't move.
            for (size_t at = 0; (at = xaml.find(found, at)) != std::string::npos; at += found.size())
                xaml[at + 1] = '_';
            putOnDisc(name, xaml);
        }
        // The windows have to be loaded again, or the walk would go on with those read before the
        // change.
        Restart();
        m_pressesUnseen = true;
    }
};

// Three aliases below give this one fixture different names, which only sorts the tests into
// suites. A change here reaches all of them.
class FrontEnd : public TourGame {
protected:
    // Loads the first slot, wherever that leads.
    bool Continue() {
        // The result tells only whether the profiles were reached. The tap follows in either case,
        // and where the loading led has to be checked by the caller.
        const bool there = ToProfiles();
        TapAccept();
        Frames(kSecond);
        return there;
    }
};

}  // namespace

using TourByMouse = Tour<TourGame::Mouse>;
using TourByKeys = Tour<TourGame::Keys>;
using TourByPad = Tour<TourGame::Pad>;
using FrontProfiles = FrontEnd;
using FrontMenus = FrontEnd;
using FrontSummaries = FrontEnd;

TEST_F(TourByMouse, LeadsThroughAllWindows) {
    WalkAll();
    ExpectAllSeen();
}
// In kRewards the creature and the jigsaw are left with Stop::Back. Here their own Back buttons
// are clicked with the mouse. The screens are triggered directly, so each table begins with a Wait
// until its window is there.
TEST_F(TourByMouse, LeadsBackFromWhatIsWon) {
    ASSERT_TRUE(ToProfiles());
    FindEverything();
    UIScreenManager& screens = *UIScreenManager::GetInstance();
    // The braces set all other fields to zero, so only the assembled mark tells this puzzle from
    // an untouched one.
    JigsawPuzzle::ThumbSave solved{};
    solved.mIsAssembled = true;
    screens.GetJigsawPuzzleScreen()->GetJigsawPuzzle()->SetThumbSaveData(0, solved);
    screens.TriggerNewScreen(EScreen_TilePuzzleSelect);
    constexpr Stop kCreature[] = {{Stop::Wait, "", "titlepuzzleselect"},
                                  {Stop::Press, "ThumbButton0", "creaturedisplay"},
                                  {Stop::Press, "Back", "titlepuzzleselect"}};
    ASSERT_TRUE(Walk(kCreature));
    screens.TriggerNewScreen(EScreen_JigsawPuzzleSelect);
    constexpr Stop kJigsaw[] = {{Stop::Wait, "", "jigsawselect"},
                                {Stop::Press, "ThumbButton0", "jigsawpuzzle"},
                                {Stop::Press, "Back", "jigsawselect"}};
    EXPECT_TRUE(Walk(kJigsaw));
}
TEST_F(TourByKeys, LeadsThroughAllWindows) {
    WalkAll();
    ExpectAllSeen();
}
TEST_F(TourByPad, LeadsThroughAllWindows) {
    WalkAll();
    ExpectAllSeen();
}

TEST_F(TourOfPoorDisc, GoesOnWithoutStoryboards) {
    // Storyboards are looked up by their key, so without it they can't be found although they are
    // still in the file. The same walk must still arrive everywhere, which it can't if a window
    // waits for the end of a motion.
    Rename("x:Key");
    WalkAll();
}

TEST_F(TourOfPoorDisc, GoesOnWithoutPictures) {
    Rename("Source");
    WalkAll();
}

TEST_F(TourOfPoorDisc, GoesOnWithoutFilms) {
    // Deleted before the Restart, so the game starts up without the folder. HasFilms is then false
    // and WalkAll takes the ending without credits, while kTour still opens the film viewer.
    std::filesystem::remove_all(discPath("FMV"));
    Restart();
    WalkAll();
}

// Takes one place at a time out of the registry and starts the game with the rest. The button of
// that place must be hidden, and each of the other four must open and, on the way back, be found
// again.
TEST_F(TourOfPoorDisc, GoesOnWithoutOneOfThePlaces) {
    const std::unique_ptr<char[]> contents(RWS::FileSystem::LoadFile("bootmenu.xml", nullptr, 1));
    // The length isn't asked for, so the text is read up to its closing zero.
    const std::string registry = contents.get();
    constexpr const char* kPlaces[][2] = {{"EnForest1", "Location0"},
                                          {"EnForest2", "Location1"},
                                          {"EnForest3", "Location2"},
                                          {"EnForest4", "Location3"},
                                          {"ArenaForest", "DiveziVaroze0"}};
    for (const auto& [missing, missingButton] : kPlaces) {
        SCOPED_TRACE(missing);
        // Begins with the full registry each round, so that one place is gone and not one more
        // each time.
        std::string rest = registry;
        // The name is left without its closing quote, so the first level whose name begins with it
        // is taken. The block ends with the next closing tag.
        const size_t begin = rest.find(std::string("<level name=\"") + missing), end = rest.find("</level>", begin);
        // Must stay before the erase, which throws when the position is npos.
        ASSERT_NE(begin, rest.npos);
        // The 8 is the length of "</level>", so the closing tag goes too and the XML stays well
        // formed.
        putOnDisc("bootmenu.xml", rest.erase(begin, end + 8 - begin));
        Restart();
        ASSERT_TRUE(ToProfiles());
        FindEverything();
        UIScreenManager::GetInstance()->TriggerNewScreen(EScreen_Main);
        ASSERT_TRUE(Go({Stop::Wait, "", nullptr}));
        for (const auto& [place, button] : kPlaces) {
            // One comparison checks both directions: the place left out must be hidden and the
            // others visible. Only the visible ones are pressed afterwards.
            EXPECT_EQ(Windows().IsElementVisible(Map(), button), place != missing) << place;
            if (place == missing) continue;
            ASSERT_TRUE(Go({Stop::Press, button, nullptr}) && Go({Stop::Back, "", nullptr, button}));
        }
    }
}

// By hand: one window after the other has lost its motion.
TEST_F(TourOfPoorDisc, GoesOnWithoutTheStoryboardsOfOneWindow) {
    // Runs a whole walk for each window, so it is skipped unless the variable is set. Its value
    // doesn't matter.
    if (!std::getenv("FUZZ_ROUNDS")) GTEST_SKIP();
    for (const auto& file : std::filesystem::directory_iterator("disc/ui")) {
        if (file.path().extension() != ".xaml") continue;
        SCOPED_TRACE(file.path().filename());
        // Each walk expects to make its profiles from nothing. This has to come before Rename,
        // whose Restart would otherwise read the saves of the round before.
        std::filesystem::remove_all(nandPath(""));
        Rename("x:Key", file.path().filename());
        WalkAll();
        // Takes the changed file away again, so the changes of the rounds don't add up.
        std::filesystem::remove(discPath(file.path().filename()));
    }
}

TEST_F(FrontProfiles, NamesAreTypedAndProfilesDeleted) {
    ASSERT_TRUE(ToProfiles() && Go({Stop::Press, "New_Profile0", "profileedit"}));
    // The step to the left turns the row by one place, so that its end stands in front: z comes
    // before a. It has to last through the change to symbols and back.
    ASSERT_TRUE(Go({Stop::Press, "ArrowLeft", "profileedit"}) && Go({Stop::Press, "Symbols", "profileedit"}));
    EXPECT_EQ(TextOf("Letter0"), "0");
    ASSERT_TRUE(Go({Stop::Press, "Symbols", "profileedit"}));
    EXPECT_EQ(TextOf("Letter0") + TextOf("Letter1"), "za");
    Tap(SDL_SCANCODE_BACKSPACE);
    for (const SDL_Scancode key : {SDL_SCANCODE_F, SDL_SCANCODE_P}) Tap(key);  // otherwise B and plus
    SDL_Event typed{.text = {.type = SDL_TEXTINPUT, .timestamp = 0, .windowID = 0, .text = "Zoë€ %Lena-12345"}};
    host::handleTypingEvent(typed);
    Tap(SDL_SCANCODE_SPACE);  // otherwise OK
    // Eight characters fit. The euro and percent signs are dropped, ë becomes the single byte EB,
    // and Z, o, ë, space, L, e, n, a fill the name, so nothing of -12345 gets in. The space bar
    // neither adds a character nor confirms.
    EXPECT_EQ(TextOf("ProfileName"), "Zo\xEB Lena");
    for (int letter = 0; letter < 8; ++letter) Tap(SDL_SCANCODE_BACKSPACE);
    typed.text = {.type = SDL_TEXTINPUT, .timestamp = 0, .windowID = 0, .text = "Fippa-1"};
    host::handleTypingEvent(typed);
    Frames(2);
    // Seven characters, so the hyphen and the digit fit this time. That shows it was the length
    // that kept them out above, not the characters.
    EXPECT_EQ(TextOf("ProfileName"), "Fippa-1");
    Tap(SDL_SCANCODE_RETURN);
    Frames(kSecond);

    Restart();
    ASSERT_TRUE(ToProfiles());
    EXPECT_EQ(TextOf("ProfileName0"), "Fippa-1");
    ASSERT_TRUE(Go({Stop::Press, "Delete0", "profilescreen"}));
    ASSERT_TRUE(Go({Stop::Press, "DeleteYes", "profilescreen", "New_Profile0"}));
    EXPECT_EQ(TextOf("ProfileName0"), "New");
}

TEST_F(FrontProfiles, ASlotThatCantBeReadIsLeftAloneAndTheGamePlayedWithoutSaving) {
    // A directory in place of the save file can be neither read nor overwritten as one. It must
    // still be there at the end.
    std::filesystem::create_directories(nandPath("Save000"));
    Restart();
    // Only the first two stops are taken, because OKButton leads to a question here and not into
    // the game.
    ASSERT_TRUE(ToProfiles() && Walk(std::span(kNewProfile).first(2)));
    ASSERT_TRUE(Go({Stop::Press, "OKButton", "profilescreen", "ContinueNoSave"}));
    // Stands for what an earlier player left in memory. A game begun without saving reads no file
    // that could replace it, so the start itself has to clear it.
    Settings::SetSaveDataValue("Finds", "OfThePlayerBefore", 1, PersistantData::ESDG_Full);
    ASSERT_TRUE(Go({Stop::Back, "", "profilescreen"}) && Go({Stop::Press, "ContinueNoSave", "EnForest11"}));
    EXPECT_TRUE(std::filesystem::is_directory(nandPath("Save000")));
    int found = 0;
    EXPECT_FALSE(Settings::GetSaveDataValue("Finds", "OfThePlayerBefore", found, PersistantData::ESDG_Full));
}

TEST_F(FrontProfiles, AProfileThatIsDamagedWhenItIsLoadedBeginsNoGame) {
    ASSERT_TRUE(BeginGame());
    Restart();
    ASSERT_TRUE(ToProfiles());
    // Cut only after the profiles were listed: the slot looks good in the list and fails when it
    // is loaded. Cut earlier, the damage could already show in the list and the loading wouldn't
    // be tested.
    std::filesystem::resize_file(nandPath("Save000"), 300);
    EXPECT_TRUE(Go({Stop::Press, "New_Profile0", "profilescreen", "New_Profile0"}));
    EXPECT_EQ(TextOf("ProfileName0"), "New");
}

TEST_F(FrontProfiles, TheNextProfileGetsNothingOfTheOneBefore) {
    ASSERT_TRUE(BeginGame());
    constexpr Stop kLeave[] = {{Stop::Plus, "", "PauseWindow"},
                               {Stop::Press, "Quit1", "PauseWindow"},
                               {Stop::Press, "LeaveYes", "titlestart"},
                               {Stop::Accept, "", "profilescreen"}};
    ASSERT_TRUE(Walk(kLeave) && Go({Stop::Press, "New_Profile1", "profileedit"}));
    // The first stop is skipped because the second ticket was pressed by hand instead.
    ASSERT_TRUE(Walk(std::span(kNewProfile).subspan(1)));
    FirstPlayer().score = 700;
    // Each round leaves the running game before it loads the next. The first goes from the profile
    // with 700 to the untouched one, which must show 0, and the second goes back and must find 700
    // again.
    for (const auto& [ticket, score] : {std::pair{"New_Profile0", 0u}, {"New_Profile1", 700u}}) {
        ASSERT_TRUE(Walk(kLeave) && Go({Stop::Press, ticket, "EnForest11"}));
        EXPECT_EQ(FirstPlayer().score, score) << ticket;
    }
}

TEST_F(FrontMenus, EachBarOfBrightnessIsFoundAgainAndTheHeroIsNotHealed) {
    ASSERT_TRUE(BeginGame() && Go({Stop::Plus, "", "PauseWindow"}));
    const auto* hero = Session::CSessionData::GetInstance()->GetPlayerCharacter(0);
    int level = Settings::Options::GetBrightnessLevel();
    for (int visit = 0; visit < 4; ++visit) {
        ASSERT_TRUE(Go({Stop::Press, "DisplayOptions1", "displayoptions"}));
        TapAccept();
        ASSERT_TRUE(Go({Stop::Back, "", "PauseWindow"}));
        // Each visit presses once and must raise the level by 2 to 4. If the window opened on
        // another bar than the one left before, the next step would start from there and miss this
        // range.
        EXPECT_NEAR(Settings::Options::GetBrightnessLevel() - level, 3, 1);
        level = Settings::Options::GetBrightnessLevel();
    }
    // Compares the pointers: the same character object must still be there after four visits, not
    // a new one with fresh health.
    EXPECT_EQ(Session::CSessionData::GetInstance()->GetPlayerCharacter(0), hero);
    ASSERT_TRUE(Go({Stop::Press, "DisplayOptions1", "displayoptions"}) &&
                Go({Stop::Press, "LeftArrow", "displayoptions"}));
    hands::key(SDL_SCANCODE_SPACE, true);
    // The key is held and not tapped, so the bar has to repeat by itself and stop at 0, the lower
    // end.
    Frames(3 * kSecond);
    EXPECT_EQ(Settings::Options::GetBrightnessLevel(), 0) << "held down";
    // Later tests shouldn't start with the darkest picture.
    Settings::Options::ResetGameSettingsToDefault();
}

TEST_F(FrontMenus, ThePauseGivesThePlaceItsSoundBack) {
    ASSERT_TRUE(BeginGame());
    Audio::Manager& audio = *Audio::Manager::Instance();
    const auto* byTheWater = audio.GetMixerSettings("Lake");
    audio.SetMixerSettings(byTheWater, false, true);
    ASSERT_TRUE(Go({Stop::Plus, "", "PauseWindow"}));
    EXPECT_EQ(audio.GetCurrentMixer()->name, "UI");
    ASSERT_TRUE(Go({Stop::Plus, "", "EnForest11"}));
    // Compares the pointer, not the name: the settings that were active before the pause must come
    // back, not just some for the place.
    EXPECT_EQ(audio.GetCurrentMixer(), byTheWater);
}

TEST_F(FrontMenus, TheSecondPlayerPausesWithHisOwnRemoteAndDropsOut) {
    ASSERT_TRUE(BeginGame());
    host::remote(1).connected = host::remote(1).nunchuk = true;
    // Lets go, presses for two frames and lets go again. The first release makes each call a new
    // press even when the same button came before, and the second at the end gives the window time
    // to follow.
    const auto second = [](uint16_t buttons) {
        for (const uint16_t held : {uint16_t{0}, buttons, uint16_t{0}}) {
            host::remote(1).buttons = held;
            Frames(held ? 2 : kSecond);
        }
    };
    const Session::CSessionData& session = *Session::CSessionData::GetInstance();
    // The first plus brings the second player in, and only the next one pauses.
    second(WPAD_BUTTON_PLUS);
    ASSERT_TRUE(session.GetPlayerCharacter(1));
    second(WPAD_BUTTON_PLUS);
    TapAccept();
    // Had the first player's accept been heard, it would have pressed Resume and closed the
    // window.
    ASSERT_EQ(Where() + Focused(1), "PauseWindowResume") << "the first player isn't heard";
    for (int row = 0; row < 4; ++row) second(WPAD_BUTTON_DOWN);
    // The first A on Quit asks, with LeaveNo in focus. The second A answers no and has to come
    // back to Quit.
    for (const char* focus : {"LeaveNo", "Quit"}) {
        second(WPAD_BUTTON_A);
        EXPECT_EQ(Focused(1), focus);
    }
    // Four steps up reach the top from any row, and one down is then the second row, with which
    // this player drops out.
    for (int row = 0; row < 4; ++row) second(WPAD_BUTTON_UP);
    second(WPAD_BUTTON_DOWN);
    Photograph("second");
    second(WPAD_BUTTON_A);
    EXPECT_EQ(Where(), "EnForest11");
    EXPECT_FALSE(session.GetPlayerCharacter(1));
    EXPECT_TRUE(Go({Stop::Plus, "", "PauseWindow", "Resume1"}) && Go({Stop::Plus, "", "EnForest11"}));

    // His remote is lost for good while he is at the options.
    second(WPAD_BUTTON_PLUS);
    ASSERT_TRUE(session.GetPlayerCharacter(1));
    second(WPAD_BUTTON_PLUS);
    second(WPAD_BUTTON_DOWN);
    second(WPAD_BUTTON_DOWN);
    second(WPAD_BUTTON_A);
    ASSERT_EQ(Where(), "displayoptions");
    host::remote(1).connected = false;
    Frames(kSecond);
    // With the second remote gone, the first player must be able to take over the window that the
    // other one opened. His plus brings the focus to Back, and he can leave from there.
    EXPECT_TRUE(Go({Stop::Plus, "", "displayoptions", "Back"}) && Go({Stop::Accept, "", "PauseWindow"}));
    EXPECT_TRUE(Go({Stop::Press, "Resume1", "EnForest11"}));
    EXPECT_FALSE(session.GetPlayerCharacter(1));
}

TEST_F(FrontSummaries, TheSummaryCountsAndAWonLevelIsKeptWheneverTheProgramEnds) {
    ASSERT_TRUE(BeginGame());
    FirstPlayer().score = 5000;
    FirstPlayer().enemiesKilled = 12;
    FirstPlayer().crystalShardsRed = 46;
    Session::SharedData& finds = *Session::CSessionData::GetInstance()->GetSharedData();
    finds.eggs = finds.bestEggs = 8;
    finds.jigsawPieces = 5;
    finds.goldenEggs = 1;
    ASSERT_TRUE(Go({Stop::Message, "ShowSummaryScreen", "summaryscreen"}));
    // Neither an early accept nor a second message may close the window or count anything twice.
    // The enemies give 12 x 100 = 1,200, so the score ends at 5,000 + 1,200 = 6,200. Counted twice
    // it would be 7,400.
    TapAccept();
    RWS::SendMsg("ShowSummaryScreen");
    EXPECT_EQ(TextOf("enemies_totalpickups") + " " + TextOf("ui_summary_enemies_dyn"), "12 x 100 1,200");
    Frames(8 * kSecond);
    Photograph("counted");
    // Three numbers in a row: 46 crystals, 8 eggs and 5 jigsaw pieces.
    EXPECT_EQ(TextOf("crystals_totalpickups") + TextOf("eggs_totalpickups") + TextOf("jigsaws_totalpickups"), "4685");
    EXPECT_EQ(TextOf("ui_summary_score_dyn"), "6,200");
    TapAccept();
    Photograph("lit");

    // Nothing is waited for between the last accept and the Restart, so the won level must have
    // been stored by then.
    Restart();
    ASSERT_TRUE(Continue());
    EXPECT_TRUE(FirstLevel().GetLevelFinished());
    EXPECT_EQ(FirstLevel().GetTopScore(), 6200);
    EXPECT_EQ(FirstLevel().GetNumCollectedEggs(), 8);

    ASSERT_TRUE(Go({Stop::Wait, "", nullptr, "Location1"}) && Go({Stop::Press, "Location0", nullptr}));
    Frames(2 * kSecond);
    Photograph("card");
    EXPECT_EQ(TextOf("Score") + " " + TextOf("EggCount"), "6,200 8/8");
    // Only one level has been won, so the total is its score.
    EXPECT_TRUE(TextOf("Totaltext").ends_with(" 6,200"));

    // All eight eggs open a puzzle.
    RWS::SendMsg("MsgButtonOnClick", const_cast<char*>("MapEggButton"));
    EXPECT_TRUE(Go({Stop::Wait, "", "slidingpuzzle"}) && Go({Stop::Back, "", nullptr}));
}

TEST_F(FrontSummaries, ATrialsSummaryShowsTheTimeThatWasGathered) {
    using namespace UIComponents;
    ASSERT_TRUE(BeginGame());
    for (sSurvivalTime clock : {sSurvivalTime{eSurvivalTime_AddInitialToCurrent, 130.4f},
                                {eSurvivalTime_UpdateSubtractRemaining, 5},
                                {eSurvivalTime_UpdateSubtractRemaining, 5}}) {
        RWS::SendMsg(SurvivalTimeMsgStr, &clock);
    }
    ASSERT_TRUE(Go({Stop::Wait, "", "DiveziVarozeSummaryScreen"}));
    // The second update repeats the remaining 5 seconds and must not subtract them again: 130.4 -
    // 5 = 125.4, shown as 02:05 and kept as 125. Subtracted twice it would be 120.4, shown as
    // 02:00.
    EXPECT_EQ(TextOf("ui_summary_totaltime_dyn"), "02:05");
    EXPECT_TRUE(Go({Stop::Accept, "", nullptr}));
    EXPECT_EQ(FirstLevel().GetSurvivalTime(), 125);
}

TEST_F(FrontSummaries, TheLastSummaryLeadsThroughTheCreditsAndDoesNotComeAgain) {
    ASSERT_TRUE(BeginGame());
    FirstPlayer().score = 1234;
    ASSERT_TRUE(Go({Stop::Message, "ShowEndSummaryScreen", "EndSummaryScreen"}));
    EXPECT_EQ(TextOf("FinalPercentage") + " " + TextOf("ui_summary_score_dyn1"), "0.0% 1,234");
    TapAccept();
    Frames(kSecond);
    Photograph("rating");
    if (RWS::FileSystem::Exists("FMV/creditmovie.mo")) {
        // Back must not end the credits. Only the accept further down does.
        ASSERT_TRUE(Go({Stop::Accept, "", "credits"}) && Go({Stop::Back, "", "credits"}));
        Frames(10 * kSecond);
        Photograph("roll");
        EXPECT_TRUE(HUD::Credits::IsPlaying());
    }
    EXPECT_TRUE(Go({Stop::Accept, "", nullptr}));
    EXPECT_FALSE(HUD::Credits::IsPlaying());
}

TEST_F(FrontMenus, WhoWakesUpBeforeTheTitlesFilmHearsTheMenusAgain) {
    UIScreenManager::GetInstance()->TriggerNewScreen(EScreen_Start);
    ASSERT_TRUE(Go({Stop::Wait, "", "titlestart"}));
    const auto mixer = [] { return Audio::Manager::Instance()->GetCurrentMixer()->name; };
    // Waits for the film for at most 31 seconds of frames, so if it doesn't start, the next check
    // fails and the test doesn't hang.
    for (int frame = 0; frame < 31 * kSecond && mixer() == "UI"; ++frame) Frames();
    EXPECT_EQ(mixer(), "FMV");
    ASSERT_TRUE(Go({Stop::Accept, "", "profilescreen"}));
    EXPECT_EQ(mixer(), "UI");
}

TEST_F(FrontMenus, TheMainMenuAsksBeforeItLeadsToTheTitle) {
    ASSERT_TRUE(ToProfiles());
    UIScreenManager::GetInstance()->TriggerNewScreen(EScreen_PrimalPad);
    constexpr Stop kMenu[] = {
        {Stop::Wait, "", "primalpad", "DisplayOptions"},
        {Stop::Press, "AudioOptions", "audiooptions"},
        {Stop::Plus, "", "primalpad"},
        {Stop::Press, "QuitGame", "primalpad", "QuitNo"},
        {Stop::Press, "QuitNo", "primalpad", "QuitGame"},
        {Stop::Press, "QuitGame", "primalpad"},
        {Stop::Press, "QuitYes", "titlestart"},
    };
    EXPECT_TRUE(Walk(kMenu));
}

TEST_F(FrontMenus, TheMapStartsNothingThatIsNotOnTheDiscAndComesBackBehindTheCredits) {
    ASSERT_TRUE(ToProfiles());
    ProgressTracking::CGameStatTracker::GetInstance()->UnlockAllLevels();
    UIScreenManager::GetInstance()->TriggerNewScreen(EScreen_FrontEndDisabled);
    UIScreenManager::GetInstance()->TriggerNewScreen(EScreen_Main);
    for (int frame = 0; frame < 20 * kSecond && Where() != Map(); ++frame) Frames();
    // Sends the clicks directly, for places whose buttons can't be pressed. The copies are strings
    // because the message takes a writable pointer. The Wait that follows finds the map only if
    // none of them started anything.
    for (std::string event : {"L2", "Location17", "TT1", "gotolevel"}) RWS::SendMsg("MsgButtonOnClick", event.data());
    Frames(kSecond);
    constexpr Stop kCredits[] = {{Stop::Wait, "", nullptr},
                                 {Stop::Press, "NavOptions", "primalpad"},
                                 {Stop::Press, "Credits", "credits"},
                                 {Stop::Accept, "", nullptr}};
    // Without the film the walk stops after primalpad, before Credits is pressed.
    EXPECT_TRUE(Walk(std::span(kCredits).first(RWS::FileSystem::Exists("FMV/creditmovie.mo") ? 4 : 2)));
}
