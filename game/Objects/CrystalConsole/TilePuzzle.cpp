/*
 * Runs the board of one sliding puzzle at a time, from the shuffle to the save once it is whole.
 * InitPuzzle has to come first, as it picks the board that the later calls work on. MovePuzzleTile
 * merely notes a slide; Update lets the timer run down, swaps the two cells at its end and then
 * looks whether the board is solved. PlaceTiles works out the places on the screen from the order
 * and the timer, so the order stays as it was while a tile is under way.
 */
#include "game/Objects/CrystalConsole/TilePuzzle.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <string>
#include <utility>

#include "game/LoadSave/LoadSave.h"
#include "game/Objects/CrystalConsole/CrystalConsole.h"
#include "game/Objects/CrystalConsole/PuzzlePicture.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/System/Core/Debug.h"
#include "game/System/Locale/Locale.h"
#include "game/UI/MenuUtils.h"
#include "game/UI/Plova/UIManager.h"
#include "game/misc/Rand.h"

static constexpr int8_t TargetPuzzleTileOrder[TilePuzzle::kCells] = {0, 1, 2, 3, 4, 5, 6, 7, TilePuzzle::kEmpty};
static constexpr int kSlideFrames = 10;
static constexpr int kTileSize = 100;  // units of the virtual screen

static std::string NameOfTile(int tile) { return "ImageTile" + std::to_string(tile); }

bool TilePuzzle::IsPuzzlePlayable(TilePuzzleNames::eThumbID puzzle) const {
    bool golden = false;
    // The call must stand before `wanted` in this declaration, because it sets golden.
    const int count = GetTilePuzzlePieceCount(puzzle, golden), wanted = golden ? 1 : 8;
    RWS_ASSERT(count <= wanted, "Invalid number of eggs for this level");
    return count >= wanted;
}

int TilePuzzle::GetPieceCount(TilePuzzleNames::eThumbID puzzle) const {
    bool golden = false;
    return GetTilePuzzlePieceCount(puzzle, golden);
}

void TilePuzzle::ResetAllThumbs() { std::ranges::fill(mpThumbnails, Thumbnail{}); }

void TilePuzzle::SelectThumb(TilePuzzleNames::eThumbID puzzle) {
    const bool exists = puzzle >= 0 && puzzle < TilePuzzleNames::eThumbID_MAX;
    RWS_ASSERT(exists, "Invalid puzzle ID (please replace this number, too");
    // An ID out of range leaves the former board selected, so mThumbSelected stays a valid index.
    if (exists) mThumbSelected = puzzle;
}

// Works with offsets in the cell order: 1 is a step to the side, kWidth a step to another row.
// With the empty cell at 8 the ways are -1 and -3; if -1 is drawn, the empty cell goes to 7 and 8
// is returned. With 8 barred, the next call drops the way +1 and keeps -1 and -3.
int TilePuzzle::Thumbnail::DoRandomShuffle(int barred) {
    const int empty = static_cast<int>(std::ranges::find(mTileOrder, kEmpty) - mTileOrder);
    const int column = empty % kWidth, row = empty / kWidth;
    int ways[4], count = 0;
    if (column > 0) ways[count++] = -1;
    if (column < kWidth - 1) ways[count++] = 1;
    if (row > 0) ways[count++] = -kWidth;
    if (row < kWidth - 1) ways[count++] = kWidth;
    // Even a corner has two ways, so one is left after this and the remainder below has no zero
    // divisor. A `barred` of -1 matches no way from any cell.
    count = static_cast<int>(std::remove(ways, ways + count, barred - empty) - ways);
    std::swap(mTileOrder[empty], mTileOrder[empty + ways[RWS::Rand() % count]]);
    return empty;
}

bool TilePuzzle::IsSolved() const {
    return std::ranges::equal(mpThumbnails[mThumbSelected].mTileOrder, TargetPuzzleTileOrder);
}

void TilePuzzle::InitPuzzle(const char* window, TilePuzzleNames::eThumbID puzzle) {
    constexpr int kShuffles = 10;
    SelectThumb(puzzle);
    // Whoever left in the midst of a slide must not find it going on here: the board could never be solved.
    EndSlide();
    mPuzzleTimer = kNone;
    Thumbnail& board = mpThumbnails[mThumbSelected];
    std::ranges::copy(TargetPuzzleTileOrder, board.mTileOrder);
    // Moves that take each other back would leave a board that one press solves.
    for (int move = 0, before = kNone; move < kShuffles || IsSolved(); ++move) before = board.DoRandomShuffle(before);

    for (int cell = 0; cell < kCells; ++cell) {  // the last is the whole picture
        char name[32];
        // Two digits for the puzzle, and cells counted from 1: puzzle 3 takes TilePuzzle03_01 to
        // TilePuzzle03_09.
        std::snprintf(name, sizeof name, "TilePuzzle%.2d_0%d", mThumbSelected, cell + 1);
        SetPuzzlePicture(window, cell, name);
    }
    const char16_t* name = Locale::FindString(TilePuzzleNames::GetTilePuzzleName(mThumbSelected));
    for (const char* element : {"CharacterName", "CharacterNameShadow"}) {
        Plova::UIManager::GetInstance()->SetTextBlockString(window, element, name);
    }
}

void TilePuzzle::EndSlide() {
    mSlidingPieceFrom = mSlidingPieceTo = kNone;
    mSlidingPieceMoveX = mSlidingPieceMoveY = 0;
}

void TilePuzzle::MovePuzzleTile(int tile) {
    const Thumbnail& board = mpThumbnails[mThumbSelected];
    // Presses during a slide are dropped without a sound. A second one would overwrite the cells
    // that Update has yet to swap.
    if (board.mIsAssembled || mSlidingPieceFrom != kNone) return;
    const auto find = [&](int8_t content) {
        const auto* cell = std::ranges::find(board.mTileOrder, content);
        return cell == std::end(board.mTileOrder) ? kNone : static_cast<int>(cell - board.mTileOrder);
    };
    const int from = find(static_cast<int8_t>(tile)), to = find(kEmpty);
    const int x = to % kWidth - from % kWidth, y = to / kWidth - from / kWidth;
    // Neighbours differ by one step in a single direction. Cells 2 and 3 follow each other in the
    // order but lie at x = -2, y = 1, which sums to 3 and is refused.
    if (from == kNone || to == kNone || std::abs(x) + std::abs(y) != 1) {
        UI::PlayMenuSound("AFX_UI_crystal_console/AFX_UI_CC_Slide_Piece_error");
        return;
    }
    mSlidingPieceFrom = from;
    mSlidingPieceTo = to;
    mSlidingPieceMoveX = x;
    mSlidingPieceMoveY = y;
    mPuzzleTimer = kSlideFrames;
    UI::PlayMenuSound("AFX_UI_crystal_console/AFX_UI_CC_Slide_Piece");
}

// A slide starts with the timer at 10. Ten calls lower it to 0 and show the tile 10, 20, up to 100
// units on its way; the eleventh swaps the cells. After that the timer rests at -1 and the calls
// just place the tiles.
bool TilePuzzle::Update(const char* window) {
    if (mPuzzleTimer == 0) {
        int8_t* cells = mpThumbnails[mThumbSelected].mTileOrder;
        if (mSlidingPieceFrom != kNone) std::swap(cells[mSlidingPieceFrom], cells[mSlidingPieceTo]);
        EndSlide();
        // Leaves the timer at 0, so a further call would come here again and return true once
        // more.
        if (IsSolved()) return Complete();
    }
    if (mPuzzleTimer >= 0) --mPuzzleTimer;
    PlaceTiles(window);
    return false;
}

bool TilePuzzle::Complete() {
    // The exchange lets the save be asked for just the first time, however often a whole board is
    // reported.
    if (!std::exchange(mpThumbnails[mThumbSelected].mIsAssembled, uint8_t{1})) {
        CrystalConsole::Instance()->SetProfileData();
        RWS::SendMsg(LoadSave::FullSaveGame);
    }
    return true;
}

void TilePuzzle::PlaceTiles(const char* window) const {
    constexpr float kOffScreen = 2000;
    Plova::UIManager& windows = *Plova::UIManager::GetInstance();
    // Put out of sight first, then brought back below if the pointer is over a tile.
    windows.SetMargin(window, "Gleam", 0, kOffScreen);
    for (int cell = 0; cell < kCells; ++cell) {
        const int tile = mpThumbnails[mThumbSelected].mTileOrder[cell];
        if (tile == kEmpty) continue;
        // Grows as the timer falls: at 7 it is (10 - 7) * 100 / 10 = 30 units towards the empty
        // cell. Tiles that aren't sliding get 0.
        const int way = cell == mSlidingPieceFrom ? (kSlideFrames - mPuzzleTimer) * kTileSize / kSlideFrames : 0;
        const float x = m_SlidingTileOrigin.x + float(kTileSize * (cell % kWidth) + way * mSlidingPieceMoveX);
        const float y = m_SlidingTileOrigin.y + float(kTileSize * (cell / kWidth) + way * mSlidingPieceMoveY);
        const std::string name = NameOfTile(tile);
        windows.SetMargin(window, name.c_str(), x, y);
        if (windows.IsMouseOver(window, name.c_str())) windows.SetMargin(window, "Gleam", x, y);
    }
}
