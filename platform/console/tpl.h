// Texture-palette files: "TPL1", u32 count, for each image {u32 offset, u32 size}, then the images. Little-endian.
#pragma once

#include <cstddef>
#include <cstdint>
#include <span>

// The bytes of one image; empty when there is no such image or the file doesn't hold all of it.
std::span<const uint8_t> TPLImage(const void* file, size_t size, uint32_t index);
