// A file that is open through the game's callbacks. Nothing beyond its size is ever asked of them.
//
// The game cancels its open files when it cleans up, also under a wave that is still being read and will be wanted
// again. Opening a file ends that, so a read that fails is tried once more on the file opened anew.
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
    File(const FileSystem& system, std::string name) : m_system(system), m_name(std::move(name)) {}
    File(const File&) = delete;
    ~File() { close(); }

    const std::string& name() const { return m_name; }
    uint32_t size() const { return m_size; }
    bool read(uint64_t position, void* buffer, uint32_t bytes);  // all of them, or false

private:
    static constexpr uint64_t kUnknown = UINT64_MAX;

    bool openAnew();
    void close();
    bool readOnce(uint64_t position, void* buffer, uint32_t bytes);

    FileSystem m_system;
    std::string m_name;
    bool m_isOpen = false;
    void* m_handle = nullptr;
    void* m_user = nullptr;
    unsigned m_size = 0;
    uint64_t m_position = kUnknown;
};

}  // namespace sound
