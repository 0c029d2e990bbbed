#include "game/System/Locale/cStringTableDebugItem.h"

#include <cstdio>

#include "game/System/Locale/Locale.h"
#include "game/misc/TextUtils.h"

void cStringTableDebugItem::TextFunc(char* text, int size) {
    char words[64] = "";
    RWS::Utils::WCHAR2Char(Locale::GetString(m_index), words, sizeof words);
    std::snprintf(text, static_cast<size_t>(size), "%zu of %zu: %s", m_index + 1, Locale::GetStringCount(), words);
}

void cStringTableDebugItem::EditFunc(int step) {
    const size_t count = Locale::GetStringCount();
    if (count) m_index = (m_index + count + static_cast<size_t>(step)) % count;
}
