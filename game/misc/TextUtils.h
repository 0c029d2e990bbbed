// Copies and conversions of texts. Wide text is 16-bit code units everywhere.
#pragma once

#include "game/misc/StringHash.h"

namespace RWS {

namespace SHUtils {

// One copy of each text, which lives for ever: equal texts give equal pointers. Main thread only; null gives null.
const char* CacheString(const char* text);
using UTILS::StringsEqual;

}  // namespace SHUtils

namespace Utils {

// A new array that the caller deletes; null gives null.
char* CopyString(const char* text);
// At most size - 1 characters, always terminated.
void SafeStringCopy(char* out, const char* text, int size);
// True only when both exist and are equal.
constexpr bool SafeStrCmp(const char* a, const char* b) { return a && b && UTILS::StringsEqual(a, b); }

// max counts the terminator. Without a buffer a new array is made, as long as the text needs. Null gives null.
char16_t* Char2WCHAR(const char* text, char16_t* out, int max);
// Characters beyond 8 bits become "?".
char* WCHAR2Char(const char16_t* text, char* out, int max);

}  // namespace Utils
}  // namespace RWS
