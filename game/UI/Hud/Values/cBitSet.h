// A fixed number of bits. New code takes std::bitset.
#pragma once

#include <cstdint>

#include "game/System/Core/Debug.h"

namespace HUD {

template <unsigned numBits>
class cBitSet {
public:
    void ClearAll() { *this = {}; }
    void Set(unsigned bit) { m_bits[WordOf(bit)] |= MaskOf(bit); }
    void Clear(unsigned bit) { m_bits[WordOf(bit)] &= ~MaskOf(bit); }
    bool IsSet(unsigned bit) const { return m_bits[WordOf(bit)] & MaskOf(bit); }

private:
    static unsigned WordOf(unsigned bitNum) {
        RWS_FATAL_ASSERT(bitNum < numBits);
        return bitNum / 32;
    }
    static uint32_t MaskOf(unsigned bit) { return 1u << bit % 32; }

    uint32_t m_bits[(numBits + 31) / 32] = {};
};

}  // namespace HUD
