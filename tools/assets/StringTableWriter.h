// Writes a language's texts ("Strings.English").
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace assets {

class StringTableWriter {
public:
    // False, and nothing is added, when another key has the same hash. A key that is there gets the new text.
    bool Add(std::string_view key, std::u16string text);
    std::vector<uint8_t> Write() const;

private:
    struct Entry {
        std::string key;  // in lower case
        std::u16string text;
    };
    std::map<uint32_t, Entry> m_entries;  // by the key's hash
};

}  // namespace assets
