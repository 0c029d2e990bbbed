// Which screens there are, and what the screen manager asks of single ones.
#include "game/Objects/CrystalConsole/CrystalConsoleScreen.h"
#include "game/Objects/CrystalConsole/JigsawPuzzleScreen.h"
#include "game/Objects/CrystalConsole/JigsawPuzzleSelectScreen.h"
#include "game/Objects/CrystalConsole/PuzzleTables.h"
#include "game/Objects/CrystalConsole/TilePuzzleScreen.h"
#include "game/Objects/CrystalConsole/TilePuzzleSelectScreen.h"
#include "game/UI/Screens/Creatures/ArcadeCharacterScreen.h"
#include "game/UI/Screens/Creatures/VanityScreen.h"
#include "game/UI/Screens/Films/FMV_Viewer.h"
#include "game/UI/Screens/GenBackground.h"
#include "game/UI/Screens/Level/PauseMenu.h"
#include "game/UI/Screens/Map/CDiveziVaroze.h"
#include "game/UI/Screens/Start/AudioOptionsScreen.h"
#include "game/UI/Screens/Start/CreditsScreen.h"
#include "game/UI/Screens/Start/DisplayOptionsScreen.h"
#include "game/UI/Screens/Start/PrimalPadScreen.h"
#include "game/UI/Screens/Start/ProfileEditScreen.h"
#include "game/UI/Screens/Start/ProfileScreen.h"
#include "game/UI/Screens/Start/SaveNoticeScreen.h"
#include "game/UI/Screens/Start/StartScreen.h"
#include "game/UI/UIScreenManager.h"

// Fills the table that the other methods index by EScreen. It must run before SetBackgroundActive
// or SetScreenActive(false), which use their entries without a null test.
void UIScreenManager::CreateUIScreens() {
    WiiUIScreen* const screens[] = {
        new StartScreen,
        new ProfileEditScreen,
        new ProfileScreen,
        new CDiveziVaroze,
        new ArcadeCharacterScreen,
        new PrimalPadScreen,
        new AudioOptionsScreen,
        new DisplayOptionsScreen,
        new GenBackground,
        new PauseMenu,
        new JigsawPuzzleScreen,
        new TilePuzzleScreen,
        new VanityScreen,
        new CrystalConsoleScreen,
        new WiiUIScreen("crystalgallery", "UI_CrystalGallery.xaml", EScreen_CrystalGallery, EScreen_PrimalPad, true),
        new TilePuzzleSelectScreen,
        new JigsawPuzzleSelectScreen,
        new FMV_Viewer,
        new WiiUIScreen("ZonesTransitionScreen", "UI_TransitionScreen.xaml", EScreen_ZonesTransition,
                        EScreen_FrontEndDisabled, false),
        new CreditsScreen,
        new SaveNoticeScreen,
    };
    // Each screen names its own slot, so the order of the list doesn't matter. Of two screens with
    // the same ID the later would replace the earlier.
    for (WiiUIScreen* screen : screens) mUIScreens[screen->GetScreenID()] = screen;
}

// The casts here and below are unchecked: the class created for an ID in CreateUIScreens and the
// one named here must be changed together. An empty slot gives null, which the puzzle queries test
// for.
PauseMenu* UIScreenManager::GetPauseScreen() const { return static_cast<PauseMenu*>(mUIScreens[EScreen_Pause]); }

CDiveziVaroze* UIScreenManager::GetMainMapScreen() const {
    return static_cast<CDiveziVaroze*>(mUIScreens[EScreen_Main]);
}

TilePuzzleScreen* UIScreenManager::GetTilePuzzleScreen() const {
    return static_cast<TilePuzzleScreen*>(mUIScreens[EScreen_TilePuzzle]);
}

JigsawPuzzleScreen* UIScreenManager::GetJigsawPuzzleScreen() const {
    return static_cast<JigsawPuzzleScreen*>(mUIScreens[EScreen_JigsawPuzzle]);
}

bool UIScreenManager::AllowCursor() const {
    if (!GetUIActive()) return false;
    // The pause menu allows the cursor whatever the current screen is; the three exceptions count
    // only without it.
    return GetPauseMenuActive() || (mCurrentScreen != EScreen_Start && mCurrentScreen != EScreen_Credits &&
                                    mCurrentScreen != EScreen_ZonesTransition);
}

bool UIScreenManager::GetMapAvailable() const { return GetMainMapScreen() && GetMainMapScreen()->GetMapAvailable(); }

bool UIScreenManager::TilePuzzleUnlocked(int thumb) const {
    // Tested before the screen is looked up, so with the flag set the answer is true even when
    // there is no puzzle screen. IsTilePuzzleComplete ignores the flag.
    if (mbUnlockAllTilePuzzles) return true;
    TilePuzzleScreen* screen = GetTilePuzzleScreen();
    return screen && screen->GetTilePuzzle()->IsPuzzlePlayable(TilePuzzleNames::eThumbID(thumb));
}

bool UIScreenManager::IsTilePuzzleComplete(int thumb) const {
    TilePuzzleScreen* screen = GetTilePuzzleScreen();
    return screen && screen->GetTilePuzzle()->IsPuzzleComplete(TilePuzzleNames::eThumbID(thumb));
}

int UIScreenManager::GetTilePuzzlePieceCount(int thumb) const {
    TilePuzzleScreen* screen = GetTilePuzzleScreen();
    return screen ? screen->GetTilePuzzle()->GetPieceCount(TilePuzzleNames::eThumbID(thumb)) : 0;
}

static bool IsOnDisc(TilePuzzleNames::eThumbID puzzle) {
    // GetLevelName demands a place for this answer, but only the name it returns matters here.
    bool golden;
    return CDiveziVaroze::HasLevel(GetLevelName(puzzle, golden));
}

static bool IsOnDisc(JisawPuzzleNames::eThumbID puzzle) { return CDiveziVaroze::HasLevel(GetLevelName(puzzle)); }

// The type of `end` chooses the IsOnDisc overload, so tile and jigsaw puzzles share this loop. IDs
// run from 0 up to but not including `end`.
template <class ThumbID, class Condition>
static int CountOnDisc(ThumbID end, Condition counts) {
    int count = 0;
    // A puzzle adds 1 if both tests hold, and `counts` isn't asked about one whose level is
    // absent. With an end of 3, levels for 0 and 2, and a condition that holds for 1 and 2, the
    // sum is 0 + 0 + 1 = 1.
    for (int thumb = 0; thumb < end; ++thumb) count += IsOnDisc(static_cast<ThumbID>(thumb)) && counts(thumb);
    return count;
}

int UIScreenManager::GetNumTilePuzzles() const {
    return CountOnDisc(TilePuzzleNames::eThumbID_MAX, [](int) { return true; });
}

int UIScreenManager::GetNumTilePuzzlesUnlocked() const {
    // Goes through the same disc test as GetNumTilePuzzles, so it can't exceed that total and
    // equals it when mbUnlockAllTilePuzzles is set.
    return CountOnDisc(TilePuzzleNames::eThumbID_MAX, [this](int thumb) { return TilePuzzleUnlocked(thumb); });
}

bool UIScreenManager::JigsawPuzzleUnlocked(int thumb) const {
    // May be null here, but is followed only after the jigsaw screen has been found;
    // CreateUIScreens makes both in one go. Unlike with the tile puzzles, no screen means locked,
    // even if the gallery has everything unlocked.
    const auto* gallery = static_cast<JigsawPuzzleSelectScreen*>(mUIScreens[EScreen_JigsawPuzzleSelect]);
    return GetJigsawPuzzleScreen() &&
           (gallery->AreAllUnlocked() || GotAllJigsawPieces(JisawPuzzleNames::eThumbID(thumb)));
}

bool UIScreenManager::IsJigsawPuzzleComplete(int thumb) const {
    JigsawPuzzleScreen* screen = GetJigsawPuzzleScreen();
    return screen && screen->GetJigsawPuzzle()->IsPuzzleComplete(JisawPuzzleNames::eThumbID(thumb));
}

int UIScreenManager::GetNumJigsaws() const {
    return CountOnDisc(JisawPuzzleNames::eThumbID_MAX, [](int) { return true; });
}

int UIScreenManager::GetNumJigsawsUnlocked() const {
    return CountOnDisc(JisawPuzzleNames::eThumbID_MAX, [this](int thumb) { return JigsawPuzzleUnlocked(thumb); });
}
