// A word of bits.
#pragma once

#include <cstdint>

namespace HUD {

class FlagWord {
public:
    void Set(int mask, bool on = true) { m_flags = on ? m_flags | Bits(mask) : m_flags & ~Bits(mask); }
    void Clear(int mask = ~0) { Set(mask, false); }
    bool IsSet(int mask) const { return m_flags & Bits(mask); }  // any of them
    operator unsigned() const { return m_flags; }

private:
    static uint32_t Bits(int mask) { return static_cast<uint32_t>(mask); }

    uint32_t m_flags = 0;
};

}  // namespace HUD
