/*
 * Collects texts under the hash of their lower-case keys and writes them as a big-endian table of
 * hashes and offsets, with the zero-ended UTF-16 texts behind it.
 */
#include "tools/assets/StringTableWriter.h"

#include <algorithm>

#include "game/misc/StringHash.h"
#include "tools/assets/Bytes.h"

namespace assets {

bool StringTableWriter::Add(std::string_view key, std::u16string text) {
    std::string lower(key);
    std::ranges::transform(lower, lower.begin(), UTILS::ToLower);
    const auto [entry, isNew] = m_entries.try_emplace(Locale::GenerateHash(lower.c_str()));
    // The stored key tells a repeated key from a clash of hashes; on a clash the older entry stays
    // untouched.
    if (!isNew && entry->second.key != lower) return false;
    entry->second = {std::move(lower), std::move(text)};
    return true;
}

std::vector<uint8_t> StringTableWriter::Write() const {
    constexpr uint32_t kVersion = 2;
    const auto count = static_cast<uint32_t>(m_entries.size());
    Bytes table, texts;
    table.U32BE(kVersion).U32BE(count);
    for (const auto& [hash, entry] : m_entries) {
        // Offsets count from the start of the result. With two texts of two letters each, the
        // first is at 8 + 16 = 24 and the second at 24 + 6 = 30.
        table.U32BE(hash).U32BE(8 + 8 * count + static_cast<uint32_t>(texts.Size()));
        for (const char16_t unit : entry.text) texts.U16BE(unit);
        texts.U16BE(0);
    }
    return table.Append(texts).Take();
}

}  // namespace assets
