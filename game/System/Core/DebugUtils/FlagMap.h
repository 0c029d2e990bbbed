// A set of bits whose number is chosen when it is made. All begin clear.
#pragma once

#include <vector>

class FlagMap {
public:
    explicit FlagMap(unsigned bits) : m_flags(bits) {}

    void Set(unsigned bit) { m_flags[bit] = true; }
    void Clear(unsigned bit) { m_flags[bit] = false; }
    bool IsSet(unsigned bit) const { return m_flags[bit]; }
    void Reset() { m_flags.assign(m_flags.size(), false); }

private:
    std::vector<bool> m_flags;
};
