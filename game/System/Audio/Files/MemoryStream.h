// A file in memory, and the functions by which the sound library reads it. It doesn't own its bytes.
#pragma once

#include <string>
#include <utility>

#include "game/System/Audio/Files/FileHandle.h"

namespace Audio {

struct MemoryStream {
    MemoryStream() = default;
    MemoryStream(std::string name, const char* data, int length)
        : m_name(std::move(name)), m_data(data), m_length(length) {}

    int Open(unsigned* size, FileHandle* out) const;  // a copy, at its beginning

    std::string m_name;
    const char* m_data = nullptr;
    int m_length = 0;
    unsigned m_fp = 0;
};

// A file of a project, by name. Where *size isn't 0, the name is the file's bytes.
int MemFileOpen(const char* name, unsigned* size, FileHandle* out);
int MemFileRead(void* stream, void* buffer, unsigned size, unsigned* bytesRead);
int MemFileSeek(void* stream, unsigned position);
int MemFileGetPos(void* stream, unsigned& position);
int MemFileClose(void* stream);

}  // namespace Audio
