/*
 * Opens an archive and keeps its table of entries in memory, sorted by hash for a binary search.
 * The file begins with a header of 16 bytes, "ARC1" and a little-endian count, followed by entries
 * of 16 bytes: hash, offset, stored size, unpacked size. ReadTable checks each entry before
 * storing it, and a single bad one makes Open give null.
 */
#include "game/QuorveFrameWork/Files/CArchive.h"

#include <algorithm>
#include <climits>
#include <cstring>

#include "game/System/Core/Debug.h"
#include "game/System/FileSystem/GCNDVD.h"
#include "game/misc/ByteOrder.h"

namespace RWS::FileSystem {

namespace {

constexpr uint32_t kHeaderSize = 16, kEntrySize = 16;
constexpr uint32_t kMostUnpacked = 1040;  // bytes that zlib can make of one

}  // namespace

std::unique_ptr<CArchive> CArchive::Open(const char* name) {
    auto archive = std::make_unique<CArchive>();
    archive->m_name = name;
    if (!DVDOpen(name, &archive->m_file)) {
        RWS_WARNING("Archive " << name << " is missing");
        return nullptr;
    }
    if (const char* fault = archive->ReadTable()) {
        RWS_WARNING("Archive " << name << " is damaged: " << fault);
        return nullptr;
    }
    return archive;
}

const char* CArchive::ReadTable() {
    const uint32_t length = m_file.length;
    uint8_t header[kHeaderSize];
    if (length < kHeaderSize || length > INT_MAX) return "no archive has this size";
    if (GCNDVDFileRead(&m_file, header, kHeaderSize, 0) <= 0) return "it can't be read";
    if (std::memcmp(header, "ARC1", 4) != 0) return "it doesn't begin as archives do";
    const uint32_t count = GetLE32(header + 4);
    // Dividing avoids an overflow: count times 16 could wrap to a small number. A file of 80 bytes
    // has room for (80 - 16) / 16 = 4 entries.
    if (count > (length - kHeaderSize) / kEntrySize) return "its table is longer than the file";

    std::vector<uint8_t> table(size_t{count} * kEntrySize);
    if (count && GCNDVDFileRead(&m_file, table.data(), static_cast<int>(table.size()), kHeaderSize) <= 0) {
        return "its table can't be read";
    }
    m_entries.reserve(count);
    for (const uint8_t* p = table.data(); m_entries.size() < count; p += kEntrySize) {
        const ArchiveEntry entry{GetLE32(p), GetLE32(p + 4), GetLE32(p + 8), GetLE32(p + 12)};
        // The offset is checked first so that the subtraction can't wrap. In a file of 100 bytes,
        // offset 90 with 20 stored bytes fails, as only 10 are left.
        if (entry.offset > length || entry.storedSize > length - entry.offset) return "an entry ends behind the file";
        // The division rounds down, so the limit is loose: one stored byte passes with up to 2079
        // unpacked bytes and fails at 2080.
        if (entry.unpackedSize / kMostUnpacked > entry.storedSize || entry.unpackedSize > INT_MAX) {
            return "an entry can't unpack to its size";
        }
        // Hashes must rise strictly, because Find's search depends on the order; this also refuses
        // duplicates.
        if (!m_entries.empty() && entry.hash <= m_entries.back().hash) return "its table is out of order";
        m_entries.push_back(entry);
    }
    return nullptr;
}

const ArchiveEntry* CArchive::Find(uint32_t hash) const {
    const auto entry = std::ranges::lower_bound(m_entries, hash, {}, &ArchiveEntry::hash);
    // lower_bound gives the first hash that isn't smaller, which may be a different one. The
    // pointer leads into m_entries and lives no longer than the archive.
    return entry != m_entries.end() && entry->hash == hash ? &*entry : nullptr;
}

}  // namespace RWS::FileSystem
