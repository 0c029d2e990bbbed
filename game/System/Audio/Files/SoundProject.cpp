/*
 * Parses a project header with one cursor that each field moves on, so the fields must be taken in
 * file order.
 */
#include "game/System/Audio/Files/SoundProject.h"

#include <algorithm>
#include <climits>
#include <cstdint>
#include <utility>

#include "game/misc/ByteOrder.h"

namespace Audio {

std::optional<SPHeader> SPHeader::Read(const char* bytes, unsigned length) {
    // The upper limit keeps each size within an int, as MemoryStream takes it.
    if (length < kSize || length > INT_MAX - kStart) return std::nullopt;
    const auto takeName = [&] {
        const std::string text(bytes, std::find(bytes, bytes + kNameSize, 0));
        bytes += kNameSize;
        return text;
    };
    const auto takeNumber = [&] {
        return GetLE32(reinterpret_cast<const uint8_t*>(std::exchange(bytes, bytes + sizeof(uint32_t))));
    };
    SPHeader header;
    header.name = takeName();
    for (SPFileEntry& entry : header.entries) {
        // Braces evaluate from left to right, which the moving cursor depends on.
        entry = {takeNumber(), takeNumber(), takeName()};
        // Comparing with what remains avoids a sum that could overflow: at length 1000, offset 900
        // leaves 100 bytes.
        if (entry.offset > length || entry.size > length - entry.offset) return std::nullopt;
    }
    if (header.entries[kEvents].size == 0) return std::nullopt;
    return header;
}

}  // namespace Audio
