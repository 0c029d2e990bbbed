// Which level's finds open which puzzle. None opens yet.
#pragma once

namespace TilePuzzleNames {
enum eThumbID : int { eThumbID_MAX = 42, eThumbID_NONE = eThumbID_MAX };
}
namespace JisawPuzzleNames {
enum eThumbID : int { eThumbID_Invalid = -1, eThumbID_MAX = 18 };
}

struct PuzzleLookup {
    const char* pLevelName;
    int EggPuzzleID, JigsawPuzzleID, GoldenEggPuzzleID;  // 42 is no tile puzzle, -1 no jigsaw
};

inline constexpr PuzzleLookup sLevelLookups[] = {
    {"enforest1", 10, 0, 12}, {"enforest2", 11, 1, 38}, {"enforest3", 13, 2, 22}, {"enforest4", 14, 3, 23},
    {"ensea1", 0, 4, 2},      {"ensea2", 3, 5, 39},     {"ensea3", 1, 6, 28},     {"ensea4", 4, 7, 29},
    {"enair1", 15, 8, 17},    {"enair2", 18, 9, 40},    {"enair3", 16, 10, 27},   {"enair4", 19, 11, 24},
    {"enearth1", 6, 12, 7},   {"enearth2", 5, 13, 41},  {"enearth3", 9, 14, 25},  {"enearth4", 8, 15, 26},
    {"envolc1", 21, 16, 32},  {"envolc2", 20, 17, 36},  {"envolc2", 42, -1, 37},
};
inline constexpr PuzzleLookup sTTLookups[] = {
    {"ArenaForest", 42, -1, 31}, {"ArenaSea", 42, -1, 30},  {"ArenaAir", 42, -1, 33},
    {"ArenaEarth", 42, -1, 34},  {"ArenaLava", 42, -1, 35},
};

inline bool GotAllTilePuzzlePieces(TilePuzzleNames::eThumbID) { return false; }
inline bool GotAllJigsawPieces(JisawPuzzleNames::eThumbID) { return false; }
