#include "game/Objects/CrystalConsole/JigsawPuzzleScreen.h"

#include <string>

#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/System/Locale/Locale.h"
#include "game/UI/MenuUtils.h"

static bool IsNarrow() {
    const auto* director = Camera::CCameraDirector::Instance();
    return director && !director->GetWideScreenMode();
}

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
    if (IsComplete()) return IsNarrow() ? "FinalOnly_4x3" : "FinalOnly_16x9";
    return IsNarrow() ? "Enter_4x3" : "Enter_16x9";
}

const char* JigsawPuzzleScreen::GetExitAnim() {
    if (IsComplete()) return IsNarrow() ? "Exit_4x3" : "Exit1_16x9";
    return IsNarrow() ? "Exit_Puzzle_4x3" : "Exit_Puzzle_16x9";
}

void JigsawPuzzleScreen::SetPopScreenID(EScreen cameFrom) {
    if (cameFrom != EScreen_JigsawPuzzle) mPopScreenID = cameFrom;
}

void JigsawPuzzleScreen::OnDeactivate(int) { mJigsawPuzzle.ReleaseAllGrabbedPieces(GetScreenName()); }

void JigsawPuzzleScreen::Update(float) { mJigsawPuzzle.Update(GetScreenName()); }
