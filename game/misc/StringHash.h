// Hashes of names, and comparison of texts.
//
// Files hold these numbers, so they never change. Characters count as signed bytes; null hashes to 0 and equals only
// null. All of it works at compile time: compare with `case UTILS::GetStringHashCI("Root"):`.
#pragma once

#include <cstdint>

namespace UTILS {

inline constexpr unsigned kWholeText = ~0u;

// Which family a name belongs to. The value is the same in all of them.
enum eHashSpace { hsDefault, hsPlova };

constexpr char ToLower(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 'a' - 'A') : c; }

constexpr uint32_t GetStringHash(const char* text, unsigned max = kWholeText) {
    if (!text) return 0;
    uint32_t hash = 5381;
    for (; *text && max; ++text, --max) hash = hash * 33 + static_cast<uint32_t>(static_cast<int8_t>(*text));
    return hash;
}
constexpr uint32_t GetStringHash(eHashSpace, const char* text, unsigned max = kWholeText) {
    return GetStringHash(text, max);
}

// Folds more than letters ("[" and "{" are alike): archives are sorted by it, so it stays.
constexpr uint32_t GetStringHashCI(const char* text, unsigned max = kWholeText) {
    if (!text) return 0;
    uint32_t hash = 0;
    for (; *text && max; ++text, --max) hash = (hash * 33) ^ static_cast<uint32_t>(static_cast<int8_t>(*text & 0xDF));
    return hash;
}

constexpr bool StringsEqual(const char* a, const char* b) {
    if (!a || !b) return a == b;
    for (; *a && *a == *b; ++a, ++b) {
    }
    return *a == *b;
}

constexpr bool StringsEqualCI(const char* a, const char* b, unsigned max = kWholeText) {
    if (!a || !b) return a == b;
    for (; max && *a && ToLower(*a) == ToLower(*b); ++a, ++b, --max) {
    }
    return !max || ToLower(*a) == ToLower(*b);
}

}  // namespace UTILS

namespace Locale {

// The keys of localised texts.
constexpr uint32_t GenerateHash(const char* text) {
    if (!text) return 0;
    uint32_t hash = 0;
    for (; *text; ++text) hash = (hash * 33) ^ static_cast<uint32_t>(static_cast<int8_t>(UTILS::ToLower(*text)));
    return hash;
}

}  // namespace Locale

namespace RWS {

// What the payload formats of messages are compared by.
constexpr uint32_t GenerateUIntIdFromString(const char* text) {
    if (!text) return 0;
    uint32_t hash = 0;
    for (; *text; ++text) hash = (hash << 1) ^ static_cast<uint32_t>(static_cast<int8_t>(*text));
    return hash;
}

}  // namespace RWS
