// The signs of buttons in texts: "Ⓐ" jumps and accepts, "Ⓑ" strikes and leads back, "Ⓨ" changes heroes, "Ⓡ" shoots, "Ⓛ"
// is the super attack, "Ⓢ" the stick that walks, "Ⓜ" what drags, "Ⓧ" skips a film, "Ⓗ" opens the system menu. "ⓐ" stays
// as it is, for the second player, who has no keys.
//
// Texts hold only the sign. Who has keyboard and mouse in the hand sees the keys instead, by the names that they have
// in his layout and his language ("key_space" and its like, where the disc has such a text). Two players see both.
#pragma once

#include <cstdint>
#include <string>

namespace UI {

std::u16string NameKey(uint32_t control);  // one of platform/host/Controls.h; 0: the mouse
// What the player has for a sign: a key's name, or the letter on his gamepad.
std::u16string NameButton(char16_t sign, int player);

}  // namespace UI
