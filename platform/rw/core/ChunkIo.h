// The content of a chunk, read and written by one and the same function.
//
// A format is a function that names its parts in order; the same call reads a part or writes it. Reading checks all it
// can: arrays against the bytes that are left, reals against nonsense. After the first failure every call does nothing,
// so the format function need not look until it depends on something.
#pragma once

#include <string>
#include <type_traits>
#include <vector>

#include "platform/rw/core/RwStream.h"

class ChunkIo {
public:
    enum Mode { kRead, kWrite };

    ChunkIo(RwStream* stream, Mode mode) : m_stream(stream), m_reading(mode == kRead) {}

    bool IsReading() const { return m_reading; }
    bool IsGood() const { return m_good; }
    void Require(bool condition) { m_good = m_good && condition; }
    RwStream* Stream() { return m_stream; }
    RwUInt32 BytesLeft() const { return RwStreamGetLength(m_stream) - RwStreamGetPosition(m_stream); }

    // Numbers, and structures of them that lie in memory as in the file.
    template <class T>
    void Value(T& value) {
        static_assert(std::is_trivially_copyable_v<T> && !std::is_same_v<T, bool>);
        Bytes(&value, sizeof value);
        if constexpr (kIsReal<T>) {
            CheckReals(&value, sizeof value);
        }
    }

    void Bytes(void* bytes, RwUInt32 length);
    void PaddedBytes(void* bytes, RwUInt32 length);  // zeros fill up to a multiple of 4

    // The count comes first; the bytes are padded.
    template <class T>
    void Array(std::vector<T>& values) {
        Count(values, sizeof(T));
        const RwUInt32 length = static_cast<RwUInt32>(values.size() * sizeof(T));
        PaddedBytes(values.data(), length);
        if constexpr (kIsReal<T>) {
            CheckReals(values.data(), length);
        }
    }

    // The number of things that follow, each of which takes at least so many bytes. Reading resizes the vector.
    template <class T>
    void Count(std::vector<T>& values, RwUInt32 bytesEach) {
        RwUInt32 count = static_cast<RwUInt32>(values.size());
        Value(count);
        if (m_reading) {
            Require(count <= BytesLeft() / bytesEach);
            values.resize(m_good ? count : 0);
        }
    }

    // Terminated by a zero, then padded.
    void Text(std::string& text);

    // A chunk within the chunk. `content` is called behind its header with the place where it ends (reading), and must
    // not go beyond.
    template <class Content>
    void Chunk(RwUInt32 type, Content content) {
        const RwUInt32 place = Begin(type);
        if (m_good) {
            content(place);
        }
        End(type, place);
    }

private:
    template <class T>
    static constexpr bool kIsReal =
        std::is_same_v<T, RwReal> || std::is_same_v<T, RwV2d> || std::is_same_v<T, RwV3d> ||
        std::is_same_v<T, RwSphere> || std::is_same_v<T, RwBBox> || std::is_same_v<T, RwRGBAReal>;

    void CheckReals(const void* reals, size_t bytes);
    void Pad(RwUInt32 length);
    RwUInt32 Begin(RwUInt32 type);  // reading: the place behind the chunk; writing: that of its header
    void End(RwUInt32 type, RwUInt32 place);

    RwStream* m_stream;
    bool m_reading;
    bool m_good = true;
};

// Writes a whole chunk to any stream, also to one that can't go back to fill in the length.
template <class Content>
bool WriteChunk(RwStream* stream, RwUInt32 type, Content content) {
    const RwMemory empty;
    RwStream* memory = RwStreamOpen(rwSTREAMMEMORY, rwSTREAMWRITE, &empty);
    ChunkIo io(memory, ChunkIo::kWrite);
    io.Chunk(type, [&](RwUInt32) { content(io); });
    const RwMemory bytes = RwStreamGetMemory(memory);
    const bool written = io.IsGood() && RwStreamWrite(stream, bytes.start, bytes.length);
    RwStreamClose(memory);
    return written;
}
