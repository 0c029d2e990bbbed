#include "game/Objects/CrystalConsole/CrystalConsole.h"

#include "game/Objects/CrystalConsole/JigsawPuzzleScreen.h"
#include "game/Objects/CrystalConsole/TilePuzzleScreen.h"
#include "game/PersistantData/SaveDataValue.h"
#include "game/UI/UIScreenManager.h"

namespace {

constexpr const char* kContainer = "CC_Container";
constexpr const char* kValue = "PuzzleData";

// Bytes only, in this order, since the first saved game.
struct SaveGame {
    TilePuzzle::Thumbnail TileSaveData[TilePuzzleNames::eThumbID_MAX];
    JigsawPuzzle::ThumbSave JigsawSaveData[JisawPuzzleNames::eThumbID_MAX];
};
static_assert(sizeof(SaveGame) == 474);

SaveGame mSaveDataStore{};

TilePuzzle& Tiles() { return *UIScreenManager::GetInstance()->GetTilePuzzleScreen()->GetTilePuzzle(); }
JigsawPuzzle& Jigsaws() { return *UIScreenManager::GetInstance()->GetJigsawPuzzleScreen()->GetJigsawPuzzle(); }

}  // namespace

void CrystalConsole::Allocate() {
    if (!s_instance) s_instance = OwnedPtr(new CrystalConsole);
}

void CrystalConsole::GetProfileData() {
    SaveGame saved;
    int size = sizeof saved;
    const bool found = Settings::GetSaveDataValueCustom(kContainer, kValue, &saved, size, PersistantData::ESDG_Full);
    if (!found || size != sizeof saved) return;
    mSaveDataStore = saved;
    for (int puzzle = 0; puzzle < TilePuzzleNames::eThumbID_MAX; ++puzzle) {
        Tiles().SetThumbSaveData(puzzle, saved.TileSaveData[puzzle]);
    }
    for (int puzzle = 0; puzzle < JisawPuzzleNames::eThumbID_MAX; ++puzzle) {
        Jigsaws().SetThumbSaveData(puzzle, saved.JigsawSaveData[puzzle]);
    }
}

void CrystalConsole::SetProfileData() {
    for (int puzzle = 0; puzzle < TilePuzzleNames::eThumbID_MAX; ++puzzle) {
        mSaveDataStore.TileSaveData[puzzle] = Tiles().GetThumbSaveData(puzzle);
    }
    for (int puzzle = 0; puzzle < JisawPuzzleNames::eThumbID_MAX; ++puzzle) {
        Jigsaws().GetThumbSaveData(puzzle, mSaveDataStore.JigsawSaveData[puzzle]);
    }
    Settings::SetSaveDataValueCustom(kContainer, kValue, &mSaveDataStore, sizeof mSaveDataStore,
                                     PersistantData::ESDG_Full);
}

// With it goes what the record keeps of the profile before beside the puzzles' states.
void CrystalConsole::ResetAllPuzzles() {
    mSaveDataStore = {};
    Tiles().ResetAllThumbs();
    Jigsaws().ResetAllThumbs();
}
