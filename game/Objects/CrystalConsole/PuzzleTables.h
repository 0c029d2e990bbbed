// Which finds open which puzzle: 42 of sliding tiles, one for each creature, and 18 jigsaws, one for each level.
//
// Eight eggs open a level's first tile puzzle, its golden egg the second, and eight pieces its jigsaw. All that is told
// here about progress comes from the levels' statistics.
#pragma once

namespace TilePuzzleNames {

enum eThumbID : int {
    eThumbID_KARVIK,
    eThumbID_TROMVALD,
    eThumbID_THRENN_OF_SEA,
    eThumbID_SKORRIN,
    eThumbID_OMBRAX,
    eThumbID_KULGARAN,
    eThumbID_THARNOCK,
    eThumbID_THRENN_OF_EARTH,
    eThumbID_PELGRATH,
    eThumbID_VARDMOSS,
    eThumbID_DRUMVALK,
    eThumbID_PAVRINUS,
    eThumbID_THRENN_OF_FOREST,
    eThumbID_QUESSARIN,
    eThumbID_SKARROW,
    eThumbID_YLDRANE,
    eThumbID_TALLORIN,
    eThumbID_THRENN_OF_AIR,
    eThumbID_KESTRIM,
    eThumbID_ZEPPOVAR,
    eThumbID_PYROVAR,
    eThumbID_TOLMARIK,
    eThumbID_HULDRAX,
    eThumbID_PRADMUK,
    eThumbID_VOLLHAST,
    eThumbID_TESSKAR,
    eThumbID_BRUMDAST,
    eThumbID_SCOLDRIN,
    eThumbID_KALVUR,
    eThumbID_OSTRENNA,
    eThumbID_NUBBRASQ,
    eThumbID_BOSQUIVAR,
    eThumbID_FIZZWICK,
    eThumbID_ULMIVAR,
    eThumbID_PENTHORAX,
    eThumbID_SKELVAHR,
    eThumbID_Quintarel,
    eThumbID_Graventhal,
    eThumbID_LavaMelee,
    eThumbID_LavaLobber,
    eThumbID_LavaRanged,
    eThumbID_LavaBomber,
    eThumbID_MAX,
    eThumbID_NONE = eThumbID_MAX,
    eThumbID_First = 0,
    eThumbID_Invalid = -1,
};

const char* GetTilePuzzleName(eThumbID puzzle);    // the key of its creature's name
const char* GetPuzzleStreamName(eThumbID puzzle);  // where its creature's model lies

}  // namespace TilePuzzleNames

namespace JisawPuzzleNames {

enum eThumbID : int {
    eThumbID_Puzzle0,
    eThumbID_Puzzle1,
    eThumbID_Puzzle2,
    eThumbID_Puzzle3,
    eThumbID_Puzzle4,
    eThumbID_Puzzle5,
    eThumbID_Puzzle6,
    eThumbID_Puzzle7,
    eThumbID_Puzzle8,
    eThumbID_Puzzle9,
    eThumbID_Puzzle10,
    eThumbID_Puzzle11,
    eThumbID_Puzzle12,
    eThumbID_Puzzle13,
    eThumbID_Puzzle14,
    eThumbID_Puzzle15,
    eThumbID_Puzzle16,
    eThumbID_Puzzle17,
    eThumbID_MAX,
    eThumbID_First = 0,
    eThumbID_Invalid = -1,
};

const char* GetJigsawPuzzleName(eThumbID puzzle);  // the key of its level's title

}  // namespace JisawPuzzleNames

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

// The level whose finds open the puzzle; "" for none. golden: it is that level's golden egg.
const char* GetLevelName(TilePuzzleNames::eThumbID puzzle, bool& golden);
const char* GetLevelName(JisawPuzzleNames::eThumbID puzzle);

int GetTilePuzzlePieceCount(TilePuzzleNames::eThumbID puzzle, bool& golden);  // eggs, or golden eggs
bool GotAllTilePuzzlePieces(TilePuzzleNames::eThumbID puzzle);
int GetJigsawPieceCount(JisawPuzzleNames::eThumbID puzzle);
bool GotAllJigsawPieces(JisawPuzzleNames::eThumbID puzzle);
