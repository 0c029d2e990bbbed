// The puzzles that a place has opened: how its icon announces them, and the ways into them.
#include <utility>

#include "game/Objects/CrystalConsole/JigsawPuzzleScreen.h"
#include "game/Objects/CrystalConsole/PuzzleTables.h"
#include "game/Objects/CrystalConsole/TilePuzzleScreen.h"
#include "game/UI/Screens/Creatures/VanityScreen.h"
#include "game/UI/Screens/Map/CDiveziVaroze.h"
#include "game/UI/Screens/Map/UIMapButton.h"
#include "game/UI/UIScreenManager.h"

static constexpr const char* kIconClumpStates[] = {"DefaultState", "JigsawUnlocked", "EggPuzzleUnlocked",
                                                   "CharacterUnlocked", "LevelComplete"};

static void AnnouncePuzzles(sButtonStateInfo& info, const PuzzleLookup& puzzles, Animation::UIMapButton* icon) {
    const UIScreenManager& screens = *UIScreenManager::GetInstance();
    const int jigsaw = puzzles.JigsawPuzzleID, egg = puzzles.EggPuzzleID, golden = puzzles.GoldenEggPuzzleID;
    const bool jigsawLeft = jigsaw != JisawPuzzleNames::eThumbID_Invalid && !screens.IsJigsawPuzzleComplete(jigsaw);
    const bool eggLeft = egg != TilePuzzleNames::eThumbID_NONE && !screens.IsTilePuzzleComplete(egg);
    const bool goldenLeft = !screens.IsTilePuzzleComplete(golden);
    if (!jigsawLeft && !eggLeft && !goldenLeft) {
        if (icon) icon->SafeChangeState(kIconClumpStates[eLevelComplete]);
        return info.SetComplete();
    }
    info.SetAvailable(eDefault, true);
    info.SetAvailable(eJigsaw, jigsawLeft && screens.JigsawPuzzleUnlocked(jigsaw));
    info.SetAvailable(eEgg, eggLeft && screens.TilePuzzleUnlocked(egg));
    info.SetAvailable(eGoldenEgg, goldenLeft && screens.TilePuzzleUnlocked(golden));
}

void CDiveziVaroze::InitButtonIconSwitch() {
    for (int level = 0; level < kNumLocations; ++level) {
        mButtonStatesStory[level].Reset();
        AnnouncePuzzles(mButtonStatesStory[level], sLevelLookups[level], FindIcon(level));
    }
    for (int arena = 0; arena < eTT_Num; ++arena) {
        mButtonStatesTT[arena].Reset();
        if (IsOpen(arena, E_DiveziVaroze)) {
            AnnouncePuzzles(mButtonStatesTT[arena], sTTLookups[arena], FindIcon(arena, E_DiveziVaroze));
        }
    }
}

void CDiveziVaroze::UpdateButtonIconSwitch(float seconds) {
    ForAllPlaces([&](int index, E_LocationType type) {
        sButtonStateInfo& info = type == E_Story ? mButtonStatesStory[index] : mButtonStatesTT[index];
        info.Update(seconds);
        Animation::UIMapButton* icon = std::exchange(info.m_wantPulseAnim, false) ? FindIcon(index, type) : nullptr;
        // One that is lit would only flicker: it lights up again in its next tick.
        if (icon && !icon->IsLit()) {
            icon->SafeChangeState(kIconClumpStates[info.m_currentState]);
        }
    });
}

bool CDiveziVaroze::BonusCharacterAvail(int index, E_LocationType type) {
    static bool everyOther = false;
    if (IsTesting()) return everyOther = !everyOther;
    const PuzzleLookup& puzzles = type == E_Story ? sLevelLookups[index] : sTTLookups[index];
    return GotAllTilePuzzlePieces(TilePuzzleNames::eThumbID(puzzles.GoldenEggPuzzleID));
}

bool CDiveziVaroze::HasScreen(EScreen id) {
    const WiiUIScreen* screen = UIScreenManager::GetInstance()->GetUIScreenByID(id);
    return screen && RWS::FileSystem::Exists(screen->GetXamlName());
}

void CDiveziVaroze::LeaveFor(EScreen screen) {
    if (!HasScreen(screen)) return;
    UIScreenManager::GetInstance()->TriggerNewScreen(screen);
    RWS::SendMsg("SetCamZoomedOut");
    SetAmbience(kGeneralAmbience);
}

// One that is solved shows its creature instead.
void CDiveziVaroze::OpenTilePuzzle(int puzzle) {
    UIScreenManager& screens = *UIScreenManager::GetInstance();
    const auto id = TilePuzzleNames::eThumbID(puzzle);
    if (!screens.IsTilePuzzleComplete(id)) {
        screens.GetTilePuzzleScreen()->SetPuzzleId(id);
        return LeaveFor(EScreen_TilePuzzle);
    }
    static_cast<VanityScreen*>(screens.GetUIScreenByID(EScreen_Vanity))->SetPuzzleId(id);
    screens.SetEnteredPuzzleFromMain(true);
    LeaveFor(EScreen_Vanity);
}

void CDiveziVaroze::OpenJigsaw(int puzzle) {
    UIScreenManager::GetInstance()->GetJigsawPuzzleScreen()->SetPuzzleId(JisawPuzzleNames::eThumbID(puzzle));
    LeaveFor(EScreen_JigsawPuzzle);
}
