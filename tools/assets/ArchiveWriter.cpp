#include "tools/assets/ArchiveWriter.h"

#include <zlib.h>

#include "game/misc/StringHash.h"
#include "tools/assets/Bytes.h"

namespace assets {

namespace {

constexpr size_t kAlignment = 2048;

std::vector<uint8_t> Pack(const std::vector<uint8_t>& data) {
    uLongf size = compressBound(data.size());
    std::vector<uint8_t> packed(size);
    compress2(packed.data(), &size, data.data(), data.size(), Z_DEFAULT_COMPRESSION);
    packed.resize(size);
    return packed;
}

}  // namespace

bool ArchiveWriter::Add(const std::string& name, const std::vector<uint8_t>& data, bool pack) {
    Entry entry{data, 0};
    if (pack && !data.empty()) {
        std::vector<uint8_t> packed = Pack(data);
        if (packed.size() < data.size()) entry = {std::move(packed), static_cast<uint32_t>(data.size())};
    }
    return m_entries.emplace(UTILS::GetStringHashCI(name.c_str()), std::move(entry)).second;
}

std::vector<uint8_t> ArchiveWriter::Write() const {
    Bytes table, data;
    table.Raw("ARC1", 4).U32(static_cast<uint32_t>(m_entries.size())).U32(0).U32(0);
    const size_t dataStart = (16 + m_entries.size() * 16 + kAlignment - 1) / kAlignment * kAlignment;
    for (const auto& [hash, entry] : m_entries) {
        data.Pad(kAlignment);
        table.U32(hash).U32(static_cast<uint32_t>(dataStart + data.Size()));
        table.U32(static_cast<uint32_t>(entry.stored.size())).U32(entry.unpackedSize);
        data.Raw(entry.stored.data(), entry.stored.size());
    }
    table.Pad(kAlignment);
    return table.Append(data).Take();
}

}  // namespace assets
