#include "platform/host/Hand.h"

#include <SDL_keyboard.h>

#include "platform/host/Modules.h"
#include "platform/host/host.h"

namespace host {
namespace {

bool s_pads[kRemotes] = {};

// ASCII, or one of the accented letters behind it.
bool isLatin(const char* name) { return uint8_t(*name) < 0xC4; }

}  // namespace

bool holdsPad(int player) { return player > 0 || s_pads[player]; }

void takeUp(int player, bool pad) { s_pads[player] = pad; }

const char* keyName(uint32_t control) {
    const auto place = SDL_Scancode(keyFor(control));
    const char* printed = options().virtualTime ? "" : SDL_GetKeyName(SDL_GetKeyFromScancode(place));
    return *printed && isLatin(printed) ? printed : SDL_GetScancodeName(place);
}

}  // namespace host
