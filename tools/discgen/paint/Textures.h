// Turns painted pictures into the engine's textures.
#pragma once

#include <string>

#include "tools/discgen/paint/Canvas.h"

namespace discgen {

struct Texture {
    std::string name;
    std::vector<Canvas> levels;  // each half as large as the one before
    bool repeats = false;
    std::string stream = {};  // of its own, in an album
};

// With smaller levels down to a single pixel.
Texture MakeTexture(std::string name, Canvas canvas, bool repeats = false);
std::vector<uint8_t> WriteDictionary(const std::vector<Texture>& textures);

}  // namespace discgen
