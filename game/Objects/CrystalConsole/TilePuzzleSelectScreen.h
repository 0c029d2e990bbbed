// The gallery of sliding tiles. A puzzle that is solved shows its creature instead.
#pragma once

#include "game/Objects/CrystalConsole/PuzzleGallery.h"

class TilePuzzleSelectScreen : public PuzzleGallery {
public:
    TilePuzzleSelectScreen();
    void PreActivate() override;

private:
    bool IsUnlocked(int puzzle) const override;
    bool IsComplete(int puzzle) const override;
    int GetCountFrame(int puzzle) const override;
    void Open(int puzzle) override;
};
