// What players do to the menus, and what discs may lack: nobody ever waits for good. FUZZ_ROUNDS asks for more than
// there is time for in each build.
#include <random>

#include "game/Objects/CrystalConsole/JigsawPuzzleScreen.h"
#include "game/Objects/Settings/Options.h"
#include "tests/game/front/TourGame.h"

namespace {

// Presses buttons at random from twelve screens and expects a way home each time. Then it plays a
// fixed course, cuts it off after a random number of frames and expects what was seen finished to
// be there after a restart. The random numbers are seeded with the number of the walk or round, so
// a failure can be repeated. FUZZ_ROUNDS replaces the usual count of both, and text that isn't a
// number reads as 0, which runs no round.
int GetRounds(int usual) {
    const char* rounds = std::getenv("FUZZ_ROUNDS");
    return rounds ? std::atoi(rounds) : usual;
}

template <TourGame::Hand hand>
class AtRandom : public TourGame {
protected:
    AtRandom() : TourGame(hand) {}

    // From all over the game, with everything unlocked.
    void WanderAbout(int firstWalk) {
        // Twelve walks in a row begin once at each of these, whatever the first one's number is.
        constexpr EScreen kBegin[] = {EScreen_Main,           EScreen_CharSelect,    EScreen_TilePuzzleSelect,
                                      EScreen_PrimalPad,      EScreen_JigsawPuzzle,  EScreen_TilePuzzle,
                                      EScreen_Vanity,         EScreen_FMV_Viewer,    EScreen_JigsawPuzzleSelect,
                                      EScreen_CrystalConsole, EScreen_ProfileSelect, EScreen_Credits};
        ASSERT_TRUE(BeginGame());
        // Together with FUZZ_ROUNDS this repeats a single walk: FUZZ_FIRST=7 and FUZZ_ROUNDS=1 run
        // walk 7 by keys and 1007 by pad.
        if (const char* first = std::getenv("FUZZ_FIRST")) firstWalk += std::atoi(first);
        for (int walk = firstWalk; walk < firstWalk + GetRounds(12); ++walk) {
            std::mt19937 random(walk);
            FindEverything();
            // The second remote is away for two walks and there for the next two: 0 and 1 without
            // it, 2 and 3 with it.
            host::remote(1).connected = host::remote(1).nunchuk = walk / 2 % 2;
            UIScreenManager::GetInstance()->GetTilePuzzleScreen()->SetPuzzleId(TilePuzzleNames::eThumbID_PAVRINUS);
            UIScreenManager::GetInstance()->TriggerNewScreen(kBegin[walk % std::size(kBegin)]);
            // Anything from no frame to almost three seconds, so the presses may begin while the
            // screen is still on its way.
            Frames(random() % (3 * kSecond));
            PressAnything(random);
            // The way home is the first player's alone.
            host::remote(1).connected = host::remote(1).nunchuk = false;
            ASSERT_TRUE(FindsHome()) << "walk " << walk << ", at " << Where() << " with " << Focused();
        }
        Settings::Options::ResetGameSettingsToDefault();  // he may have found the menu
    }

private:
    void PressAnything(std::mt19937& random) {
        // Each row holds one press for the keyboard, the pad and the second remote. Accept has
        // three of the nine rows, so a third of the presses go deeper into the menus.
        constexpr struct {
            SDL_Scancode key;
            SDL_GameControllerButton button;
            uint16_t second;
        } kPresses[] = {{SDL_SCANCODE_SPACE, SDL_CONTROLLER_BUTTON_A, WPAD_BUTTON_A},
                        {SDL_SCANCODE_SPACE, SDL_CONTROLLER_BUTTON_A, WPAD_BUTTON_A},
                        {SDL_SCANCODE_SPACE, SDL_CONTROLLER_BUTTON_A, WPAD_BUTTON_PLUS},
                        {SDL_SCANCODE_F, SDL_CONTROLLER_BUTTON_B, WPAD_BUTTON_B},
                        {SDL_SCANCODE_ESCAPE, SDL_CONTROLLER_BUTTON_START, WPAD_BUTTON_PLUS},
                        {SDL_SCANCODE_LEFT, SDL_CONTROLLER_BUTTON_DPAD_LEFT, WPAD_BUTTON_LEFT},
                        {SDL_SCANCODE_RIGHT, SDL_CONTROLLER_BUTTON_DPAD_RIGHT, WPAD_BUTTON_RIGHT},
                        {SDL_SCANCODE_UP, SDL_CONTROLLER_BUTTON_DPAD_UP, WPAD_BUTTON_UP},
                        {SDL_SCANCODE_DOWN, SDL_CONTROLLER_BUTTON_DPAD_DOWN, WPAD_BUTTON_DOWN}};
        for (int press = 0; press < 40; ++press) {
            const auto& [key, button, second] = kPresses[random() % std::size(kPresses)];
            // In one press out of three the second remote's button is down during the first
            // player's tap, so the two come together.
            if (random() % 3 == 0) host::remote(1).buttons = second;
            Tap(key, button);
            host::remote(1).buttons = 0;
            Frames(random() % 12);
        }
    }
};

class Closing : public TourGame {
protected:
    // What the player has seen finished.
    struct Seen {
        bool summary = false, puzzle = false, secondProfile = false;
    };

    // The course can be broken off by ProgramEnds in any frame. Seen belongs to the caller, so the
    // flags raised until then outlive the exception and say what has to be found later.
    void Play(Seen& seen) {
        Frames(10);
        ToProfiles();
        Walk(kNewProfile);
        RWS::SendMsg("ShowSummaryScreen");
        // Looks after each frame and raises the flag before the next one runs. A close right after
        // the summary appears therefore already counts the level as won.
        for (; !seen.summary; Frames()) seen.summary = Where() == "summaryscreen";
        Go({Stop::Accept, "", nullptr});
        FindEverything();
        UIScreenManager::GetInstance()->GetJigsawPuzzleScreen()->SetPuzzleId(JisawPuzzleNames::eThumbID(0));
        UIScreenManager::GetInstance()->TriggerNewScreen(EScreen_JigsawPuzzle);
        Go({Stop::Wait, "", "jigsawpuzzle"});
        SolveJigsaw();
        seen.puzzle = true;
        Frames(2 * kSecond);
        Go({Stop::Back, "", nullptr});
        ToProfiles();
        Go({Stop::Press, "New_Profile1", "profileedit"});
        // The first stop of a new profile is left out, because the line above has pressed the
        // second ticket instead.
        Walk(std::span(kNewProfile).subspan(1));
        seen.secondProfile = true;
        Go({Stop::Plus, "", "PauseWindow"});
        Go({Stop::Press, "Quit1", "PauseWindow"});
        Go({Stop::Press, "LeaveYes", "titlestart"});
    }
    void ExpectProfile(const char* ticket, bool won, bool solved) {
        // A profile that has won nothing has to land in the first level, EnForest11.
        ASSERT_TRUE(ToProfiles() && Go({Stop::Press, ticket, won ? nullptr : "EnForest11"})) << ticket;
        const UIScreenManager& screens = *UIScreenManager::GetInstance();
        const auto* level = ProgressTracking::CGameStatTracker::GetInstance()->GetLevelStats("EnForest1");
        EXPECT_EQ(level->GetLevelFinished(), won) << ticket;
        EXPECT_EQ(screens.IsJigsawPuzzleComplete(0), solved) << ticket;
    }

private:
    static void SolveJigsaw() {
        JigsawPuzzle& jigsaw = *UIScreenManager::GetInstance()->GetJigsawPuzzleScreen()->GetJigsawPuzzle();
        // Eight pieces in two rows of four: piece 5 goes to column 1 and row 1, that is to 370 and
        // 142. The puzzle is updated once with the piece grabbed and once after it is let go, so
        // it sees a drop at the new place.
        for (int piece = 0; piece < 8; ++piece) {
            const std::string name = "ImageTile" + std::to_string(piece);
            Plova::Button& button = *Windows().FindElement("jigsawpuzzle", name.c_str())->GetAsButton();
            button.m_Grabbed = true;
            jigsaw.Update("jigsawpuzzle");
            Windows().SetMargin("jigsawpuzzle", name.c_str(), 270.0f + 100 * (piece % 4), 60.0f + 82 * (piece / 4));
            button.m_Grabbed = false;
            jigsaw.Update("jigsawpuzzle");
        }
    }
};

}  // namespace

using AtRandomByKeys = AtRandom<TourGame::Keys>;
using AtRandomByPad = AtRandom<TourGame::Pad>;

TEST_F(AtRandomByKeys, NoPressesLeadToADeadEnd) { WanderAbout(0); }
TEST_F(AtRandomByPad, NoPressesLeadToADeadEnd) { WanderAbout(1000); }

TEST_F(Closing, AtAnyTimeLosesNothingThatWasSeenFinished) {
    int frames = 0;
    {
        Seen seen;
        const int begin = host::frame();
        // The first run isn't cut off. It measures how many frames the course takes, and the
        // closing moments are drawn from that length.
        Play(seen);
        frames = host::frame() - begin;
    }
    for (int round = 0; round < GetRounds(4); ++round) {
        // Each round starts with nothing saved, or it would find the profiles of the last one.
        std::filesystem::remove_all(nandPath(""));
        Restart();
        Seen seen;
        // Between 1 and the whole length. 0 is left out, as it is what lifts the limit below.
        const int last = 1 + std::mt19937(round)() % frames;
        EndAfter(last);
        try {
            Play(seen);
        } catch (const ProgramEnds&) {
        }
        // The limit has to be lifted before the restart, or the checks could be cut off as well.
        EndAfter(0);
        Restart();
        SCOPED_TRACE("closed after " + std::to_string(last) + " frames");
        // A round closed before the summary has nothing to check. The second profile must show
        // neither the level nor the puzzle, although the first has both.
        if (seen.summary) ExpectProfile("New_Profile0", true, seen.puzzle);
        if (seen.secondProfile) ExpectProfile("New_Profile1", false, false);
    }
}
