// The profile's record of all 60 puzzles, and its way between the puzzles and the saved game.
//
// The two puzzle screens of the front end hold the puzzles, so it must exist by then. Nothing here writes to the flash
// memory: whoever sets the profile's data sends "FullSaveGame" afterwards.
#pragma once

#include "platform/rw/core/OwnedPtr.h"

class CrystalConsole {
public:
    static void Allocate();
    static CrystalConsole* Instance() { return s_instance.get(); }  // null before

    void GetProfileData();  // a profile without any leaves the puzzles as they are
    void SetProfileData();
    void ResetAllPuzzles();
    bool GetActive() const { return mbActive; }  // as a part of the interface that is shown

private:
    static inline OwnedPtr<CrystalConsole> s_instance;
    bool mbActive = false;
};
