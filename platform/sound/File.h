// A file that is open through the game's callbacks. Nothing beyond its size is ever asked of them.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "platform/sound/sound.h"

namespace sound {

struct FileSystem {
    FMOD_FILE_OPENCALLBACK open = nullptr;
    FMOD_FILE_CLOSECALLBACK close = nullptr;
    FMOD_FILE_READCALLBACK read = nullptr;
    FMOD_FILE_SEEKCALLBACK seek = nullptr;
};

class File {
public:
    static std::shared_ptr<File> open(const FileSystem& system, const std::string& name);  // null if there is none
    File(const FileSystem& system, void* handle, void* user, uint32_t size)
        : m_system(system), m_handle(handle), m_user(user), m_size(size) {}
    File(const File&) = delete;
    ~File() { m_system.close(m_handle, m_user); }

    uint32_t size() const { return m_size; }
    bool read(uint64_t position, void* buffer, uint32_t bytes);  // all of them, or false

private:
    static constexpr uint64_t kUnknown = UINT64_MAX;

    FileSystem m_system;
    void* m_handle;
    void* m_user;
    uint32_t m_size;
    uint64_t m_position = kUnknown;
};

}  // namespace sound
