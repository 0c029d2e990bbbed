// A pool of kCapacity records that never asks for memory, and is ready before any constructor of the program runs.
//
// Records are handed out as they were left: who takes one sets all of it.
#pragma once

#include <cstdint>

#include "game/System/Core/Debug.h"

namespace AI {

template <class T, uint32_t kCapacity>
class FreeList {
public:
    constexpr FreeList() { Clear(); }
    FreeList(const FreeList&) = delete;
    FreeList& operator=(const FreeList&) = delete;

    // Null, with a warning, when all are out.
    T* Alloc() {
        if (m_numAllocs == kCapacity) {
            RWS_WARNING("AI::FreeList: Allocation overflow.");
            return nullptr;
        }
        const uint32_t index = m_free[m_numAllocs++];
        m_isOut[index] = true;
        return &m_records[index];
    }

    void Free(T* record) {
        RWS_ASSERT(IsInValidRange(record), "AI::FreeList: Deleting object not from list.");
        RWS_ASSERT(!IsFreeElement(record), "AI::FreeList: Deleting object multiple times.");
        if (!IsInValidRange(record) || IsFreeElement(record)) return;
        const auto index = static_cast<uint32_t>(record - m_records);
        m_isOut[index] = false;
        m_free[--m_numAllocs] = index;
    }

    // Takes all back, also those that somebody still holds.
    constexpr void Clear() {
        for (uint32_t i = 0; i < kCapacity; ++i) {
            m_free[i] = i;
            m_isOut[i] = false;
        }
        m_numAllocs = 0;
    }

    uint32_t NumAllocs() const { return m_numAllocs; }
    static constexpr uint32_t MaxAllocs() { return kCapacity; }
    bool IsInValidRange(const T* record) const {
        return reinterpret_cast<uintptr_t>(record) - reinterpret_cast<uintptr_t>(m_records) < sizeof m_records;
    }
    bool IsFreeElement(const T* record) const { return IsInValidRange(record) && !m_isOut[record - m_records]; }

private:
    T m_records[kCapacity]{};
    uint32_t m_free[kCapacity]{};  // from m_numAllocs on; the last that came back is the first
    bool m_isOut[kCapacity]{};
    uint32_t m_numAllocs = 0;
};

}  // namespace AI
