// The running effects that an entity keeps an eye on; at most so many, in no order.
#pragma once

#include <cstdint>

namespace Effects {
struct SFX_instance;
}

namespace Animation {

template <uint32_t kCapacity>
class EffectList {
public:
    Effects::SFX_instance* const* begin() const { return m_handles; }
    Effects::SFX_instance* const* end() const { return m_handles + m_count; }
    uint32_t size() const { return m_count; }
    bool IsFull() const { return m_count == kCapacity; }

    bool Add(Effects::SFX_instance* instance) {  // false when it is full
        if (IsFull()) return false;
        m_handles[m_count++] = instance;
        return true;
    }
    void Remove(const Effects::SFX_instance* instance) {  // if it is there
        for (uint32_t i = 0; i < m_count; ++i) {
            if (m_handles[i] == instance) m_handles[i] = m_handles[--m_count];
        }
    }

private:
    Effects::SFX_instance* m_handles[kCapacity] = {};
    uint32_t m_count = 0;
};

}  // namespace Animation
