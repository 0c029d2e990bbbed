// A queue with a fixed room.
#pragma once

#include <algorithm>
#include <vector>

#include "game/System/Core/Debug.h"

namespace Core {

// A ring in a vector that never grows: m_startIndex is the oldest element, and the others follow
// it, wrapping at the end.
template <class T>
class CircularQ {
public:
    explicit CircularQ(int capacity) : m_queueData(static_cast<size_t>(std::max(capacity, 0))) {
        RWS_ASSERT(capacity >= 0, "a queue can't have a negative capacity");
    }

    // Each is false when it is full or empty.
    bool Push(const T& element) {
        if (m_numElements == m_queueData.size()) return false;
        // With room for 3, start 2 and 2 elements, the new one goes to (2 + 2) % 3 = 1. The check
        // above also keeps a capacity of 0 away from the remainder.
        m_queueData[(m_startIndex + m_numElements++) % m_queueData.size()] = element;
        return true;
    }
    bool Front(T& element) const {
        if (m_numElements > 0) element = m_queueData[m_startIndex];
        return m_numElements > 0;
    }
    bool Pop(size_t count = 1) {
        if (m_numElements == 0) return false;
        // Asking for more than there is empties the queue and still counts as success.
        count = std::min(count, m_numElements);
        m_startIndex = (m_startIndex + count) % m_queueData.size();
        m_numElements -= count;
        return true;
    }
    void Clear() { m_numElements = m_startIndex = 0; }

private:
    std::vector<T> m_queueData;
    size_t m_numElements = 0, m_startIndex = 0;
};

}  // namespace Core
