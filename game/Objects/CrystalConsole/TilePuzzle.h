// The puzzles of sliding tiles. None can be played yet.
#pragma once

#include "game/Objects/CrystalConsole/PuzzleTables.h"

class TilePuzzle {
public:
    bool IsPuzzlePlayable(TilePuzzleNames::eThumbID) const { return false; }
    bool IsPuzzleComplete(TilePuzzleNames::eThumbID) const { return false; }
    int GetPieceCount(TilePuzzleNames::eThumbID) const { return 0; }
};
