// The puzzles of the crystal console. There are none yet.
#pragma once

class CrystalConsole {
public:
    static void Allocate() {}
    static CrystalConsole* Instance() { return nullptr; }
    bool GetActive() const { return false; }
    void ResetAllPuzzles() {}
    void GetProfileData() {}
    void SetProfileData() {}
};
