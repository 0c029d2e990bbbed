// Writes "Strings.<language>": texts found by the hash of their key.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace assets {

class StringTableWriter {
public:
    // False when another key has the same hash; letter case doesn't matter.
    bool Add(const std::string& key, std::u16string text);
    std::vector<uint8_t> Write() const;

private:
    std::map<uint32_t, std::u16string> m_texts;
};

}  // namespace assets
