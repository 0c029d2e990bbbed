// The texts of one language as "Strings.English" and its like hold them.
//
//     u32 version, 2 | u32 count | count x { u32 hash of the key, u32 offset in the file }, ascending | texts
//
// All numbers are big-endian; texts are UTF-16 and end with a zero.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace Locale {

class StringTable {
public:
    // Null when anything in it is damaged.
    static std::unique_ptr<StringTable> Read(std::span<const uint8_t> file);

    const char16_t* Find(uint32_t hash) const;  // null: unknown
    size_t GetCount() const { return m_entries.size(); }
    const char16_t* Get(size_t index) const { return &m_texts[m_entries[index].offset]; }

private:
    struct Entry {
        uint32_t hash, offset;  // of the text's first unit
    };
    std::vector<Entry> m_entries;
    std::vector<char16_t> m_texts;
};

}  // namespace Locale
