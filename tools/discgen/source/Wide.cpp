/*
 * Decodes UTF-8 into 16-bit units and throws a SourceError at the first character that doesn't fit
 * in one.
 */
#include "tools/discgen/source/Wide.h"

#include <cstdint>

namespace discgen {

std::u16string ToWide(std::string_view text, const Place& place) {
    std::u16string wide;
    for (size_t i = 0; i < text.size();) {
        const auto byte = [&](size_t at) { return at < text.size() ? static_cast<uint8_t>(text[at]) : uint8_t{0}; };
        const uint8_t first = byte(i++);
        // The first byte tells how many follow. For "é", C3 A9, it is one: 3 << 6 | 0x29 = 0xE9.
        // Four-byte characters get -1, as they need more than 16 bits.
        const int more = first < 0x80 ? 0 : first >= 0xC2 && first < 0xE0 ? 1 : first >= 0xE0 && first < 0xF0 ? 2 : -1;
        unsigned code = more == 0 ? first : more == 1 ? first & 0x1F : first & 0x0F;
        bool good = more >= 0;
        for (int k = 0; good && k < more; ++k) {
            const uint8_t next = byte(i++);
            good = (next & 0xC0) == 0x80;
            code = code << 6 | (next & 0x3F);
        }
        // Below 0x800 fewer bytes would do, and 0xD800 to 0xDFFF are surrogates, not characters.
        if (!good || (more == 2 && (code < 0x800 || (code >= 0xD800 && code < 0xE000)))) {
            throw SourceError(place, "a character that the game doesn't have, or a file that isn't UTF-8");
        }
        wide += static_cast<char16_t>(code);
    }
    return wide;
}

}  // namespace discgen
