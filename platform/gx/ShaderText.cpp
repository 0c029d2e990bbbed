/*
 * Turns a shader key into a short text and back, so that it can be logged and listed. Both
 * directions start from an empty key's bytes and deal only with the differences, so the texts
 * depend on the key's layout and defaults.
 */
#include "platform/gx/ShaderText.h"

#include <array>
#include <charconv>
#include <cstring>

namespace gx {
namespace {

constexpr size_t kSize = sizeof(ShaderKey);
constexpr int kHexadecimal = 16;

std::array<uint8_t, kSize> bytesOf(const ShaderKey& key) {
    std::array<uint8_t, kSize> bytes;
    std::memcpy(bytes.data(), &key, kSize);
    return bytes;
}

}  // namespace

std::string toText(const ShaderKey& key) {
    static constexpr char kDigits[] = "0123456789abcdef";
    const auto bytes = bytesOf(key), empty = bytesOf({});
    std::string text;
    for (size_t i = 0; i < kSize; ++i) {
        if (bytes[i] == empty[i]) continue;
        // A run begins with its place: bytes 5 and 6 with 0x0a and 0xff become "5:0aff".
        if (i == 0 || bytes[i - 1] == empty[i - 1]) text += (text.empty() ? "" : " ") + std::to_string(i) + ":";
        text += {kDigits[bytes[i] >> 4], kDigits[bytes[i] & 15]};
    }
    return text;
}

ShaderKey toShaderKey(std::string_view text) {
    auto bytes = bytesOf({});
    size_t place = 0;
    for (const char *at = text.data(), *end = at + text.size(); at < end;) {
        // Expects the form that toText writes. The number ends at the colon, and each pair of
        // digits then moves place on by one byte.
        const char* colon = std::from_chars(at, end, place).ptr;
        for (at = colon + 1; at < end && *at != ' '; at += 2) std::from_chars(at, at + 2, bytes[place++], kHexadecimal);
        ++at;
    }
    ShaderKey key;
    std::memcpy(&key, bytes.data(), kSize);
    return key;
}

}  // namespace gx
