// Walks the bytes of a chunk: little-endian numbers, GUIDs, and texts that are padded to a multiple of 4.
//
// Whatever lies behind the end reads as 0 or "", and IsGood stays false from then on: read a record, then ask once.
#pragma once

#include <span>

#include "game/QuorveFrameWork/RWSGUID.h"

namespace RWS {

class CChunkReader {
public:
    using Bytes = std::span<const uint8_t>;
    explicit CChunkReader(Bytes bytes) : m_left(bytes) {}

    uint32_t U32();
    RWSGUID GUID();
    const char* Text();  // in the chunk
    Bytes Take(uint32_t size);

    bool IsGood() const { return m_good; }
    bool IsAtEnd() const { return m_left.empty(); }
    Bytes GetLeft() const { return m_left; }

private:
    Bytes m_left;
    bool m_good = true;
};

}  // namespace RWS
