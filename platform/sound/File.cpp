#include "platform/sound/File.h"

#include <utility>

namespace sound {

std::shared_ptr<File> File::open(const FileSystem& system, const std::string& name) {
    if (!system.open || !system.close || !system.read || !system.seek) return nullptr;
    unsigned size = 0;  // with any other the callback would take the name for a file's image
    void* handle = nullptr;
    void* user = nullptr;
    if (system.open(name.c_str(), 0, &size, &handle, &user) != FMOD_OK) return nullptr;
    return std::make_shared<File>(system, handle, user, size);
}

bool File::read(uint64_t position, void* buffer, uint32_t bytes) {
    if (position + bytes > m_size) return false;
    const bool there = std::exchange(m_position, kUnknown) == position;
    if (!there && m_system.seek(m_handle, unsigned(position), m_user) != FMOD_OK) return false;
    for (uint32_t done = 0; done < bytes;) {
        unsigned count = 0;
        const FMOD_RESULT result =
            m_system.read(m_handle, static_cast<char*>(buffer) + done, bytes - done, &count, m_user);
        if (result != FMOD_OK || count == 0) return false;
        done += count;
    }
    m_position = position + bytes;
    return true;
}

}  // namespace sound
