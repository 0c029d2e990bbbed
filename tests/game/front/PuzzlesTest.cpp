/*
 * Plays the sliding and jigsaw puzzles in the real program, from the console that leads to them
 * down to the bytes of their saved record. Most tests set the finds that unlock a puzzle, open its
 * screen directly, and move the pieces either through the puzzle's own methods or with a real
 * pointer. Sliding puzzles are solved by repeating their shuffle from the same random state and
 * undoing its moves, so the order in which that state is read and used matters. What is solved
 * goes into the profile's record, which has to survive a restart and stay out of other profiles.
 */
#include <algorithm>
#include <array>
#include <numeric>
#include <random>

#include "game/Objects/CrystalConsole/CrystalConsole.h"
#include "game/Objects/CrystalConsole/JigsawPuzzleScreen.h"
#include "game/Objects/CrystalConsole/TilePuzzleScreen.h"
#include "game/Objects/Settings/Options.h"
#include "game/PersistantData/SaveDataValue.h"
#include "game/ProgressTracking/CGameStatTracker.h"
#include "game/UI/MenuUtils.h"
#include "game/misc/Rand.h"
#include "tests/game/front/TourGame.h"

namespace {

using PuzzleData = std::array<uint8_t, 474>;
// The record has 42 sliding puzzles of 10 bytes and then 18 jigsaws of 3 bytes: 420 + 54 = 474.
constexpr int kJigsaws = 420;  // where they begin

class PuzzleGame : public TourGame {
protected:
    explicit PuzzleGame(Hand hand = Keys) : TourGame(hand) {}

    static UIScreenManager& Screens() { return *UIScreenManager::GetInstance(); }
    static TilePuzzle& Tiles() { return *Screens().GetTilePuzzleScreen()->GetTilePuzzle(); }
    static JigsawPuzzle& Jigsaws() { return *Screens().GetJigsawPuzzleScreen()->GetJigsawPuzzle(); }

    // Sets the counts and doesn't add to them, so a later call with zeros takes finds back.
    static void Find(const char* level, int eggs, int goldenEggs, int pieces) {
        auto* stats = ProgressTracking::CGameStatTracker::GetInstance()->GetLevelStats(level);
        stats->SetNumCollectedEggs(eggs);
        stats->SetNumCollectedGoldenEggs(goldenEggs);
        stats->SetNumCollectedJigsawPieces(pieces);
    }

    static PuzzleData Saved() {
        PuzzleData record{};
        int size = record.size();
        EXPECT_TRUE(Settings::GetSaveDataValueCustom("CC_Container", "PuzzleData", record.data(), size,
                                                     PersistantData::ESDG_Full));
        EXPECT_EQ(size, 474);
        return record;
    }

    // Goes to a screen without pressing any button on the way. Walk then waits until it is there
    // and checks its focus, its system menu and its music as at any other stop.
    bool Open(EScreen screen, const char* window) {
        Frames(10);
        Screens().TriggerNewScreen(screen);
        return Go({Stop::Wait, "", window});
    }
    bool OpenJigsaw(int puzzle) {
        // The id comes first, because the screen builds the puzzle that is set when it opens.
        Screens().GetJigsawPuzzleScreen()->SetPuzzleId(JisawPuzzleNames::eThumbID(puzzle));
        return Open(EScreen_JigsawPuzzle, "jigsawpuzzle");
    }
    bool OpenTiles(int puzzle) {
        Screens().GetTilePuzzleScreen()->SetPuzzleId(TilePuzzleNames::eThumbID(puzzle));
        return Open(EScreen_TilePuzzle, "slidingpuzzle");
    }

    static std::string NameOfPiece(int piece) { return "ImageTile" + std::to_string(piece); }
    // Two rows of four: piece 5 is in column 1 of row 1, at 270 + 100 = 370 and 60 + 82 = 142.
    static RwV2d PlaceOfPiece(int piece) { return {270.0f + 100 * (piece % 4), 60.0f + 82 * (piece / 4)}; }
    static RwV2d MarginOf(const char* window, const std::string& element) {
        RwV2d place{0, 0};
        Windows().GetMargin(window, element.c_str(), place.x, place.y);
        return place;
    }
    // Returns where it lies then.
    RwV2d Drop(int piece, RwV2d at) {
        // Imitates a drag without a pointer. The puzzle learns of it from the button's flag, so it
        // needs one update while the piece is held and another after the release, which decides
        // whether the piece snaps or goes back. The jigsaw's window has to be open, as the button
        // is taken from it.
        const std::string name = NameOfPiece(piece);
        Plova::Button& button = *Windows().FindElement("jigsawpuzzle", name.c_str())->GetAsButton();
        button.m_Grabbed = true;
        Jigsaws().Update("jigsawpuzzle");
        Windows().SetMargin("jigsawpuzzle", name.c_str(), at.x, at.y);
        button.m_Grabbed = false;
        Jigsaws().Update("jigsawpuzzle");
        return MarginOf("jigsawpuzzle", name);
    }
    void SolveJigsaw() {
        for (int piece = 0; piece < 8; ++piece) Drop(piece, PlaceOfPiece(piece));
    }

    // The tiles to click, from the first.
    static std::vector<int> WayBack(int puzzle, uint32_t randomAtShuffle) {
        // Repeats the shuffle on a board of its own, beginning with the random state that the real
        // one began with, and notes which tile each step moved. As every new move goes to the
        // front, the list undoes the shuffle when it is clicked from its beginning.
        const uint32_t now = std::exchange(RWS::g_randState, randomAtShuffle);
        TilePuzzle::Thumbnail board;
        std::iota(board.mTileOrder, board.mTileOrder + 8, int8_t{0});
        std::vector<int> moved;
        int before = -1;
        // The repetition runs for at least ten moves, then until its board equals the one on the
        // screen.
        while (moved.size() < 10 ||
               !std::ranges::equal(board.mTileOrder, Tiles().GetThumbSaveData(puzzle).mTileOrder)) {
            const auto empty = std::ranges::find(board.mTileOrder, TilePuzzle::kEmpty);
            before = board.DoRandomShuffle(before);
            // The iterator still points at the old gap, which now holds the tile that slid into
            // it: if tile 5 moved, 5 is read here.
            moved.insert(moved.begin(), *empty);
            // Without a match the boards have parted, and the empty list tells the caller so.
            if (moved.size() > 100) return {};
        }
        RWS::g_randState = now;
        return moved;
    }
};

// The same tour for each kind of hand: the stops name buttons, and the base class turns them into
// pointing, keys or pad presses.
template <TourGame::Hand hand>
class Workbench : public PuzzleGame {
protected:
    Workbench() : PuzzleGame(hand) {}

    void VisitAll() {
        // The focus has to return to the button of the puzzle that was left, not to the first one.
        constexpr Stop kTiles[] = {
            {Stop::Press, "Tiles", "titlepuzzleselect", "ThumbButton0"},
            {Stop::Press, "ThumbButton4", "titlepuzzleselect"},  // closed
            {Stop::Press, "ThumbButton1", "slidingpuzzle", "ImageTile4"},
            {Stop::Press, "ImageTile7", "slidingpuzzle"},
            {Stop::Press, "Back", "titlepuzzleselect", "ThumbButton1"},
            {Stop::Press, "ThumbButton0", "slidingpuzzle"},
            {Stop::Back, "", "titlepuzzleselect"},
        };
        // Within this method the name means the tour and hides the offset into the record.
        constexpr Stop kJigsaws[] = {
            {Stop::Press, "Jigsaws", "jigsawselect", "ThumbButton0"},
            {Stop::Press, "ThumbButton6", "jigsawselect"},
            {Stop::Press, "ThumbButton0", "jigsawpuzzle", "Back"},
            {Stop::Press, "Back", "jigsawselect", "ThumbButton0"},
            {Stop::Back, "", nullptr},
        };
        // These finds open the first two sliding puzzles and the first jigsaw. The fifth sliding
        // puzzle and the seventh jigsaw stay closed, so pressing them must leave the player where
        // he is.
        Find("EnForest1", 8, 1, 8);
        ASSERT_TRUE(Open(EScreen_CrystalConsole, "crystalconsole") && Walk(kTiles));
        ASSERT_TRUE(Open(EScreen_CrystalConsole, "crystalconsole") && Walk(kJigsaws));
    }
};

}  // namespace

using PuzzleRecord = PuzzleGame;
using PuzzleBoards = PuzzleGame;
using LevelPictures = PuzzleGame;
using WorkbenchByMouse = Workbench<TourGame::Mouse>;
using WorkbenchByKeys = Workbench<TourGame::Keys>;
using WorkbenchByPad = Workbench<TourGame::Pad>;

TEST_F(WorkbenchByMouse, LeadsToAllPuzzles) { VisitAll(); }
TEST_F(WorkbenchByKeys, LeadsToAllPuzzles) { VisitAll(); }
TEST_F(WorkbenchByPad, LeadsToAllPuzzles) { VisitAll(); }

TEST_F(PuzzleRecord, IsTheSameByteForByte) {
    PuzzleData record;
    // Each sliding puzzle begins with its flag for being solved, here 0, followed by the order of
    // its tiles: 0 to 7 and then 0xFF for the gap.
    for (int i = 0; i < 474; ++i) record[i] = i < kJigsaws && i % 10 ? (i % 10 == 9 ? 0xFF : i % 10 - 1) : 0;
    record[5 * 10] = 1;
    // Puzzle 5 gets its gap in the first place and tile 0 in the last, so an order that was read
    // from the wrong byte would be noticed.
    std::swap(record[5 * 10 + 1], record[5 * 10 + 9]);
    record[kJigsaws + 2 * 3] = 7;
    record[kJigsaws + 2 * 3 + 1] = 1;
    // The third byte alone doesn't make a jigsaw complete, but it must be written back all the
    // same.
    record[kJigsaws + 17 * 3 + 2] = 1;
    Settings::SetSaveDataValueCustom("CC_Container", "PuzzleData", record.data(), 474, PersistantData::ESDG_Full);
    CrystalConsole& console = *CrystalConsole::Instance();
    // Reading into the console and writing back has to give the same 474 bytes, including those
    // that no other check here looks at.
    console.GetProfileData();
    EXPECT_TRUE(Screens().IsTilePuzzleComplete(5) && Screens().IsJigsawPuzzleComplete(2));
    EXPECT_FALSE(Screens().IsTilePuzzleComplete(4) || Screens().IsJigsawPuzzleComplete(17));
    EXPECT_EQ(Tiles().GetThumbSaveData(5).mTileOrder[0], TilePuzzle::kEmpty);
    console.SetProfileData();
    EXPECT_EQ(Saved(), record);

    console.ResetAllPuzzles();
    console.SetProfileData();
    PuzzleData empty{};
    // A reset board has no order at all: its nine places are 0xFF, and its flag is 0 like all
    // bytes of the jigsaws.
    for (int i = 0; i < kJigsaws; ++i) empty[i] = i % 10 ? 0xFF : 0;
    EXPECT_EQ(Saved(), empty) << "nothing is left of the profile before";
}

TEST_F(PuzzleRecord, ASolvedPuzzleIsFoundAgainAndBelongsToItsProfile) {
    ASSERT_TRUE(BeginGame());
    Find("EnForest1", 8, 0, 8);
    ASSERT_TRUE(OpenJigsaw(0));
    SolveJigsaw();
    // Only saved files outlast the restart, so the save gets time to begin.
    Frames(3 * kSecond);

    Restart();
    // The first level was never finished, so this profile goes on in its zone and not on the map.
    ASSERT_TRUE(ToProfiles() && Go({Stop::Press, "New_Profile0", "EnForest11"}));
    EXPECT_TRUE(Screens().IsJigsawPuzzleComplete(0));
    EXPECT_FALSE(Screens().IsJigsawPuzzleComplete(1));
    ASSERT_TRUE(ToProfiles() && Go({Stop::Press, "New_Profile1", "profileedit"}));
    ASSERT_TRUE(Walk(std::span(kNewProfile).subspan(1)));
    EXPECT_FALSE(Screens().IsJigsawPuzzleComplete(0));
}

TEST_F(PuzzleBoards, OpenOnceAllIsFound) {
    // The rows differ in what is missing: 7 eggs open nothing and 8 open the level's first board,
    // the golden egg opens the second, and the jigsaw needs all 8 pieces.
    constexpr struct {
        int eggs, goldenEggs, pieces;
        bool first, second, jigsaw;
    } kCases[] = {{7, 0, 7, false, false, false}, {8, 0, 7, true, false, false}, {0, 1, 8, false, true, true}};
    for (const auto& row : kCases) {
        Find("EnForest2", row.eggs, row.goldenEggs, row.pieces);
        EXPECT_EQ(Screens().TilePuzzleUnlocked(TilePuzzleNames::eThumbID_PAVRINUS), row.first);
        EXPECT_EQ(Screens().TilePuzzleUnlocked(TilePuzzleNames::eThumbID_LavaMelee), row.second);
        EXPECT_EQ(Screens().JigsawPuzzleUnlocked(1), row.jigsaw);
    }
    Find("EnVolc2", 0, 1, 0);
    EXPECT_TRUE(Screens().TilePuzzleUnlocked(36) && Screens().TilePuzzleUnlocked(37)) << "one egg for both";
}

TEST_F(PuzzleBoards, AreSolvedByTheirShuffleBackwards) {
    Find("EnForest1", 8, 1, 8);
    ASSERT_TRUE(Open(EScreen_TilePuzzleSelect, "titlepuzzleselect"));
    for (const int puzzle : {10, 12}) {
        ASSERT_TRUE(OpenTiles(puzzle));
        // Leaving amid a slide must not spoil the next board.
        for (int tile = 0; tile < 8; ++tile) Tiles().MovePuzzleTile(tile);
        ASSERT_TRUE(Open(EScreen_TilePuzzleSelect, "titlepuzzleselect"));
        ASSERT_TRUE(OpenTiles(puzzle));
        // The state has to be read right before the new shuffle. Any frame or random draw in
        // between would make the repetition follow another way.
        const uint32_t random = RWS::g_randState;
        Tiles().InitPuzzle("slidingpuzzle", TilePuzzleNames::eThumbID(puzzle));
        EXPECT_FALSE(Tiles().IsSolved());
        const std::vector<int> way = WayBack(puzzle, random);
        ASSERT_FALSE(way.empty());
        for (const int tile : way) {
            if (Screens().IsTilePuzzleComplete(puzzle)) break;  // the shuffle has crossed its own way
            Tiles().MovePuzzleTile(tile);
            // If this second call were heard, the tile would slide back and the rest of the way
            // would no longer fit. The frames after it let the slide end before the next tile.
            Tiles().MovePuzzleTile(tile);  // it is on its way: not heard
            Frames(12);
            if (tile == way[way.size() / 2]) Photograph("half");
        }
        EXPECT_TRUE(Screens().IsTilePuzzleComplete(puzzle));
        for (int picture = 0; picture < 8; ++picture) {
            Photograph("solved");
            Frames(4);
        }
        // The solved board gives way to the creature by itself, hence the stop that only waits.
        ASSERT_TRUE(Go({Stop::Wait, "", "creaturedisplay"}) && Go({Stop::Back, "", "titlepuzzleselect"}));
    }
}

TEST_F(PuzzleBoards, APieceSnapsWithinFortyUnitsOfItsOwnPlaceOnly) {
    Find("EnForest1", 0, 0, 8);
    ASSERT_TRUE(OpenJigsaw(0));
    const RwV2d slot = MarginOf("jigsawpuzzle", "ImageTile2"), place = PlaceOfPiece(2);
    EXPECT_EQ(slot.y, 285);
    // The limit itself is outside: 40 units away the piece returns to its slot, while 39.9 is near
    // enough.
    EXPECT_EQ(Drop(2, {place.x + 40, place.y}).x, slot.x);
    // The place of another piece is 100 units off and doesn't hold this one, though it is a place
    // of the puzzle.
    EXPECT_EQ(Drop(2, PlaceOfPiece(3)).x, slot.x);
    EXPECT_EQ(Drop(2, {place.x, place.y + 39.9f}).x, place.x);
    // Piece 2 already lies in its place and is dropped there once more, which must not disturb the
    // count.
    SolveJigsaw();
    EXPECT_TRUE(Screens().IsJigsawPuzzleComplete(0));
}

TEST_F(PuzzleBoards, CanBeLeftWhileTheirPicturesAreRead) {
    ASSERT_TRUE(Open(EScreen_TilePuzzleSelect, "titlepuzzleselect"));
    // Each round leaves one frame later than the one before, from 0 to 13, to meet the loading at
    // different points. In the first round both changes of screen are asked for within the same
    // frame.
    for (int wait = 0; wait < 14; ++wait) {
        Screens().GetTilePuzzleScreen()->SetPuzzleId(TilePuzzleNames::eThumbID(wait % 2 ? 10 : 0));  // one has none
        Screens().TriggerNewScreen(EScreen_TilePuzzle);
        Frames(wait);
        Screens().TriggerNewScreen(EScreen_TilePuzzleSelect);
        ASSERT_TRUE(Go({Stop::Wait, "", "titlepuzzleselect"})) << wait;
    }
    // After all the broken-off visits the board must open with its own creature and not with a
    // leftover of puzzle 0.
    EXPECT_TRUE(OpenTiles(10));
    EXPECT_EQ(TextOf("CharacterName"), "Nub");
}

TEST_F(LevelPictures, AreTheirOwnOrThoseOfTheirDomain) {
    EXPECT_EQ(UI::GetLoadingScreenName("EnForest2", 0), "LoadingEnForest2");
    // This level has no picture of its own and gets that of the forest; a place with neither gives
    // an empty name.
    EXPECT_EQ(UI::GetLoadingScreenName("EnForest1", 0), "LoadingForest");
    EXPECT_EQ(UI::GetLoadingScreenName("Workshop", -1), "");
}

TEST_F(PuzzleBoards, NoPressesLeadToADeadEnd) {
    constexpr SDL_Scancode kKeys[] = {SDL_SCANCODE_SPACE, SDL_SCANCODE_SPACE, SDL_SCANCODE_F,    SDL_SCANCODE_LEFT,
                                      SDL_SCANCODE_RIGHT, SDL_SCANCODE_UP,    SDL_SCANCODE_DOWN, SDL_SCANCODE_RIGHT};
    const char* rounds = std::getenv("FUZZ_ROUNDS");
    // With these finds the walks can enter puzzles instead of meeting only closed buttons.
    for (const char* level : {"EnForest1", "EnForest2", "EnForest3", "EnForest4"}) Find(level, 8, 1, 8);
    for (int walk = 0; walk < (rounds ? std::atoi(rounds) : 6); ++walk) {
        std::mt19937 random(walk);
        // Even walks begin at the sliding puzzles and odd ones at the jigsaws, so at least two
        // rounds are needed to try both.
        ASSERT_TRUE(walk % 2 ? Open(EScreen_JigsawPuzzleSelect, "jigsawselect")
                             : Open(EScreen_TilePuzzleSelect, "titlepuzzleselect"));
        for (int press = 0; press < 40; ++press) {
            Tap(kKeys[random() % std::size(kKeys)]);
            Frames(random() % 8);
        }
        for (int frame = 0; frame < 20 * kSecond && Where().empty(); ++frame) Frames();
        ASSERT_NE(Where(), "") << "walk " << walk;
        // A walk may lead out into a running zone, where no window is open and so no button can
        // have the focus.
        const bool plays = Screens().GetCurrentScreen() == EScreen_FrontEndDisabled;
        ASSERT_TRUE(plays || !Focused().empty()) << "walk " << walk << " at " << Where();
    }
    Settings::Options::ResetGameSettingsToDefault();  // he may have found the menu
}

namespace {
template <TourGame::Hand hand>
class Dragging : public PuzzleGame {
protected:
    Dragging() : PuzzleGame(hand) {}

    // Unlike Drop, this moves the pieces with the pointer itself, so grabbing, following and
    // letting go are tried as a player would do them.
    void PutTogether() {
        Find("EnForest3", 0, 0, 8);
        ASSERT_TRUE(Open(EScreen_JigsawPuzzleSelect, "jigsawselect") && OpenJigsaw(2));
        for (int piece = 0; piece < 8; ++piece) {
            const std::string name = NameOfPiece(piece);
            const RwV2d slot = MarginOf("jigsawpuzzle", name), place = PlaceOfPiece(piece);
            // Each piece is let go 39 units too far on both axes. That is about 55 in a straight
            // line and must still snap, so the limit of 40 holds for each axis by itself.
            ASSERT_TRUE(Drag(name, {place.x - slot.x + 39, place.y - slot.y + 39})) << name;
            ASSERT_EQ(MarginOf("jigsawpuzzle", name).x, place.x) << name;
            Photograph(name);
        }
        EXPECT_TRUE(Screens().IsJigsawPuzzleComplete(2));
        for (int picture = 0; picture < 8; ++picture) Photograph("solved");
        // A puzzle that is already solved must open again.
        EXPECT_TRUE(Go({Stop::Back, "", "jigsawselect"}) && OpenJigsaw(2));
    }
};
}  // namespace

using DraggingByMouse = Dragging<TourGame::Mouse>;
using DraggingByPad = Dragging<TourGame::Pad>;

TEST_F(DraggingByMouse, PutsAJigsawTogether) { PutTogether(); }
TEST_F(DraggingByPad, PutsAJigsawTogether) { PutTogether(); }
