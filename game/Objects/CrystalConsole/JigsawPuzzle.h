// The jigsaws. None can be played yet.
#pragma once

#include "game/Objects/CrystalConsole/PuzzleTables.h"

class JigsawPuzzle {
public:
    bool IsPuzzleComplete(JisawPuzzleNames::eThumbID) const { return false; }
};
