/*
 * Writes an identifier as hexadecimal text, each word padded to eight digits.
 */
#include "game/QuorveFrameWork/RWSGUID.h"

#include <cstdio>

#include "game/System/Core/Debug.h"

void RWS::GUIDToStr(char* buffer, int size, const RWSGUID& id) {
    RWS_ASSERT(size > 32, "Failed PRE-condition: size > 32");
    if (size <= 0) return;
    std::snprintf(buffer, static_cast<size_t>(size), "%08X%08X%08X%08X", id.words[0], id.words[1], id.words[2],
                  id.words[3]);
}

RWS::DebugText& RWS::operator<<(DebugText& text, const RWSGUID& id) {
    // 32 digits and the terminating zero, the least that passes the assertion.
    char digits[33];
    GUIDToStr(digits, sizeof digits, id);
    return text << digits;
}
