// Writes the archives that the game mounts.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace assets {

class ArchiveWriter {
public:
    // The name is "Folder/File.ext"; letter case doesn't matter. What the game reads in place (sounds) isn't to be
    // packed. False when the archive has a name with the same hash already.
    bool Add(const std::string& name, const std::vector<uint8_t>& data, bool pack = true);
    std::vector<uint8_t> Write() const;

private:
    struct Entry {
        std::vector<uint8_t> data;
        bool pack;
    };
    std::map<uint32_t, Entry> m_entries;
};

}  // namespace assets
