// The form that pictures of saved games have: 16 bits a pixel, in squares of 4 x 4.
#pragma once

#include <cstdint>

#include "tools/discgen/paint/Canvas.h"

namespace discgen {

std::vector<uint8_t> MakeSavedPicture(const Canvas& canvas);

}  // namespace discgen
