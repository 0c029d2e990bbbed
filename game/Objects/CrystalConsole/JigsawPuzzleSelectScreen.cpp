#include "game/Objects/CrystalConsole/JigsawPuzzleSelectScreen.h"

#include "game/Objects/CrystalConsole/JigsawPuzzleScreen.h"
#include "game/System/Core/Build.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/UI/MenuUtils.h"
#include "game/UI/UIScreenManager.h"

JigsawPuzzleSelectScreen::JigsawPuzzleSelectScreen()
    : PuzzleGallery("jigsawselect", "UI_CrystalJigsaw0.xaml", EScreen_JigsawPuzzleSelect,
                    JisawPuzzleNames::eThumbID_MAX, "UI_CrystalConsole", "ThumbCount") {
    using RWS::DebugMenu::Add;
    if constexpr (kDeveloper) Add("Unlock All Jigsaws", mbUnlockAllJigsaws, Add("Puzzles", Add("UI")));
}

JigsawPuzzleSelectScreen::~JigsawPuzzleSelectScreen() { RWS::DebugMenu::RemoveBoundTo(this, sizeof *this); }

void JigsawPuzzleSelectScreen::LoadXamlWindow() {
    if (!mpJigsawGalleryAssets) mpJigsawGalleryAssets = RWS::FileSystem::StreamFile("UI_JigsawGallery");
    PuzzleGallery::LoadXamlWindow();
}

void JigsawPuzzleSelectScreen::UnloadXamlWindow() {
    PuzzleGallery::UnloadXamlWindow();
    UI::DumpAssets(mpJigsawGalleryAssets);
}

bool JigsawPuzzleSelectScreen::IsUnlocked(int puzzle) const {
    return puzzle < JisawPuzzleNames::eThumbID_MAX && UIScreenManager::GetInstance()->JigsawPuzzleUnlocked(puzzle);
}

bool JigsawPuzzleSelectScreen::IsComplete(int puzzle) const {
    return UIScreenManager::GetInstance()->IsJigsawPuzzleComplete(puzzle);
}

int JigsawPuzzleSelectScreen::GetCountFrame(int puzzle) const {
    return IsUnlocked(puzzle) ? -1 : GetJigsawPieceCount(JisawPuzzleNames::eThumbID(puzzle));
}

void JigsawPuzzleSelectScreen::Open(int puzzle) {
    UIScreenManager& screens = *UIScreenManager::GetInstance();
    screens.GetJigsawPuzzleScreen()->SetPuzzleId(JisawPuzzleNames::eThumbID(puzzle));
    screens.TriggerNewScreen(EScreen_JigsawPuzzle);
}
