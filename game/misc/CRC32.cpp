/*
 * Hands the whole block to zlib's CRC-32, starting from 0.
 */
#include "game/misc/CRC32.h"

#include <zlib.h>

uint32_t CRC32::Create(const void* data, size_t length) {
    return static_cast<uint32_t>(crc32_z(0, static_cast<const Bytef*>(data), length));
}
