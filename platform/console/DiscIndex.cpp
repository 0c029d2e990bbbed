#include "platform/console/DiscIndex.h"

#include <algorithm>
#include <filesystem>
#include <limits>
#include <tuple>

namespace console {
namespace {

constexpr uintmax_t kLongestFile =
    std::numeric_limits<int32_t>::max() - 31;  // offsets are signed, reads go by 32 bytes

std::string normalise(std::string_view name) {
    while (!name.empty() && (name.front() == '/' || name.front() == '\\')) name.remove_prefix(1);
    std::string result(name);
    for (char& character : result) {
        if (character == '\\') character = '/';
        if (character >= 'A' && character <= 'Z') character += 'a' - 'A';
    }
    return result;
}

}  // namespace

DiscIndex::DiscIndex(const std::string& folder) {
    namespace fs = std::filesystem;
    std::error_code error;
    fs::recursive_directory_iterator entry(folder, fs::directory_options::skip_permission_denied, error);
    for (; entry != fs::recursive_directory_iterator(); entry.increment(error)) {
        std::error_code unreadable;
        if (!entry->is_regular_file(unreadable)) continue;
        const uintmax_t length = entry->file_size(unreadable);
        if (unreadable || length > kLongestFile) continue;
        const std::string path = entry->path().string();
        m_files.push_back({normalise(path.substr(folder.size())), path, uint32_t(length)});
    }
    // Of names that differ in letter case only, the same one is found on every machine.
    std::ranges::sort(m_files, {}, [](const File& file) { return std::tie(file.name, file.path); });
}

int32_t DiscIndex::find(std::string_view name) const {
    const std::string wanted = normalise(name);
    const auto file = std::ranges::lower_bound(m_files, wanted, {}, &File::name);
    return file != m_files.end() && file->name == wanted ? int32_t(file - m_files.begin()) : -1;
}

}  // namespace console
