// A word of bits that knows which of them changed last.
#pragma once

namespace HUD {

struct cStateBits {
    void Update(unsigned bits) { edge = bits ^ state, state = bits; }
    void Reset(unsigned bits) { edge = 0, state = bits; }
    // Any of them.
    bool IsSet(unsigned mask) const { return state & mask; }
    bool IsEdge(unsigned mask) const { return edge & mask; }
    bool IsClear(unsigned mask) const { return !IsSet(mask); }

    unsigned edge = 0, state = 0;
};

}  // namespace HUD
