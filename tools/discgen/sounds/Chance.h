// Chance that comes out the same each time, so that the disc does.
#pragma once

#include <cstdint>
#include <string_view>

namespace discgen {

class Chance {
public:
    explicit Chance(std::string_view name, uint32_t take = 0) : m_state(take) {
        for (const char letter : name) m_state = Next() ^ static_cast<uint8_t>(letter);
    }

    uint32_t Below(size_t count) { return (Next() >> 16) % static_cast<uint32_t>(count); }
    float Around() { return static_cast<float>(Next() >> 8) / (1 << 23) - 1; }  // from -1 to 1
    float Between(float low, float high) { return low + (high - low) * (Around() + 1) / 2; }

private:
    uint32_t Next() { return m_state = m_state * 1664525 + 1013904223; }

    uint32_t m_state;
};

}  // namespace discgen
