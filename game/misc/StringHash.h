// Hashes of names, and comparison of texts.
//
// Files hold these numbers, so they never change. Characters count as signed bytes; null hashes to 0 and equals only
// null. All of it works at compile time: compare with `case UTILS::GetStringHashCI("Root"):`.
#pragma once

#include <cstdint>
#include <type_traits>

namespace UTILS {

inline constexpr unsigned kWholeText = ~0u;

// Which family a name belongs to. The value is the same in all; two names of one family with one value are reported.
enum eHashSpace { hsDefault, hsPlova, hsCount };
// Does that in the developers' programs, where GetStringHash therefore belongs to the main thread.
inline void (*g_hashObserver)(eHashSpace space, const char* text, unsigned max, uint32_t hash) = nullptr;

constexpr char ToLower(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 'a' - 'A') : c; }

constexpr uint32_t GetStringHash(eHashSpace space, const char* text, unsigned max = kWholeText) {
    if (!text) return 0;
    uint32_t hash = 5381;
    for (unsigned i = 0; i < max && text[i]; ++i)
        hash = hash * 33 + static_cast<uint32_t>(static_cast<int8_t>(text[i]));
    if (!std::is_constant_evaluated() && g_hashObserver) g_hashObserver(space, text, max, hash);
    return hash;
}
constexpr uint32_t GetStringHash(const char* text, unsigned max = kWholeText) {
    return GetStringHash(hsDefault, text, max);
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
