/*
 * Views a memory stream's bytes in place, or reads another stream's bytes into the part's own
 * buffer. A view is valid only as long as the stream's memory.
 */
#include "game/QuorveFrameWork/Files/CStreamPart.h"

#include <algorithm>

namespace RWS {

CStreamPart::CStreamPart(RwStream* stream, uint32_t size) {
    const uint32_t position = RwStreamGetPosition(stream);
    size = std::min(size, RwStreamGetLength(stream) - position);
    if (const RwMemory memory = RwStreamGetMemory(stream); memory.start) {
        m_bytes = {memory.start + position, size};
        // Viewing doesn't move the stream, so it is moved here as a read would.
        RwStreamSkip(stream, size);
    } else {
        m_copy.resize(size);
        m_bytes = {m_copy.data(), RwStreamRead(stream, m_copy.data(), size)};
    }
}

StreamPtr OpenBytes(std::span<const uint8_t> bytes) {
    const RwMemory memory{const_cast<RwUInt8*>(bytes.data()), static_cast<RwUInt32>(bytes.size())};
    return StreamPtr(RwStreamOpen(rwSTREAMMEMORY, rwSTREAMREAD, &memory));
}

}  // namespace RWS
