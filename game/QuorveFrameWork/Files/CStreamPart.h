// The next bytes of a stream, in memory: in place when the stream lies there itself, else a copy.
//
// The stream stands behind them afterwards. There are fewer than asked for when it ended before.
#pragma once

#include <memory>
#include <span>
#include <vector>

#include "platform/rw/core/RwStream.h"

namespace RWS {

struct CloseStream {
    void operator()(RwStream* stream) const { RwStreamClose(stream); }
};
using StreamPtr = std::unique_ptr<RwStream, CloseStream>;

class CStreamPart {
public:
    CStreamPart(RwStream* stream, uint32_t size);
    CStreamPart(const CStreamPart&) = delete;
    CStreamPart& operator=(const CStreamPart&) = delete;

    std::span<const uint8_t> GetBytes() const { return m_bytes; }

private:
    std::vector<uint8_t> m_copy;
    std::span<const uint8_t> m_bytes;
};

// Reads these bytes, which must outlive the stream.
StreamPtr OpenBytes(std::span<const uint8_t> bytes);

}  // namespace RWS
