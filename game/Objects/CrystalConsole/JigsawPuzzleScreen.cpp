#include "game/Objects/CrystalConsole/JigsawPuzzleScreen.h"

#include <string>

#include "game/System/Locale/Locale.h"
#include "game/System/Types/VideoMode.h"
#include "game/UI/MenuUtils.h"

void JigsawPuzzleScreen::LoadXamlWindow() {
    if (!mpPlovaAssets) mpPlovaAssets = RWS::FileSystem::StreamFile("UI_JigsawPuzzle");
    if (!mpCurrentPuzzleAssets) {
        mpCurrentPuzzleAssets = RWS::FileSystem::StreamFile(("JigsawScreen" + std::to_string(mPuzzleId)).c_str());
    }
    WiiUIScreen::LoadXamlWindow();
}

void JigsawPuzzleScreen::UnloadXamlWindow() {
    WiiUIScreen::UnloadXamlWindow();
    UI::DumpAssets(mpPlovaAssets);
    UI::DumpAssets(mpCurrentPuzzleAssets);
}

void JigsawPuzzleScreen::PreActivate() {
    WiiUIScreen::PreActivate();
    mJigsawPuzzle.InitScreen(GetScreenName());
    mJigsawPuzzle.InitPuzzle(GetScreenName(), mPuzzleId);
    const char16_t* name = Locale::FindString(JisawPuzzleNames::GetJigsawPuzzleName(mPuzzleId));
    for (const char* element : {"LevelName", "LevelNameShadow"}) SetText(element, name);
    GiveFocus("Back");
}

const char* JigsawPuzzleScreen::GetEnterAnim() {
    if (IsComplete()) return gWideScreen ? "FinalOnly_16x9" : "FinalOnly_4x3";
    return gWideScreen ? "Enter_16x9" : "Enter_4x3";
}

const char* JigsawPuzzleScreen::GetExitAnim() {
    if (IsComplete()) return gWideScreen ? "Exit1_16x9" : "Exit_4x3";
    return gWideScreen ? "Exit_Puzzle_16x9" : "Exit_Puzzle_4x3";
}

void JigsawPuzzleScreen::SetPopScreenID(EScreen cameFrom) {
    if (cameFrom != EScreen_JigsawPuzzle) mPopScreenID = cameFrom;
}

void JigsawPuzzleScreen::OnDeactivate(int) { mJigsawPuzzle.ReleaseAllGrabbedPieces(GetScreenName()); }

void JigsawPuzzleScreen::Update(float) { mJigsawPuzzle.Update(GetScreenName()); }
