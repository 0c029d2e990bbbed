// The files below a folder, each found by its name without regard to letter case.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace console {

class DiscIndex {
public:
    struct File {
        std::string name;  // as it is looked up: below the folder, in small letters
        std::string path;
        uint32_t length;
    };

    DiscIndex() = default;
    explicit DiscIndex(const std::string& folder);

    // The file's place in files(), or -1.
    int32_t find(std::string_view name) const;
    const std::vector<File>& files() const { return m_files; }

private:
    std::vector<File> m_files;  // by name
};

}  // namespace console
