/*
 * Gathers files under a case-blind hash of their name and lays them out as a 16-byte header, a
 * table of 16-byte records in rising hash order, then the data. Write compresses on several
 * threads, each call filling only its own slot, then lays the entries out one after another, since
 * each offset depends on the sizes before it.
 */
#include "tools/assets/ArchiveWriter.h"

#include <zlib.h>

#include "game/misc/StringHash.h"
#include "tools/assets/Bytes.h"
#include "tools/assets/OnAllCores.h"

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
    return m_entries.emplace(UTILS::GetStringHashCI(name.c_str()), Entry{data, pack}).second;
}

std::vector<uint8_t> ArchiveWriter::Write() const {
    std::vector<std::pair<uint32_t, const Entry*>> entries;
    for (const auto& [hash, entry] : m_entries) entries.emplace_back(hash, &entry);
    std::vector<std::vector<uint8_t>> packed(entries.size());
    OnAllCores(entries.size(), [&](size_t i) {
        if (entries[i].second->pack) packed[i] = Pack(entries[i].second->data);
    });

    Bytes table, data;
    table.Raw("ARC1", 4).U32(static_cast<uint32_t>(entries.size())).U32(0).U32(0);
    // Must equal the table's length after its padding below: 3 entries take 64 bytes and give
    // 2048, 128 take 2064 and give 4096.
    const size_t dataStart = (16 + entries.size() * 16 + kAlignment - 1) / kAlignment * kAlignment;
    for (size_t i = 0; i < entries.size(); ++i) {
        const std::vector<uint8_t>& plain = entries[i].second->data;
        // Data that doesn't shrink is stored plain, marked by a 0 in place of the unpacked size.
        const bool isPacked = !packed[i].empty() && packed[i].size() < plain.size();
        const std::vector<uint8_t>& stored = isPacked ? packed[i] : plain;
        data.Pad(kAlignment);
        table.U32(entries[i].first).U32(static_cast<uint32_t>(dataStart + data.Size()));
        table.U32(static_cast<uint32_t>(stored.size())).U32(isPacked ? static_cast<uint32_t>(plain.size()) : 0);
        data.Raw(stored.data(), stored.size());
    }
    table.Pad(kAlignment);
    return table.Append(data).Take();
}

}  // namespace assets
