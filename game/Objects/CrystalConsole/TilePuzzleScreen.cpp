/*
 * Puts one sliding puzzle on the screen and leads on to EScreen_Vanity when it is solved.
 * SetPuzzleId must come before the loading, since the stream's name is made from the ID. Then the
 * assets and the window are loaded, AsyncPreActivate shuffles the board, and Update drives it
 * until it reports that it is whole.
 */
#include "game/Objects/CrystalConsole/TilePuzzleScreen.h"

#include <string>

#include "game/UI/MenuUtils.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/Screens/Creatures/VanityScreen.h"
#include "game/UI/UIScreenManager.h"

static std::string GetStreamOf(int puzzle) { return "TilePuzzleScreen" + std::to_string(puzzle); }

bool TilePuzzleScreen::AsyncLoadStart() {
    AsyncLoadStream(GetStreamOf(mPuzzleId).c_str());
    return true;
}

void TilePuzzleScreen::LoadXamlWindow() {
    if (!mpPlovaAssets) mpPlovaAssets = RWS::FileSystem::StreamFile("UI_TilePuzzle");
    // If the reading ahead brought nothing, the same stream is asked for here, before the window
    // is loaded.
    if (!mpCurrentPuzzleAssets && !LoadAssetsAsync(mpCurrentPuzzleAssets)) {
        mpCurrentPuzzleAssets = RWS::FileSystem::StreamFile(GetStreamOf(mPuzzleId).c_str());
    }
    WiiUIScreen::LoadXamlWindow();
}

void TilePuzzleScreen::UnloadXamlWindow() {
    // The window goes first, as its images were given textures from these assets.
    WiiUIScreen::UnloadXamlWindow();
    UI::DumpAssets(mpPlovaAssets);
    UI::DumpAssets(mpCurrentPuzzleAssets);
}

void TilePuzzleScreen::AsyncPreActivate() {
    WiiUIScreen::AsyncPreActivate();
    mNotifyCompleted = false;
    mTilePuzzle.InitPuzzle(GetScreenName(), mPuzzleId);
    float x = 0, y = 0;
    // Tile 0 still lies where the layout put it, which is the place of cell 0. Once Update has
    // placed the tiles, this margin would follow the shuffled order.
    Plova::UIManager::GetInstance()->GetMargin(GetScreenName(), "ImageTile0", x, y);
    mTilePuzzle.SetSlidingTileOrigin(x, y);
    GiveFocus("ImageTile4");
}

// From its own creature it leads back to where the player was before.
void TilePuzzleScreen::SetPopScreenID(EScreen cameFrom) {
    if (cameFrom == EScreen_TilePuzzle || cameFrom == EScreen_Vanity) return;
    mPopScreenID = cameFrom;
    UIScreenManager::GetInstance()->SetEnteredPuzzleFromMain(cameFrom == EScreen_Main);
}

void TilePuzzleScreen::Update(float) {
    // The flag is tested first, so the sound and the change of screen happen once, although the
    // puzzle would go on returning true.
    if (mNotifyCompleted || !mTilePuzzle.Update(GetScreenName())) return;
    mNotifyCompleted = true;
    UI::PlayMenuSound("AFX_UI_crystal_console/AFX_UI_CC_Puzzle_Completed");
    UIScreenManager& screens = *UIScreenManager::GetInstance();
    static_cast<VanityScreen*>(screens.GetUIScreenByID(EScreen_Vanity))->SetPuzzleId(mPuzzleId);
    screens.TriggerNewScreen(EScreen_Vanity);
}

void TilePuzzleScreen::ProcessButtonMessage(const char* event) {
    const int tile = UI::GetEventNumber(event, "UICrystal_ClickPuzzleTile", TilePuzzle::kTiles + 1);
    // The buttons count from 1 and the tiles from 0: button 1 moves tile 0, button 8 tile 7.
    if (tile > 0) mTilePuzzle.MovePuzzleTile(tile - 1);
}
