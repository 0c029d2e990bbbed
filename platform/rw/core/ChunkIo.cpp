/*
 * Does the reading and writing behind the format functions, with one flag that stops all further
 * work after a failure. Single values, arrays and texts pass through the same byte function, and
 * padding keeps them at multiples of 4. Chunks are bracketed by a begin and an end that check or
 * fill in the length.
 */
#include "platform/rw/core/ChunkIo.h"

#include <cmath>
#include <cstring>

// Far beyond any place in a world, and small enough that products of three still are numbers.
static constexpr RwReal kLargestReal = 1e9f;

void ChunkIo::Text(std::string& text) {
    if (!m_reading) {
        // The string's own terminator is written with it: "abcd" takes 5 bytes and 3 of padding.
        PaddedBytes(text.data(), static_cast<RwUInt32>(text.size()) + 1);
        return;
    }
    text.clear();
    for (char c = 1; m_good && c;) {
        Bytes(&c, 1);
        if (m_good && c) {
            text += c;
        }
    }
    Pad(static_cast<RwUInt32>(text.size()) + 1);
}

void ChunkIo::Bytes(void* bytes, RwUInt32 length) {
    if (m_good && length > 0) {
        m_good = m_reading ? RwStreamRead(m_stream, bytes, length) == length : RwStreamWrite(m_stream, bytes, length);
    }
}

void ChunkIo::PaddedBytes(void* bytes, RwUInt32 length) {
    Bytes(bytes, length);
    Pad(length);
}

void ChunkIo::CheckReals(const void* reals, size_t bytes) {
    if (!m_reading || !m_good) {
        return;
    }
    for (size_t i = 0; i < bytes; i += sizeof(RwReal)) {
        RwReal value;
        std::memcpy(&value, static_cast<const char*>(reals) + i, sizeof value);
        // Written as a negation so that NaN fails too.
        if (!(std::fabs(value) <= kLargestReal)) {
            m_good = false;
            return;
        }
    }
}

void ChunkIo::Pad(RwUInt32 length) {
    RwUInt32 zeros = 0;
    // A length of 5 gives 3 more bytes, 8 gives none. Reading ignores what they hold.
    Bytes(&zeros, -length & 3);
}

RwUInt32 ChunkIo::Begin(RwUInt32 type) {
    const RwUInt32 start = RwStreamGetPosition(m_stream);
    if (!m_reading) {
        m_good = m_good && RwStreamWriteChunkHeader(m_stream, type, 0);
        return start;
    }
    RwChunkHeaderInfo info;
    // The length is checked here, so the end computed below lies within the stream.
    m_good = m_good && RwStreamReadChunkHeaderInfo(m_stream, &info) && info.type == type && info.length <= BytesLeft();
    return m_good ? RwStreamGetPosition(m_stream) + info.length : 0;
}

void ChunkIo::End(RwUInt32 type, RwUInt32 place) {
    if (!m_good) {
        return;
    }
    const RwUInt32 end = RwStreamGetPosition(m_stream);
    if (m_reading) {
        // Skips what the content left unread; having read too far is a failure.
        m_good = end <= place && RwFseek(m_stream, place);
    } else {
        // The length was written as 0 at first. A header at 100 and an end at 152 give 152 - 100 -
        // 12 = 40, without the header's 12 bytes.
        m_good = RwFseek(m_stream, place) && RwStreamWriteChunkHeader(m_stream, type, end - place - 12) &&
                 RwFseek(m_stream, end);
    }
}
