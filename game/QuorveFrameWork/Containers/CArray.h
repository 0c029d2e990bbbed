// An array of fixed size that never reads outside: a wrong index is reported and gives the last element.
#pragma once

#include <cstddef>

#include "game/System/Core/Debug.h"

namespace ZTL {

template <class T, size_t N>
class CArray {
public:
    static constexpr size_t kSize = N;

    T& operator[](size_t index) { return m_elements[Check(index)]; }
    const T& operator[](size_t index) const { return m_elements[Check(index)]; }
    T* begin() { return m_elements; }
    T* end() { return m_elements + N; }
    const T* begin() const { return m_elements; }
    const T* end() const { return m_elements + N; }

private:
    static size_t Check(size_t index) {
        RWS_ASSERT(index < N, "Out of bounds!");
        return index < N ? index : N - 1;
    }

    T m_elements[N] = {};
};

}  // namespace ZTL
