/*
 * Reads ranges of a file through the game's four callbacks and keeps track of the position, so
 * that reads in sequence need no seek. A failed read leads to one more attempt on the file opened
 * anew.
 */
#include "platform/sound/File.h"

#include <utility>

namespace sound {

std::shared_ptr<File> File::open(const FileSystem& system, const std::string& name) {
    if (!system.open || !system.close || !system.read || !system.seek) return nullptr;
    const auto file = std::make_shared<File>(system, name);
    return file->openAnew() ? file : nullptr;
}

bool File::openAnew() {
    close();
    m_size = 0;  // with any other the callback would take the name for a file's image
    m_position = kUnknown;
    m_handle = m_user = nullptr;
    m_isOpen = m_system.open(m_name.c_str(), 0, &m_size, &m_handle, &m_user) == FMOD_OK;
    return m_isOpen;
}

void File::close() {
    // The flag is cleared as it is tested, so closing twice does no harm.
    if (std::exchange(m_isOpen, false)) m_system.close(m_handle, m_user);
}

bool File::read(uint64_t position, void* buffer, uint32_t bytes) {
    // A range beyond the end can't be helped by opening again, so it fails at once.
    if (m_isOpen && position + bytes > m_size) return false;
    return readOnce(position, buffer, bytes) || (openAnew() && readOnce(position, buffer, bytes));
}

bool File::readOnce(uint64_t position, void* buffer, uint32_t bytes) {
    if (!m_isOpen || position + bytes > m_size) return false;
    // The position stays unknown until all bytes have arrived; after a failure the next read has
    // to seek.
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
