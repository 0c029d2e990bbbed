// What the displays of a level share. So far: whose remote is there.
#pragma once

#include "game/UI/Hud/FlagWord.h"

namespace HUD {

enum PadConnectFlag {
    kRemote1Connected = 0x1,
    kNunchuk1Connected = 0x2,
    kRemote2Connected = 0x4,
    kNunchuk2Connected = 0x8,
};

class UI_Manager {
public:
    static inline FlagWord padConnectFlags;  // written in every tick; set, too, for a player who isn't in the game

    static bool IsFrozen() { return false; }
    static bool UIBusy() { return false; }

    struct PadStatus {
        static bool Disconnected() { return false; }  // the game waits for a remote that has gone
    };
};

}  // namespace HUD
