// The magic lantern over a disc with as many films as a test wants, each a second long.
#include <fstream>

#include "game/ProgressTracking/CGameStatTracker.h"
#include "game/UI/MoviePlayer/Clip.h"
#include "game/UI/Screens/Films/FMV_Movies_Strings.h"
#include "game/UI/Screens/Films/FMV_Viewer.h"
#include "tests/game/front/TourGame.h"
#include "tools/assets/pictures/FilmWriter.h"

namespace {

// Tests the film list on a disc whose films are written here. PutFilms swaps the disc's folder for
// a copy with its own FMV folder and restarts the game, OpenList brings up the list, and Watch
// notes which films begin until the list is back. Line and film differ by how far the list is
// scrolled, so the tests press a line and read the number of the film that plays.
class FilmViewer : public TourGame {
protected:
    explicit FilmViewer(Hand hand = Keys) : TourGame(hand) {}

    void PutFilms(int count) {
        const std::filesystem::path folder = discPath("").parent_path();
        // The folder is a link to the shared disc. Its target has to be read before the link is
        // removed, and removing the link leaves the target as it is. The rest is copied, so tests
        // can delete and damage films without touching the shared disc.
        const std::filesystem::path disc = std::filesystem::canonical(folder);
        std::filesystem::remove(folder);
        std::filesystem::create_directories(folder / "FMV");
        for (const auto& entry : std::filesystem::directory_iterator(disc)) {
            if (entry.path().filename() == "FMV") continue;
            std::filesystem::copy(entry, folder / entry.path().filename(), std::filesystem::copy_options::recursive);
        }
        // One grey picture, repeated for as many frames as a second has. All films get the same
        // bytes.
        const std::vector<uint8_t> grey = assets::EncodeFilmPicture(std::vector<uint32_t>(16 * 16, 0x808080), 16, 80);
        const auto film = assets::WriteFilm({.width = 16, .height = 16}, std::vector(kSecond, grey), {{}});
        for (int number = 0; number < count; ++number) {
            std::ofstream(FileOf(number), std::ios::binary)
                .write(reinterpret_cast<const char*>(film.data()), film.size());
        }
        // The films on the disc are counted anew only after a restart.
        Restart();
    }
    std::filesystem::path FileOf(int film) const { return discPath(FMV_Movies_Strings::pathsToMovies(film).substr(1)); }

    // With all levels won but the last.
    bool OpenList() {
        Frames(10);
        ProgressTracking::CGameStatTracker::GetInstance()->UnlockAllLevels();
        UIScreenManager::GetInstance()->TriggerNewScreen(EScreen_FMV_Viewer);
        return Go({Stop::Wait, "", kList});
    }
    bool Go(Stop stop) { return Walk({&stop, 1}); }
    static FMV_Viewer& Viewer() {
        return static_cast<FMV_Viewer&>(*UIScreenManager::GetInstance()->GetUIScreenByID(EScreen_FMV_Viewer));
    }
    // Which line shows something, and how many do.
    static int CountLines() {
        int lines = 0;
        // The list has ten lines at most, however many films there are.
        for (int line = 0; line < 10; ++line) {
            lines += Windows().IsElementVisible(kList, ("LevelButton" + std::to_string(line)).c_str());
        }
        return lines;
    }
    // The films that have begun until the list is back, "0 1 2".
    std::string Watch() {
        std::string films;
        bool plays = false;
        // The list is still up for a moment after the press, so for the first 7/3 seconds seeing
        // it doesn't end the wait. After 60 seconds it gives up, and the test fails instead of
        // hanging.
        for (int frame = 0; frame < 60 * kSecond && (frame < 7 * kSecond / 3 || Where() != kList); ++frame) {
            Frames();
            // A film is noted in the frame in which playing begins. Two in a row count as two
            // because nothing plays for at least a frame between them.
            const bool played = std::exchange(plays, Movie::GetPlayerActive());
            if (plays && !played) films += std::to_string(Viewer().GetCurrentPlayingFMVId()) + " ";
        }
        return films + Where();
    }

    static constexpr char kList[] = "FMVViewerScreen";
};

template <TourGame::Hand hand>
class WithHand : public FilmViewer {
protected:
    WithHand() : FilmViewer(hand) {}
    void UseAll() {
        PutFilms(12);
        ASSERT_TRUE(OpenList());
        EXPECT_EQ(CountLines(), 10);
        // Down, up, and into the list again.
        EXPECT_TRUE(Go({Stop::Press, "DownArrow", kList}) && Go({Stop::Press, "DownArrow", kList}));
        EXPECT_TRUE(Go({Stop::Press, "DownArrow", kList}) && Go({Stop::Press, "UpArrow", kList}));
        EXPECT_TRUE(Go({Stop::Press, "LevelButton9", kList}));
        EXPECT_EQ(Viewer().GetCurrentPlayingFMVId(), 10);
        EXPECT_EQ(Watch(), "10 FMVViewerScreen");
        EXPECT_EQ(CountLines(), 10);
        // By mouse the focus isn't checked.
        if constexpr (hand != Mouse) {
            EXPECT_EQ(Focused(), "LevelButton9");
        }
        EXPECT_TRUE(Go({Stop::Back, "", Map()}));
    }
};

}  // namespace

using FilmViewerByMouse = WithHand<TourGame::Mouse>;
using FilmViewerByKeys = WithHand<TourGame::Keys>;
using FilmViewerByPad = WithHand<TourGame::Pad>;

TEST_F(FilmViewerByMouse, ScrollsPlaysAndComesBack) { UseAll(); }
TEST_F(FilmViewerByKeys, ScrollsPlaysAndComesBack) { UseAll(); }
TEST_F(FilmViewerByPad, ScrollsPlaysAndComesBack) { UseAll(); }

TEST_F(FilmViewer, OffersAsManyFilmsAsTheStoryHasShownAndTheDiscHas) {
    // Pairs of levels won and films offered. The number stops growing at 55, and a level count of
    // 20 offers none.
    static constexpr struct { int level, offered; } kLevels[] = {{0, 5}, {1, 6}, {3, 12}, {17, 55}, {18, 55}, {20, 0}};
    PutFilms(FMV_Movies_Strings::noOfAllMovies);
    for (const auto& [level, offered] : kLevels) {
        Viewer().NoOfLevelsAlreadyCompleted(level);
        EXPECT_EQ(Viewer().GetNumOffered(), offered) << level;
    }
    // One of the five films offered at level 0 is taken off the disc, which leaves four.
    std::filesystem::remove(FileOf(1));
    Restart();
    Viewer().NoOfLevelsAlreadyCompleted(0);
    EXPECT_EQ(Viewer().GetNumOffered(), 4);
}

TEST_F(FilmViewer, AHeldArrowScrollsFiveLinesASecond) {
    PutFilms(30);
    // At the top the arrow up does nothing. The click down scrolls by one and leaves the focus on
    // that arrow, so the held key works on it. Its press scrolls by one more and the two seconds
    // by 2 * 5, which puts film 1 + 1 + 10 = 12 on the first line.
    ASSERT_TRUE(OpenList() && Go({Stop::Press, "UpArrow", kList}) && Go({Stop::Press, "DownArrow", kList}));
    hands::key(SDL_SCANCODE_SPACE, true);
    Frames(2 * kSecond);
    hands::key(SDL_SCANCODE_SPACE, false);
    ASSERT_TRUE(Go({Stop::Press, "LevelButton0", kList}));
    EXPECT_EQ(Viewer().GetCurrentPlayingFMVId(), 12) << "two clicks, and two seconds";
}

TEST_F(FilmViewer, PlaysAllUntilTwoButtonsSkip) {
    PutFilms(3);
    ASSERT_TRUE(OpenList());
    EXPECT_EQ(CountLines(), 3);
    ASSERT_TRUE(Go({Stop::Press, "AllButton", kList}));
    EXPECT_EQ(Watch(), "0 1 2 FMVViewerScreen");

    ASSERT_TRUE(Go({Stop::Press, "AllButton", kList}));
    while (!(Movie::GetPlayerActive() && Viewer().GetCurrentPlayingFMVId() == 1)) Frames();
    // The second time round it waits until film 1 is running, so that there is a film before and
    // one after the skip.
    Frames(5);
    hands::key(SDL_SCANCODE_F, true);
    Frames(3);
    // F is still down, so now both buttons are held together.
    hands::key(SDL_SCANCODE_SPACE, true);
    Frames(3);
    EXPECT_FALSE(Movie::GetPlayerActive());
    hands::key(SDL_SCANCODE_F, false);
    hands::key(SDL_SCANCODE_SPACE, false);
    // No film begins any more: the skip ends the whole row and not just film 1.
    EXPECT_EQ(Watch(), "FMVViewerScreen");
}

// Of three films one has gone since the list was made, and one is damaged.
TEST_F(FilmViewer, AFilmThatCantBePlayedLeavesNobodyInTheDark) {
    PutFilms(3);
    ASSERT_TRUE(OpenList());
    // Both are spoilt after the list was opened, so AllButton still sets out to play them.
    std::filesystem::resize_file(FileOf(0), 10);
    std::filesystem::remove(FileOf(1));
    ASSERT_TRUE(Go({Stop::Press, "AllButton", kList}));
    // Whether the damaged film counts as begun is left open. The last one has to play, and the
    // list has to come back.
    EXPECT_TRUE(Watch().ends_with("2 FMVViewerScreen"));
}
