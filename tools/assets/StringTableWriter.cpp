#include "tools/assets/StringTableWriter.h"

#include "game/misc/StringHash.h"
#include "tools/assets/Bytes.h"

namespace assets {

bool StringTableWriter::Add(const std::string& key, std::u16string text) {
    return m_texts.emplace(Locale::GenerateHash(key.c_str()), std::move(text)).second;
}

std::vector<uint8_t> StringTableWriter::Write() const {
    constexpr uint32_t kVersion = 2;
    Bytes table, texts;
    table.U32BE(kVersion).U32BE(static_cast<uint32_t>(m_texts.size()));
    const size_t textsStart = 8 + 8 * m_texts.size();
    for (const auto& [hash, text] : m_texts) {
        table.U32BE(hash).U32BE(static_cast<uint32_t>(textsStart + texts.Size()));
        for (const char16_t c : text) texts.U16BE(c);
        texts.U16BE(0);
    }
    return table.Append(texts).Take();
}

}  // namespace assets
