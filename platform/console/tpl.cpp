/*
 * Finds one image in a file in memory and returns a view into the caller's bytes, which must
 * outlive it.
 */
#include "platform/console/tpl.h"

#include <cstring>

namespace {

// The cast keeps a top byte from 0x80 on out of the sign bit.
uint32_t read32(const uint8_t* bytes) { return bytes[0] | bytes[1] << 8 | bytes[2] << 16 | uint32_t(bytes[3]) << 24; }

}  // namespace

std::span<const uint8_t> TPLImage(const void* file, size_t size, uint32_t index) {
    constexpr size_t kHeader = 8, kRecord = 8;
    const auto* bytes = static_cast<const uint8_t*>(file);
    if (size < kHeader || std::memcmp(bytes, "TPL1", 4) != 0) return {};
    // Whole records that fit: 30 bytes leave 22 / 8 = 2.
    if (index >= read32(bytes + 4) || index >= (size - kHeader) / kRecord) return {};
    const uint8_t* record = bytes + kHeader + index * kRecord;
    const size_t offset = read32(record), length = read32(record + 4);
    // Subtracting can't wrap round, as adding offset and length might.
    if (offset > size || length > size - offset) return {};
    return {bytes + offset, length};
}
