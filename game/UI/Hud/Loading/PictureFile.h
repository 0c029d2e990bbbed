// Pictures that lie loose on the disc (".img").
//
//     u32 666 | u32 width, height, bits a pixel | the graphics chip's blocks
//     u32 0   | the engine's image chunk
#pragma once

#include <cstdint>
#include <span>

struct RwRaster;

namespace HUD {

// The caller's; null when the file is damaged.
RwRaster* ReadPictureFile(std::span<const uint8_t> file);

}  // namespace HUD
