#include "game/System/Locale/StringTable.h"

#include <algorithm>

#include "game/misc/ByteOrder.h"

namespace Locale {

std::unique_ptr<StringTable> StringTable::Read(std::span<const uint8_t> file) {
    constexpr uint32_t kVersion = 2;
    constexpr size_t kHeader = 8, kEntry = 8;
    if (file.size() < kHeader || GetBE32(&file[0]) != kVersion) return nullptr;
    const size_t count = GetBE32(&file[4]);
    if (count > (file.size() - kHeader) / kEntry) return nullptr;

    const auto texts = file.subspan(kHeader + count * kEntry);
    auto table = std::make_unique<StringTable>();
    for (size_t i = 0; i + 1 < texts.size(); i += 2) table->m_texts.push_back(GetBE16(&texts[i]));
    // One terminator at the very end serves every text before it.
    if (count && (table->m_texts.empty() || table->m_texts.back() != 0)) return nullptr;

    for (size_t i = 0; i < count; ++i) {
        const uint8_t* entry = &file[kHeader + i * kEntry];
        const uint32_t hash = GetBE32(entry);
        const size_t offset = GetBE32(entry + 4) - (file.size() - texts.size());
        const bool inOrder = table->m_entries.empty() || table->m_entries.back().hash < hash;
        if (!inOrder || offset % 2 || offset / 2 >= table->m_texts.size()) return nullptr;
        table->m_entries.push_back({hash, static_cast<uint32_t>(offset / 2)});
    }
    return table;
}

const char16_t* StringTable::Find(uint32_t hash) const {
    const auto entry = std::ranges::lower_bound(m_entries, hash, {}, &Entry::hash);
    return entry != m_entries.end() && entry->hash == hash ? &m_texts[entry->offset] : nullptr;
}

}  // namespace Locale
