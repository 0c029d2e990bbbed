/*
 * Reads and writes bytes in memory or in files through one interface, with chunk headers on top.
 * Each stream keeps its own position and length, and the position never passes the length; the
 * bounds checks rely on this when they subtract one from the other. Files to read go through the
 * replaceable file functions, while files to write use the standard library directly. The chunk
 * functions use just the general calls, so they work alike on every kind of stream.
 */
#include "platform/rw/core/RwStream.h"

#include <algorithm>
#include <bit>
#include <cstdio>
#include <cstring>
#include <vector>

static_assert(std::endian::native == std::endian::little, "the numbers in chunks are read and written as they lie");

namespace {

void* OpenPlain(const char* name, const char* mode) { return std::fopen(name, mode); }
void ClosePlain(void* file) { std::fclose(static_cast<FILE*>(file)); }
// With items of one byte, the result of fread is the number of bytes, also after a short read.
RwUInt32 ReadPlain(void* file, void* buffer, RwUInt32 length) {
    return static_cast<RwUInt32>(std::fread(buffer, 1, length, static_cast<FILE*>(file)));
}
bool SeekPlain(void* file, RwUInt32 position) {
    return std::fseek(static_cast<FILE*>(file), static_cast<long>(position), SEEK_SET) == 0;
}
// Measures by seeking to the end and then returns to the old position, so the caller can read on.
// A failed ftell gives a negative number and counts as length 0.
RwUInt32 LengthPlain(void* file) {
    FILE* plain = static_cast<FILE*>(file);
    const long position = std::ftell(plain);
    std::fseek(plain, 0, SEEK_END);
    const long length = std::ftell(plain);
    std::fseek(plain, position, SEEK_SET);
    return length > 0 ? static_cast<RwUInt32>(length) : 0;
}

constexpr RwFileFunctions kPlainFiles{OpenPlain, ClosePlain, ReadPlain, SeekPlain, LengthPlain};
RwFileFunctions s_files = kPlainFiles;

}  // namespace

// One of three: bytes to read (memory, or a file behind its functions), growing bytes, a plain file to write.
struct RwStream {
    bool writing = false;
    RwUInt32 position = 0, length = 0;
    // Borrowed from the caller and not freed here, so it must stay valid until the stream is
    // closed.
    RwUInt8* bytes = nullptr;
    std::vector<RwUInt8> grown;
    // A copy from the time of opening: the file is read and closed by the functions that opened
    // it, even if RwSetFileFunctions is called in between.
    RwFileFunctions files{};
    void* readFile = nullptr;
    FILE* writtenFile = nullptr;
};

void RwSetFileFunctions(const RwFileFunctions* functions) { s_files = functions ? *functions : kPlainFiles; }

static bool OpenMemory(RwStream& stream, const RwMemory& memory, RwStreamAccessType access) {
    // Reading uses the caller's bytes in place. Appending copies them, so the original stays as it
    // is and the result has to be fetched with RwStreamGetMemory; after 100 given bytes the first
    // write lands at 100.
    if (access == rwSTREAMREAD) {
        stream.bytes = memory.start;
        stream.length = memory.start ? memory.length : 0;
    } else if (access == rwSTREAMAPPEND && memory.start) {
        stream.grown.assign(memory.start, memory.start + memory.length);
        stream.position = stream.length = memory.length;
    }
    return true;
}

static bool OpenFile(RwStream& stream, const char* name, RwStreamAccessType access) {
    if (access != rwSTREAMREAD) {
        stream.writtenFile = std::fopen(name, access == rwSTREAMAPPEND ? "ab" : "wb");
        if (stream.writtenFile && access == rwSTREAMAPPEND) {
            stream.position = stream.length = LengthPlain(stream.writtenFile);
        }
        return stream.writtenFile != nullptr;
    }
    stream.files = s_files;
    stream.readFile = stream.files.open(name, "rb");
    if (!stream.readFile) {
        return false;
    }
    stream.length = stream.files.length(stream.readFile);
    return true;
}

// What data points to depends on the type: an RwMemory for a memory stream, otherwise the file's
// name.
RwStream* RwStreamOpen(RwStreamType type, RwStreamAccessType access, const void* data) {
    if (!data) {
        return nullptr;
    }
    RwStream* stream = new RwStream;
    stream->writing = access != rwSTREAMREAD;
    const bool opened = type == rwSTREAMMEMORY ? OpenMemory(*stream, *static_cast<const RwMemory*>(data), access)
                                               : OpenFile(*stream, static_cast<const char*>(data), access);
    if (!opened) {
        delete stream;
        return nullptr;
    }
    return stream;
}

void RwStreamClose(RwStream* stream) {
    if (!stream) {
        return;
    }
    if (stream->readFile) {
        stream->files.close(stream->readFile);
    }
    if (stream->writtenFile) {
        std::fclose(stream->writtenFile);
    }
    delete stream;
}

RwUInt32 RwStreamRead(RwStream* stream, void* buffer, RwUInt32 length) {
    if (stream->writing) {
        return 0;
    }
    // Near the end the read is cut short: with 10 bytes left, a request for 16 returns 10. Callers
    // must compare the result with what they asked for.
    length = std::min(length, stream->length - stream->position);
    if (stream->readFile) {
        length = stream->files.read(stream->readFile, buffer, length);
    } else if (length > 0) {
        std::memcpy(buffer, stream->bytes + stream->position, length);
    }
    stream->position += length;
    return length;
}

bool RwStreamWrite(RwStream* stream, const void* buffer, RwUInt32 length) {
    // Keeps the position from wrapping around at 32 bits.
    if (!stream->writing || length > UINT32_MAX - stream->position) {
        return false;
    }
    if (length == 0) {
        return true;
    }
    if (stream->writtenFile) {
        if (std::fwrite(buffer, 1, length, stream->writtenFile) != length) {
            return false;
        }
    } else {
        // After a seek backwards, old bytes are overwritten and only the rest is added: 8 bytes
        // written at position 8 of 12 replace four and grow the buffer to 16.
        if (stream->grown.size() < size_t{stream->position} + length) {
            stream->grown.resize(size_t{stream->position} + length);
        }
        std::memcpy(stream->grown.data() + stream->position, buffer, length);
    }
    stream->position += length;
    stream->length = std::max(stream->length, stream->position);
    return true;
}

bool RwStreamSkip(RwStream* stream, RwUInt32 length) {
    // Compares with what is left before adding, so a huge length can't wrap around to a small
    // position.
    return length <= stream->length - stream->position && RwFseek(stream, stream->position + length);
}

bool RwFseek(RwStream* stream, RwUInt32 position) {
    // Holds for writing too: a stream can go back to bytes already written, or to its end, but
    // can't leave a gap.
    if (position > stream->length) {
        return false;
    }
    if (stream->readFile && !stream->files.seek(stream->readFile, position)) {
        return false;
    }
    if (stream->writtenFile && !SeekPlain(stream->writtenFile, position)) {
        return false;
    }
    // Set last, so a refused seek leaves the position as it was.
    stream->position = position;
    return true;
}

RwUInt32 RwStreamGetPosition(const RwStream* stream) { return stream->position; }

RwUInt32 RwStreamGetLength(const RwStream* stream) { return stream->length; }

// For a memory stream being written, the pointer holds until the next write or the close, since
// growing may move the bytes. File streams give no bytes and length 0.
RwMemory RwStreamGetMemory(const RwStream* stream) {
    if (stream->writing) {
        return {const_cast<RwUInt8*>(stream->grown.data()), static_cast<RwUInt32>(stream->grown.size())};
    }
    return {stream->bytes, stream->bytes ? stream->length : 0};
}

// A header is three words: type, length, and a third with the version in the low 20 bits and the
// build in the high 12. For example 0x05512345 splits into version 0x12345 and build 0x55.
bool RwStreamReadChunkHeaderInfo(RwStream* stream, RwChunkHeaderInfo* info) {
    RwUInt32 words[3];
    if (RwStreamRead(stream, words, sizeof words) != sizeof words) {
        return false;
    }
    *info = {words[0], words[1], words[2] & 0xFFFFF, words[2] >> 20, false};
    return true;
}

bool RwStreamWriteChunkHeader(RwStream* stream, RwUInt32 type, RwUInt32 length, RwUInt32 version, RwUInt32 build) {
    const RwUInt32 words[3] = {type, length, (version & 0xFFFFF) | build << 20};
    return RwStreamWrite(stream, words, sizeof words);
}

// Looks through chunks of one level, skipping the others with all their contents. On success the
// stream stands right behind the header, ready for the chunk's data; on failure it isn't put back
// to where the search began. Either output may be null.
bool RwStreamFindChunk(RwStream* stream, RwUInt32 type, RwUInt32* length, RwUInt32* version) {
    RwChunkHeaderInfo info;
    while (RwStreamReadChunkHeaderInfo(stream, &info)) {
        // A chunk that claims more than the stream still holds ends the search, even if its type
        // matches.
        if (info.length > stream->length - stream->position) {
            return false;
        }
        if (info.type == type) {
            if (length) {
                *length = info.length;
            }
            if (version) {
                *version = info.version;
            }
            return true;
        }
        RwStreamSkip(stream, info.length);
    }
    return false;
}

// What the stream didn't hold reads as zero, so nobody works with leftovers.
static bool ReadAll(RwStream* stream, void* values, RwUInt32 length) {
    const RwUInt32 read = RwStreamRead(stream, values, length);
    std::memset(static_cast<char*>(values) + read, 0, length - read);
    return read == length;
}

// The length is in bytes, not in values: two numbers need 8. The same goes for the three functions
// below.
bool RwStreamReadInt32(RwStream* stream, RwInt32* values, RwUInt32 length) { return ReadAll(stream, values, length); }
bool RwStreamReadReal(RwStream* stream, RwReal* values, RwUInt32 length) { return ReadAll(stream, values, length); }

bool RwStreamWriteInt32(RwStream* stream, const RwInt32* values, RwUInt32 length) {
    return RwStreamWrite(stream, values, length);
}
bool RwStreamWriteReal(RwStream* stream, const RwReal* values, RwUInt32 length) {
    return RwStreamWrite(stream, values, length);
}
