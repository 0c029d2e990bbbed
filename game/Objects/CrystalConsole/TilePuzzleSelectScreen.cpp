/*
 * Fills the gallery with the sliding puzzles and decides where a drawer leads. The progress comes
 * from UIScreenManager, while the base class holds the thumbs. Opening a drawer hands the puzzle's
 * ID to the next screen and then triggers that screen.
 */
#include "game/Objects/CrystalConsole/TilePuzzleSelectScreen.h"

#include "game/Objects/CrystalConsole/TilePuzzleScreen.h"
#include "game/UI/Screens/Creatures/VanityScreen.h"
#include "game/UI/UIScreenManager.h"

TilePuzzleSelectScreen::TilePuzzleSelectScreen()
    : PuzzleGallery("titlepuzzleselect", "UI_ThumbCollector.xaml", EScreen_TilePuzzleSelect,
                    TilePuzzleNames::eThumbID_MAX, "UI_TilePuzzleGallery", "ThumbCount0") {}

void TilePuzzleSelectScreen::PreActivate() {
    PuzzleGallery::PreActivate();
    // Undoes what TilePuzzleScreen::SetPopScreenID notes when a puzzle is entered from the main
    // screen.
    UIScreenManager::GetInstance()->SetEnteredPuzzleFromMain(false);
}

bool TilePuzzleSelectScreen::IsUnlocked(int puzzle) const {
    return UIScreenManager::GetInstance()->TilePuzzleUnlocked(puzzle);
}

bool TilePuzzleSelectScreen::IsComplete(int puzzle) const {
    return UIScreenManager::GetInstance()->IsTilePuzzleComplete(puzzle);
}

// Behind the counts of eight eggs comes the place of a golden one.
int TilePuzzleSelectScreen::GetCountFrame(int puzzle) const {
    constexpr int kNoGoldenEgg = 8;
    if (IsUnlocked(puzzle)) return -1;
    bool golden = false;
    // Called for the golden flag alone; the level's name is dropped. Puzzle 12 belongs to a golden
    // egg and gets frame 8, puzzle 10 gets its number of eggs.
    GetLevelName(TilePuzzleNames::eThumbID(puzzle), golden);
    return golden ? kNoGoldenEgg : UIScreenManager::GetInstance()->GetTilePuzzlePieceCount(puzzle);
}

void TilePuzzleSelectScreen::Open(int puzzle) {
    UIScreenManager& screens = *UIScreenManager::GetInstance();
    const auto id = TilePuzzleNames::eThumbID(puzzle);
    const bool complete = IsComplete(puzzle);
    // The ID must be set before the screen is triggered: TilePuzzleScreen makes the name of its
    // stream from it.
    if (complete) {
        static_cast<VanityScreen*>(screens.GetUIScreenByID(EScreen_Vanity))->SetPuzzleId(id);
    } else {
        screens.GetTilePuzzleScreen()->SetPuzzleId(id);
    }
    screens.TriggerNewScreen(complete ? EScreen_Vanity : EScreen_TilePuzzle);
}
