// The jigsaws: a level's picture in eight pieces, which are dragged from a tray to their places on a board.
//
// A piece that is let go near its own place stays there, any other goes back. An unfinished jigsaw begins anew the next
// time; a finished one stays so, and is saved at once. All places are in units of the window.
#pragma once

#include <cstdint>

#include "game/Objects/CrystalConsole/PuzzleTables.h"
#include "platform/rw/math/RwTypes.h"

class JigsawPuzzle {
public:
    static constexpr int kPieces = 8;
    enum eUpdate { eUpdate_Continue, eUpdate_PuzzleComplete };
    enum eStatus : int8_t { eStatus_Collected, eStatus_Grabbed, eStatus_Placed };

    // As it lies in saved games. The game only cares for mIsAssembled.
    struct ThumbSave {
        uint8_t mNumPiecesCollected, mIsAssembled, mGotAllPieces;
    };

    struct Thumbnail {
        Thumbnail() { ResetPuzzle(); }
        void ResetPuzzle();

        bool mIsAssembled;
        int8_t mTileOrder[kPieces];  // in the tray
        eStatus mStatus[kPieces] = {};
    };

    void InitScreen(const char* window);
    void InitPuzzle(const char* window, JisawPuzzleNames::eThumbID puzzle);
    eUpdate Update(const char* window);
    void ReleaseAllGrabbedPieces(const char* window);

    bool IsPuzzleComplete(JisawPuzzleNames::eThumbID puzzle) const { return mpThumbnails[puzzle].mIsAssembled; }
    void ResetAllThumbs();
    void GetThumbSaveData(int puzzle, ThumbSave& saved) const {
        saved.mIsAssembled = mpThumbnails[puzzle].mIsAssembled;
    }
    void SetThumbSaveData(int puzzle, const ThumbSave& saved) {
        mpThumbnails[puzzle].mIsAssembled = saved.mIsAssembled;
    }

private:
    void LayPiece(const char* window, int piece, RwV2d place, float size, int zIndex) const;
    void PickUp(const char* window, int piece);
    void Drop(const char* window, int piece);
    void ShowFinalPicture(const char* window) const;
    void DisplayFinalImage(const char* window);

    JisawPuzzleNames::eThumbID mThumbSelected = JisawPuzzleNames::eThumbID_First;
    bool mbCompletedAnimPlayed = false;  // since the screen was set up
    Thumbnail mpThumbnails[JisawPuzzleNames::eThumbID_MAX];
};
