// How many puzzles there are, and how many of them are open.
#pragma once

#include <string>

#include "game/Objects/CrystalConsole/PuzzleTables.h"
#include "game/UI/Screens/Map/CDiveziVaroze.h"
#include "game/UI/UIScreenManager.h"

// Puzzles that can be solved, of those whose level is on the disc.
struct PuzzleCount {
    void Add(const char* level, bool isOpen) {
        if (!CDiveziVaroze::HasLevel(level)) return;
        ++all;
        open += isOpen;
    }
    std::string ToText() const { return std::to_string(open) + "/" + std::to_string(all); }
    int open = 0, all = 0;
};

inline PuzzleCount CountTilePuzzles(const UIScreenManager& screens) {
    PuzzleCount count;
    for (int puzzle = 0; puzzle < TilePuzzleNames::eThumbID_MAX; ++puzzle) {
        bool golden;
        count.Add(GetLevelName(static_cast<TilePuzzleNames::eThumbID>(puzzle), golden),
                  screens.TilePuzzleUnlocked(puzzle));
    }
    return count;
}

inline PuzzleCount CountJigsaws(const UIScreenManager& screens) {
    PuzzleCount count;
    for (int puzzle = 0; puzzle < JisawPuzzleNames::eThumbID_MAX; ++puzzle) {
        count.Add(GetLevelName(static_cast<JisawPuzzleNames::eThumbID>(puzzle)), screens.JigsawPuzzleUnlocked(puzzle));
    }
    return count;
}
