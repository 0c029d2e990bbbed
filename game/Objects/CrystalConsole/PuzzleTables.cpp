/*
 * Turns a puzzle's ID into the names that belong to it and into the number of finds that its
 * level's statistics hold. The queries about progress build on one another: from the ID to a
 * level's name, from there to its statistics, then to a count, and at last to a yes or no. For
 * tile puzzles a golden flag travels along as an out parameter and decides which finds are counted
 * and how many are wanted. An ID outside its enum gives an empty name.
 */
#include "game/Objects/CrystalConsole/PuzzleTables.h"

#include "game/ProgressTracking/CGameStatTracker.h"
#include "game/System/Core/Debug.h"

static constexpr int kPiecesPerLevel = 8;  // eggs, and pieces of its jigsaw

namespace TilePuzzleNames {

// Indexed by eThumbID, so a row must move together with its enum value. One row too many doesn't
// compile, but one too few does, and leaves a null pointer at the end.
static constexpr const char* scCharacterNames[eThumbID_MAX] = {
    "Karvik",
    "Tromvald",
    "Threnn_of_the_Sea",
    "Skorrin",
    "Ombrax",
    "Kulgaran",
    "Tharnock",
    "Threnn_of_the_Earth",
    "Pelgrath",
    "Vardmoss",
    "Drumvalk",
    "Pavrnus",
    "Threnn_of_the_Forest",
    "Quessarin",
    "Skarrow",
    "Yldrane",
    "Tallorin",
    "Threnn_of_the_Sky",
    "Kestrim",
    "Zeppovar",
    "Pyrovar",
    "Tolmarik",
    "Huldrax",
    "Pradmuk",
    "Vollhast",
    "Tesskar",
    "Brumdast",
    "Scoldrin",
    "Kalvur",
    "Ostrenna",
    "Nubbrasq",
    "Bosquivar",
    "Fizzwick",
    "Ulmivar",
    "Penthorax",
    "Skelvahr",
    "Quintarel",
    "Graventhal",
    "Lava_Fighter",
    "Lava_Lobber",
    "Lava_Shooter",
    "Vulmaw",
};

static constexpr const char* scPuzzleStreamName[eThumbID_MAX] = {
    "UICharacter.Karvik",     "UICharacter.Tromvald",   "UICharacter.TOS",       "UICharacter.Skorrin",
    "UICharacter.Ombrax",     "UICharacter.Kulgaran",   "UICharacter.Tharnock",  "UICharacter.TOE",
    "UICharacter.Pelgrath",   "UICharacter.Vardmoss",   "UICharacter.Drumvalk",  "UICharacter.Pavrinus",
    "UICharacter.TOF",        "UICharacter.Quessarin",  "UICharacter.Skarrow",   "UICharacter.Yldrane",
    "UICharacter.Tallorin",   "UICharacter.TOA",        "UICharacter.Vesparo",   "UICharacter.Zeppovar",
    "UICharacter.Pyrovar",    "UICharacter.Tolmarik",   "UICharacter.HWZ",       "UICharacter.Pradmuk",
    "UICharacter.Vollhast",   "UICharacter.Tesskar",    "UICharacter.Brumdast",  "UICharacter.Scoldrin",
    "UICharacter.Kalvur",     "UICharacter.Ostrenna",   "UICharacter.Nubbrasq",  "UICharacter.Bosquivar",
    "UICharacter.Fizzwick",   "UICharacter.Ulmivar",    "UICharacter.Penthorax", "UICharacter.Skelvar",
    "UICharacter.YZQ",        "UICharacter.Graventhal", "UICharacter.LavaMelee", "UICharacter.LavaLobber",
    "UICharacter.LavaRanged", "UICharacter.LavaBomber",
};

// eThumbID_NONE equals eThumbID_MAX and so counts as missing, like eThumbID_Invalid, which is -1.
static bool Exists(eThumbID puzzle) { return puzzle >= eThumbID_First && puzzle < eThumbID_MAX; }

const char* GetTilePuzzleName(eThumbID puzzle) {
    RWS_ASSERT(Exists(puzzle), "Thumb ID out of range");
    return Exists(puzzle) ? scCharacterNames[puzzle] : "";
}

const char* GetPuzzleStreamName(eThumbID puzzle) {
    RWS_ASSERT(Exists(puzzle), "Out of range");
    return Exists(puzzle) ? scPuzzleStreamName[puzzle] : "";
}

}  // namespace TilePuzzleNames

namespace JisawPuzzleNames {

static bool Exists(eThumbID puzzle) { return puzzle >= eThumbID_First && puzzle < eThumbID_MAX; }

// The levels have the order of the puzzles.
const char* GetJigsawPuzzleName(eThumbID puzzle) {
    RWS_ASSERT(Exists(puzzle), "Thumb ID out of range");
    return Exists(puzzle) ? GetLevelTitleUIStringID(static_cast<eStoryLevels>(puzzle)) : "";
}

}  // namespace JisawPuzzleNames

// Searches sLevelLookups first, then sTTLookups. Puzzle 10 is in the egg column of enforest1 and
// leaves golden false; 12 is in the golden column of the same row and sets it; 31 turns up in the
// second table, at ArenaForest.
const char* GetLevelName(TilePuzzleNames::eThumbID puzzle, bool& golden) {
    golden = false;
    const auto find = [&](const auto& lookups) -> const char* {
        for (const PuzzleLookup& row : lookups) {
            // Written anew for each row, so a search without a match leaves it false.
            golden = row.EggPuzzleID != puzzle && row.GoldenEggPuzzleID == puzzle;
            if (golden || row.EggPuzzleID == puzzle) return row.pLevelName;
        }
        return nullptr;
    };
    // 42 has to stop here: it fills the egg column of rows that have no such puzzle, and would
    // match the last row of sLevelLookups.
    if (!TilePuzzleNames::Exists(puzzle)) return "";
    const char* level = find(sLevelLookups);
    if (!level) level = find(sTTLookups);
    return level ? level : "";
}

const char* GetLevelName(JisawPuzzleNames::eThumbID puzzle) {
    RWS_ASSERT(JisawPuzzleNames::Exists(puzzle), "Invalid jigsaw id");
    // Takes the row by its index instead of searching, so the first 18 rows must stay sorted by
    // JigsawPuzzleID, from 0 to 17.
    return JisawPuzzleNames::Exists(puzzle) ? sLevelLookups[puzzle].pLevelName : "";
}

static const ProgressTracking::LevelStats* FindStats(const char* level) {
    RWS_ASSERT(*level, "Failed to find level name");
    return ProgressTracking::CGameStatTracker::GetInstance()->GetLevelStats(level);
}

int GetTilePuzzlePieceCount(TilePuzzleNames::eThumbID puzzle, bool& golden) {
    const ProgressTracking::LevelStats* stats = FindStats(GetLevelName(puzzle, golden));
    RWS_ASSERT(stats, "Failed to find stats for this puzzle");
    // A level without statistics counts as one where nothing has been found.
    if (!stats) return 0;
    return golden ? stats->GetNumCollectedGoldenEggs() : stats->GetNumCollectedEggs();
}

bool GotAllTilePuzzlePieces(TilePuzzleNames::eThumbID puzzle) {
    bool golden = false;
    // Needs a statement of its own: golden must be set before the comparison below reads it.
    const int count = GetTilePuzzlePieceCount(puzzle, golden);
    return count == (golden ? 1 : kPiecesPerLevel);
}

int GetJigsawPieceCount(JisawPuzzleNames::eThumbID puzzle) {
    const ProgressTracking::LevelStats* stats = FindStats(GetLevelName(puzzle));
    return stats ? stats->GetNumCollectedJigsawPieces() : 0;
}

bool GotAllJigsawPieces(JisawPuzzleNames::eThumbID puzzle) { return GetJigsawPieceCount(puzzle) == kPiecesPerLevel; }
