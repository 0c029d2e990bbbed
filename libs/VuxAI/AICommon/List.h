// Records of a pool, strung together through their own members. They go back with Clear only, not when the list ends.
#pragma once

#include <cstdint>

namespace AI {

// The base of such a record.
template <class T>
struct ListLink {
    T* NextLink() const { return m_pNextLink; }
    T* PrevLink() const { return m_pPrevLink; }

    T *m_pNextLink = nullptr, *m_pPrevLink = nullptr;
};

template <class T, class Pool>
class List {
public:
    // The record is fresh: it has no next.
    void PushBack(T* record) {
        record->m_pPrevLink = m_pTail;
        (m_pTail ? m_pTail->m_pNextLink : m_pHead) = record;
        m_pTail = record;
        ++m_size;
    }
    void Clear(Pool& pool) {
        while (T* record = m_pHead) {
            m_pHead = record->m_pNextLink;
            pool.Free(record);
        }
        *this = {};
    }

    T* Front() const { return m_pHead; }
    T* Back() const { return m_pTail; }
    uint32_t Size() const { return m_size; }
    bool Empty() const { return m_size == 0; }

private:
    uint32_t m_size = 0;
    T *m_pHead = nullptr, *m_pTail = nullptr;
};

}  // namespace AI
