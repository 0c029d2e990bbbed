// Makes a bitmap font out of an alphabet of lines.
#pragma once

#include <cstdint>

#include "tools/discgen/paint/Letters.h"
#include "tools/discgen/paint/Textures.h"

namespace discgen {

struct MadeFont {
    Texture texture;  // called as the font
    std::vector<uint8_t> resource;
};

MadeFont MakeFont(const std::string& name, const Letters& letters, float pen, bool large = false);

}  // namespace discgen
