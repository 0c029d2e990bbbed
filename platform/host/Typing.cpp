#include <SDL.h>

#include <string>
#include <utility>

#include "platform/host/Modules.h"
#include "platform/host/host.h"

namespace host {
namespace {

bool s_typing = false, s_hasTyped = false;
std::u16string s_typed;

// Of UTF-8, the characters of one and two bytes: the Latin alphabets. The space that has pressed a button is no text.
void appendTyped(const char* text) {
    s_hasTyped |= *text != ' ';
    if (!s_hasTyped) return;
    for (const auto* byte = reinterpret_cast<const uint8_t*>(text); *byte; ++byte) {
        if (*byte < 0x80) s_typed += char16_t(*byte);
        if (*byte >> 5 == 0b110) s_typed += char16_t((byte[0] & 0x1F) << 6 | (byte[1] & 0x3F));
    }
}

}  // namespace

void setTyping(bool typing) {
    if (std::exchange(s_typing, typing) == typing) return;
    // Otherwise input methods would keep keys for themselves.
    typing ? SDL_StartTextInput() : SDL_StopTextInput();
    s_typed.clear();
    s_hasTyped = false;
}

std::u16string takeTyped() { return std::exchange(s_typed, {}); }

bool handleTypingEvent(const SDL_Event& event) {
    if (!s_typing) return false;
    if (event.type == SDL_TEXTINPUT) {
        appendTyped(event.text.text);
        return true;
    }
    if (event.type != SDL_KEYDOWN) return false;
    const SDL_Scancode key = event.key.keysym.scancode;
    if (key == SDL_SCANCODE_BACKSPACE) {
        s_typed += u'\b';
        return true;
    }
    // Whoever chooses a button wants to press it.
    if (key >= SDL_SCANCODE_RIGHT && key <= SDL_SCANCODE_UP) s_hasTyped = false;
    return (key >= SDL_SCANCODE_A && key <= SDL_SCANCODE_0) || (key == SDL_SCANCODE_SPACE && s_hasTyped);
}

}  // namespace host
