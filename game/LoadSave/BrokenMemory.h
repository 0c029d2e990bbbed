// The end of the game on a console whose flash memory is damaged.
#pragma once

#include <cstdint>

namespace LoadSave {

// Shows the fatal-error screen, in the console's language, when a command's result says so.
void EndIfMemoryIsBroken(int32_t result);

}  // namespace LoadSave
