// Writes the picture files that lie outside the streams: whole screens (".img") and the images of saved games (".tpl").
#pragma once

#include <cstdint>
#include <span>
#include <vector>

struct RwImage;

namespace assets {

std::vector<uint8_t> WriteScreen(const RwImage& image);   // as it is
std::vector<uint8_t> WritePicture(const RwImage& image);  // an eighth of the size; sides are multiples of 4
std::vector<uint8_t> WriteTPL(std::span<const std::vector<uint8_t>> images);

}  // namespace assets
