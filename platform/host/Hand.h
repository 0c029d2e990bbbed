// What the players hold, and what their keys are called: so that the game can speak of what is in the hand.
//
// Who used a gamepad last holds that one. Else the first player has keyboard and mouse; the second never has. While an
// input script runs, only its lines "pad" and "keys" decide. Main thread only.
#pragma once

#include <cstdint>

namespace host {

bool holdsPad(int player);
void takeUp(int player, bool pad);  // for the devices and the input script

// What stands on the key for this control (Controls.h), as UTF-8: a letter as the player's layout has it, or a name
// like "Space" and "Left Shift". Where a keyboard has other alphabets, its Latin letter. In virtual time the layout is
// the US one. Valid until the next call.
const char* keyName(uint32_t control);

}  // namespace host
