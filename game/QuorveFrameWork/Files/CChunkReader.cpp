/*
 * Cuts values off the front of the remaining bytes. Every read ends in Take, so a request that
 * doesn't fit drops the whole rest, and no later read can pick up misaligned data.
 */
#include "game/QuorveFrameWork/Files/CChunkReader.h"

#include <algorithm>

#include "game/misc/ByteOrder.h"

namespace RWS {

CChunkReader::Bytes CChunkReader::Take(uint32_t size) {
    if (size > m_left.size()) {
        m_good = false;
        m_left = {};
        return {};
    }
    const Bytes taken = m_left.first(size);
    m_left = m_left.subspan(size);
    return taken;
}

uint32_t CChunkReader::U32() {
    const Bytes bytes = Take(4);
    return bytes.empty() ? 0 : GetLE32(bytes.data());
}

RWSGUID CChunkReader::GUID() {
    RWSGUID id;
    for (uint32_t& word : id.words) word = U32();
    return id;
}

const char* CChunkReader::Text() {
    const auto length = static_cast<uint32_t>(std::ranges::find(m_left, 0) - m_left.begin());
    // The terminator counts before rounding: 3 characters take 4 bytes, 5 take 8. Without a zero
    // the length is the whole rest, so Take fails.
    const Bytes bytes = Take((length + 1 + 3) / 4 * 4);
    return bytes.empty() ? "" : reinterpret_cast<const char*>(bytes.data());
}

}  // namespace RWS
