/*
 * Takes a music module out of a buffer: a header of 64 + 4 + 4 bytes, then xmLength bytes of data.
 * Without a copy the record points into that buffer, which must then outlive it.
 */
#include "game/System/Audio/Files/MusicData.h"

#include <cstring>

#include "game/System/Audio/Files/MemoryStream.h"
#include "game/System/Audio/Types.h"
#include "game/misc/ByteOrder.h"

namespace Audio {

unsigned LoadMusicHeader(const void* buffer, unsigned size, MusicHeader* header) {
    if (size < MusicHeader::kSize) return 0;
    std::memcpy(header->filename, buffer, sizeof header->filename);
    // A name that fills all 64 bytes loses its last one to the terminator.
    header->filename[sizeof header->filename - 1] = 0;
    const uint8_t* numbers = static_cast<const uint8_t*>(buffer) + sizeof header->filename;
    header->xmLength = GetLE32(numbers);
    header->version = GetLE32(numbers + sizeof header->xmLength);
    return MusicHeader::kSize;
}

unsigned LoadMusicData(const void* buffer, unsigned size, bool copy, bool readHeader, MusicData* music) {
    // Without readHeader the length already in the record counts, though the buffer must still
    // begin with a header, which is skipped.
    MusicHeader header = music->hdr;
    if (readHeader) LoadMusicHeader(buffer, size, &header);
    // The first test keeps the subtraction from wrapping. A buffer of 100 bytes allows an xmLength
    // of up to 28.
    if (size < MusicHeader::kSize || header.xmLength > size - MusicHeader::kSize) return 0;
    const char* data = static_cast<const char*>(buffer) + MusicHeader::kSize;
    if (copy) data = static_cast<const char*>(std::memcpy(new char[header.xmLength], data, header.xmLength));
    *music = {header, data, copy};
    return MusicHeader::kSize + header.xmLength;
}

int MusicFileOpen(const char* name, unsigned* size, FileHandle* out) {
    if (!g_currentMusic) return FOpen;
    return MemoryStream(name, g_currentMusic->data, static_cast<int>(g_currentMusic->hdr.xmLength)).Open(size, out);
}

}  // namespace Audio
