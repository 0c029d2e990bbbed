// Memory that begins at a multiple of some number of bytes, for what the disc is read into.
#pragma once

#include <cstdint>
#include <vector>

#include "game/System/Core/Debug.h"

template <class T>
class MemAlignedBuffer {
public:
    // In the place of what it held.
    void Allocate(uint32_t bytes, uint32_t alignment) {
        RWS_FATAL_ASSERT(alignment != 0);
        mp_rawBuffer.assign(bytes + alignment - 1, 0);
        const uintptr_t over = reinterpret_cast<uintptr_t>(mp_rawBuffer.data()) % alignment;
        mp_data = reinterpret_cast<T*>(mp_rawBuffer.data() + (alignment - over) % alignment);
        m_size = bytes;
    }
    T* GetData() const { return mp_data; }  // null while it is empty
    uint32_t GetSize() const { return m_size; }

private:
    std::vector<uint8_t> mp_rawBuffer;
    T* mp_data = nullptr;
    uint32_t m_size = 0;
};
