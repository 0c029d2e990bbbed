// A file that a developer wants to read: "host0:NAME" is NAME in the folder "Debug" beside the saved games.
#pragma once

#include <cstddef>
#include <fstream>

namespace RWS::Utils::DebugIO {

class HostIO {
public:
    bool Open(const char* path);                  // false for names with a folder, and always in game_final
    bool Write(const void* data, size_t length);  // at once, so that a full disk is noticed
    void Close() { m_file.close(); }

private:
    std::ofstream m_file;
};

}  // namespace RWS::Utils::DebugIO
