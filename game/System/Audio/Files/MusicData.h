// A music module behind its header, and the function that shows the current one to the sound library as a file.
#pragma once

#include <cstdint>

#include "game/System/Audio/Files/FileHandle.h"

namespace Audio {

struct MusicHeader {
    static constexpr unsigned kSize = 72;

    char filename[64];
    uint32_t xmLength, version;  // little-endian in the file
};

struct MusicData {
    MusicHeader hdr{};
    const char* data = nullptr;
    bool allocated = false;  // the data is a copy, which the record's owner frees with delete[]
};

inline MusicData* g_currentMusic = nullptr;

// Both tell how many bytes they took: 0 when the buffer is too short.
unsigned LoadMusicHeader(const void* buffer, unsigned size, MusicHeader* header);
unsigned LoadMusicData(const void* buffer, unsigned size, bool copy, bool readHeader, MusicData* music);
int MusicFileOpen(const char* name, unsigned* size, FileHandle* out);

}  // namespace Audio
