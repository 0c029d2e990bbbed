// The puzzles of sliding tiles: a creature's picture in eight tiles, on a board of three by three cells.
//
// A board is shuffled anew whenever it is shown, by moves of its empty cell: so each can be solved. Once it is whole it
// stays so, and is saved at once.
#pragma once

#include <cstdint>

#include "game/Objects/CrystalConsole/PuzzleTables.h"
#include "platform/rw/math/RwTypes.h"

class TilePuzzle {
public:
    static constexpr int kWidth = 3, kCells = kWidth * kWidth, kTiles = kCells - 1;
    static constexpr int8_t kEmpty = -1;

    // As it lies in saved games.
    struct Thumbnail {
        uint8_t mIsAssembled = 0;
        int8_t mTileOrder[kCells] = {kEmpty, kEmpty, kEmpty, kEmpty, kEmpty, kEmpty, kEmpty, kEmpty, kEmpty};

        // One legal move of the empty cell, but not to `barred`. Returns where it was.
        int DoRandomShuffle(int barred);
    };

    void InitPuzzle(const char* window, TilePuzzleNames::eThumbID puzzle);
    void SetSlidingTileOrigin(float x, float y) { m_SlidingTileOrigin = {x, y}; }
    void MovePuzzleTile(int tile);
    bool Update(const char* window);  // true once the board is whole
    bool IsSolved() const;

    bool IsPuzzleComplete(TilePuzzleNames::eThumbID puzzle) const { return mpThumbnails[puzzle].mIsAssembled; }
    bool IsPuzzlePlayable(TilePuzzleNames::eThumbID puzzle) const;
    int GetPieceCount(TilePuzzleNames::eThumbID puzzle) const;

    void ResetAllThumbs();
    const Thumbnail& GetThumbSaveData(int puzzle) const { return mpThumbnails[puzzle]; }
    void SetThumbSaveData(int puzzle, const Thumbnail& saved) { mpThumbnails[puzzle] = saved; }

private:
    static constexpr int kNone = -1;

    void SelectThumb(TilePuzzleNames::eThumbID puzzle);
    void EndSlide();
    bool Complete();
    void PlaceTiles(const char* window) const;

    TilePuzzleNames::eThumbID mThumbSelected = TilePuzzleNames::eThumbID_First;
    int mPuzzleTimer = kNone;  // frames that are left of the slide
    int mSlidingPieceMoveX = 0, mSlidingPieceMoveY = 0;
    int mSlidingPieceFrom = kNone, mSlidingPieceTo = kNone;  // cells
    RwV2d m_SlidingTileOrigin{0, 0};                         // where the first cell lies
    Thumbnail mpThumbnails[TilePuzzleNames::eThumbID_MAX];
};
