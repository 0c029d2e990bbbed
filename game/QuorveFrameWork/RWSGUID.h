// The 16-byte identifier of entities and resources.
#pragma once

#include <compare>
#include <cstdint>

namespace RWS {

class DebugText;

struct RWSGUID {
    uint32_t words[4] = {};

    bool operator==(const RWSGUID&) const = default;
    auto operator<=>(const RWSGUID&) const = default;  // the words in turn
    uint32_t GetHash() const { return words[0] + words[1] + words[2] + words[3]; }
};

// 32 hexadecimal digits and a zero; asserts when the buffer is smaller. Saved games contain this form.
void GUIDToStr(char* buffer, int size, const RWSGUID& id);
DebugText& operator<<(DebugText& text, const RWSGUID& id);  // the same text, for reports

}  // namespace RWS

using RWS::RWSGUID;
