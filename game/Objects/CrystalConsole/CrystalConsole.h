// The puzzles of the crystal console. There are none yet.
#pragma once

class CrystalConsole {
public:
    static void Allocate() {}
};
