// The first remote as the HUD sees it: its own button bits, read once a picture. An edge lasts until the next one.
#pragma once

#include "game/UI/Hud/Values/cStateBits.h"

namespace HUD {

class cSimpleButtons {
public:
    enum eStickBits { kStickLeft = 0x1, kStickRight = 0x2, kStickUp = 0x4, kStickDown = 0x8 };

    // While the interface is frozen nothing is held.
    void Update();
    void UpdateStick(float x, float y);  // -128 to 127 each

    bool Pressed(unsigned buttons) const { return Held(buttons) && padBits.IsEdge(buttons); }
    bool Held(unsigned buttons) const { return !blocked && padBits.IsSet(buttons); }
    void Block(bool block) { blocked = block; }
    bool IsBlocked() const { return blocked; }

    cStateBits padBits, stickBits;

private:
    bool blocked = false;
};

}  // namespace HUD
