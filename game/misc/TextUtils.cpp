#include "game/misc/TextUtils.h"

#include <algorithm>
#include <cstring>
#include <string>
#include <unordered_set>

namespace RWS {

const char* SHUtils::CacheString(const char* text) {
    // Never destroyed: global objects hold these texts until the program's end.
    static auto& cache = *new std::unordered_set<std::string>;
    return text ? cache.emplace(text).first->c_str() : nullptr;
}

char* Utils::CopyString(const char* text) {
    if (!text) return nullptr;
    const size_t size = std::strlen(text) + 1;
    return static_cast<char*>(std::memcpy(new char[size], text, size));
}

void Utils::SafeStringCopy(char* out, const char* text, int size) {
    if (!out || size <= 0) return;
    const size_t length = text ? strnlen(text, static_cast<size_t>(size - 1)) : 0;
    if (length) std::memcpy(out, text, length);
    out[length] = 0;
}

char16_t* Utils::Char2WCHAR(const char* text, char16_t* out, int max) {
    if (!text) return nullptr;
    size_t length = std::strlen(text);
    if (!out) {
        out = new char16_t[length + 1];
    } else if (max <= 0) {
        return out;
    } else {
        length = std::min(length, static_cast<size_t>(max - 1));
    }
    std::transform(text, text + length, out, [](char c) { return static_cast<char16_t>(static_cast<uint8_t>(c)); });
    out[length] = 0;
    return out;
}

char* Utils::WCHAR2Char(const char16_t* text, char* out, int max) {
    if (!text || !out || max <= 0) return out;
    int length = 0;
    for (; text[length] && length < max - 1; ++length) {
        out[length] = text[length] < 0x100 ? static_cast<char>(text[length]) : '?';
    }
    out[length] = 0;
    return out;
}

}  // namespace RWS
