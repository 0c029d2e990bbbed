// The checksum of saved games.
#pragma once

#include <cstddef>
#include <cstdint>

struct CRC32 {
    static uint32_t Create(const void* data, size_t length);
};
