// Texts of the sources are UTF-8; the game's are 16 bits a character.
#pragma once

#include "tools/discgen/source/Statement.h"

namespace discgen {

// Refuses damaged texts and characters that don't fit.
std::u16string ToWide(std::string_view text, const Place& place);

}  // namespace discgen
