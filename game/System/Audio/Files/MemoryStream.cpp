/*
 * Gives each opener a cursor of its own over shared bytes. Closing deletes the cursor and leaves
 * the bytes, which therefore have to outlive it.
 */
#include "game/System/Audio/Files/MemoryStream.h"

#include <algorithm>

#include "game/System/Audio/Core/System.h"

namespace Audio {

int MemoryStream::Open(unsigned* size, FileHandle* out) const {
    *size = static_cast<unsigned>(m_length);
    *out = {new MemoryStream(m_name, m_data, m_length), MemFileRead, MemFileClose, MemFileSeek, MemFileGetPos};
    return Ok;
}

int MemFileOpen(const char* name, unsigned* size, FileHandle* out) {
    // The size is read before it is written: a caller that passes a real name must set it to 0, or
    // the name is taken as data.
    if (*size != 0) return MemoryStream("", name, static_cast<int>(*size)).Open(size, out);
    const MemoryStream* file = System::GetInstance()->FindSoundProjectFile(name);
    return file ? file->Open(size, out) : FOpen;
}

int MemFileRead(void* stream, void* buffer, unsigned size, unsigned* bytesRead) {
    auto& file = *static_cast<MemoryStream*>(stream);
    const unsigned length = file.m_data ? static_cast<unsigned>(file.m_length) : 0;
    // Seeks aren't checked, so the position is clamped here. With 10 bytes, a read of 5 at
    // position 8 gives 2, and at position 12 it gives 0.
    const unsigned start = std::min(file.m_fp, length);
    *bytesRead = std::min(size, length - start);
    std::copy_n(file.m_data + start, *bytesRead, static_cast<char*>(buffer));
    file.m_fp += *bytesRead;
    return Ok;
}

int MemFileSeek(void* stream, unsigned position) {
    static_cast<MemoryStream*>(stream)->m_fp = position;
    return Ok;
}

int MemFileGetPos(void* stream, unsigned& position) {
    position = static_cast<MemoryStream*>(stream)->m_fp;
    return Ok;
}

int MemFileClose(void* stream) {
    delete static_cast<MemoryStream*>(stream);
    return Ok;
}

}  // namespace Audio
