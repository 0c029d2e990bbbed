#include "game/System/Core/HostIO.h"

#include <filesystem>
#include <string_view>

#include "game/System/Core/Build.h"
#include "platform/host/host.h"

namespace RWS::Utils::DebugIO {

bool HostIO::Open(const char* path) {
    if constexpr (!kDeveloper) return false;
    constexpr std::string_view kDevice = "host0:";
    std::string_view name = path;
    if (name.starts_with(kDevice)) name.remove_prefix(kDevice.size());
    if (name.empty() || name.front() == '.' || name.find_first_of("/\\:") != name.npos) return false;

    const std::filesystem::path folder = std::filesystem::path(host::path(host::Folder::Nand)) / "Debug";
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    m_file.open(folder / name, std::ios::binary);
    return m_file.is_open();
}

bool HostIO::Write(const void* data, size_t length) {
    m_file.write(static_cast<const char*>(data), static_cast<std::streamsize>(length));
    return static_cast<bool>(m_file.flush());
}

}  // namespace RWS::Utils::DebugIO
