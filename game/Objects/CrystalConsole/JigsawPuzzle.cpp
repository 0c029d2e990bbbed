#include "game/Objects/CrystalConsole/JigsawPuzzle.h"

#include <cmath>
#include <cstdio>
#include <numeric>
#include <string>
#include <utility>

#include "game/LoadSave/LoadSave.h"
#include "game/Objects/CrystalConsole/CrystalConsole.h"
#include "game/Objects/CrystalConsole/PuzzlePicture.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/System/Types/VideoMode.h"
#include "game/UI/MenuUtils.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/UIScreenManager.h"
#include "game/misc/Rand.h"

namespace {

constexpr float kTraySize = 50, kHeldSize = 128;  // of a piece, with the room for its knobs

std::string NameOfPiece(int piece) { return "ImageTile" + std::to_string(piece); }
RwV2d GetTraySlot(int slot) { return {235.0f + 60 * slot, 285}; }
RwV2d GetBoardPlace(int piece) { return {270.0f + 100 * (piece % 4), 60.0f + 82 * (piece / 4)}; }

// 0 to count - 1, each as likely as the others.
int Draw(int count) {
    const int share = (RWS::kRandMax + 1) / count;
    int value = RWS::Rand();
    while (value >= count * share) value = RWS::Rand();
    return value / share;
}

}  // namespace

void JigsawPuzzle::Thumbnail::ResetPuzzle() {
    mIsAssembled = false;
    std::iota(std::begin(mTileOrder), std::end(mTileOrder), int8_t{0});
    for (int slot = 0; slot < kPieces - 1; ++slot) {
        std::swap(mTileOrder[slot], mTileOrder[slot + Draw(kPieces - slot)]);
    }
}

void JigsawPuzzle::ResetAllThumbs() {
    for (Thumbnail& thumbnail : mpThumbnails) thumbnail.ResetPuzzle();
}

void JigsawPuzzle::InitScreen(const char* window) {
    Plova::UIManager& windows = *Plova::UIManager::GetInstance();
    for (int puzzle = 0; puzzle < JisawPuzzleNames::eThumbID_MAX; ++puzzle) {
        const std::string number = std::to_string(puzzle);
        const bool all = GotAllJigsawPieces(JisawPuzzleNames::eThumbID(puzzle));
        windows.SetElementVisible(window, ("ThumbDormant" + number).c_str(), !all);
        windows.SetElementVisible(window, ("ThumbActive" + number).c_str(), all);
        windows.SetElementVisible(window, ("ThumbFlash" + number).c_str(), all && !mpThumbnails[puzzle].mIsAssembled);
    }
    mbCompletedAnimPlayed = false;
}

void JigsawPuzzle::InitPuzzle(const char* window, JisawPuzzleNames::eThumbID puzzle) {
    mThumbSelected = puzzle;
    Thumbnail& thumbnail = mpThumbnails[puzzle];
    if (thumbnail.mIsAssembled) return ShowFinalPicture(window);
    Plova::UIManager& windows = *Plova::UIManager::GetInstance();
    windows.SetElementVisible(window, "TilesGrid", true);
    windows.SetElementVisible(window, "placement_black_grid", true);
    const bool gotAll = UIScreenManager::GetInstance()->JigsawPuzzleUnlocked(puzzle);
    for (int piece = 0; piece < kPieces; ++piece) {
        windows.SetElementVisible(window, NameOfPiece(piece).c_str(), true);
        windows.SetButtonGrabbable(window, NameOfPiece(piece).c_str(), gotAll);
        LayPiece(window, piece, GetTraySlot(thumbnail.mTileOrder[piece]), kTraySize, 0);
        thumbnail.mStatus[piece] = eStatus_Collected;
        char name[32];
        std::snprintf(name, sizeof name, "Jigsaw%.2d_0%d", puzzle, piece + 1);
        SetPuzzlePicture(window, piece, name);
    }
}

void JigsawPuzzle::LayPiece(const char* window, int piece, RwV2d place, float size, int zIndex) const {
    Plova::UIManager& windows = *Plova::UIManager::GetInstance();
    const std::string name = NameOfPiece(piece);
    windows.SetMargin(window, name.c_str(), place.x, place.y);
    windows.SetWidthHeight(window, name.c_str(), size, size);
    windows.SetZIndex(window, name.c_str(), zIndex);
}

JigsawPuzzle::eUpdate JigsawPuzzle::Update(const char* window) {
    Thumbnail& thumbnail = mpThumbnails[mThumbSelected];
    if (thumbnail.mIsAssembled) return eUpdate_Continue;
    int placed = 0;
    for (int piece = 0; piece < kPieces; ++piece) {
        const bool held = Plova::UIManager::GetInstance()->IsButtonGrabbed(window, NameOfPiece(piece).c_str());
        const bool wasHeld = thumbnail.mStatus[piece] == eStatus_Grabbed;
        if (held && !wasHeld) PickUp(window, piece);
        if (!held && wasHeld) Drop(window, piece);
        placed += thumbnail.mStatus[piece] == eStatus_Placed;
    }
    if (placed < kPieces) return eUpdate_Continue;
    thumbnail.mIsAssembled = true;
    DisplayFinalImage(window);
    CrystalConsole::Instance()->SetProfileData();
    RWS::SendMsg(LoadSave::FullSaveGame);
    return eUpdate_PuzzleComplete;
}

// It grows around the pointer.
void JigsawPuzzle::PickUp(const char* window, int piece) {
    constexpr float kGrowth = (kHeldSize - kTraySize) / 2;
    UI::PlayMenuSound("AFX_UI_crystal_console/AFX_UI_CC_Pickup_Piece");
    Thumbnail& thumbnail = mpThumbnails[mThumbSelected];
    const RwV2d slot = GetTraySlot(thumbnail.mTileOrder[piece]);
    LayPiece(window, piece, {slot.x - kGrowth, slot.y - kGrowth}, kHeldSize, 1);
    thumbnail.mStatus[piece] = eStatus_Grabbed;
}

void JigsawPuzzle::Drop(const char* window, int piece) {
    constexpr float kSnapDistance = 40;
    Plova::UIManager& windows = *Plova::UIManager::GetInstance();
    Thumbnail& thumbnail = mpThumbnails[mThumbSelected];
    const RwV2d place = GetBoardPlace(piece);
    RwV2d dropped{0, 0};
    windows.GetMargin(window, NameOfPiece(piece).c_str(), dropped.x, dropped.y);
    if (std::hypot(dropped.x - place.x, dropped.y - place.y) < kSnapDistance) {
        UI::PlayMenuSound("AFX_UI_crystal_console/AFX_UI_CC_Place_Piece");
        LayPiece(window, piece, place, kHeldSize, 0);
        thumbnail.mStatus[piece] = eStatus_Placed;
        windows.SetButtonGrabbable(window, NameOfPiece(piece).c_str(), false);
    } else {
        UI::PlayMenuSound("AFX_UI_crystal_console/AFX_UI_CC_Place_Piece_error");
        LayPiece(window, piece, GetTraySlot(thumbnail.mTileOrder[piece]), kTraySize, 0);
        thumbnail.mStatus[piece] = eStatus_Collected;
    }
}

void JigsawPuzzle::ShowFinalPicture(const char* window) const {
    char name[32];
    std::snprintf(name, sizeof name, "JigsawFinal%.2d", mThumbSelected);
    RwTexture* picture = Plova::UIManager::FindImageTexture(name);
    for (const char* image : {"FinalImage", "FinalImage1"}) {
        Plova::UIManager::GetInstance()->SetTexture(window, image, picture);
    }
}

void JigsawPuzzle::DisplayFinalImage(const char* window) {
    if (std::exchange(mbCompletedAnimPlayed, true)) return;
    ShowFinalPicture(window);
    UI::PlayMenuSound("AFX_UI_crystal_console/AFX_UI_CC_Puzzle_Completed");
    Plova::UIManager::GetInstance()->StartAnimation(window,
                                                    gWideScreen ? "Jiggle_FinalImage_16x9" : "Jiggle_FinalImage_4x3");
}

void JigsawPuzzle::ReleaseAllGrabbedPieces(const char* window) {
    Plova::UIManager& windows = *Plova::UIManager::GetInstance();
    for (int piece = 0; piece < kPieces; ++piece) {
        if (!windows.IsButtonGrabbed(window, NameOfPiece(piece).c_str())) continue;
        mpThumbnails[mThumbSelected].mStatus[piece] = eStatus_Collected;
    }
    windows.SetButtonGrabbed(nullptr);
}
