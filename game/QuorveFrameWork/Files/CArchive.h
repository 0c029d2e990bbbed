// A packed folder on the disc; entries are found by the hash of their names.
//
//     "ARC1" | u32 entryCount | u32 0 | u32 0
//     entryCount x { u32 hash, u32 offset, u32 storedSize, u32 unpackedSize }, sorted by hash
//     the entries' data, each at a multiple of 2048 bytes: as it is, or, when unpackedSize isn't 0, one zlib stream
//
// The hash is UTILS::GetStringHashCI of the name in its plain form ("Folder/File.ext"). Little-endian.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/console/dvd.h"

namespace RWS::FileSystem {

struct ArchiveEntry {
    uint32_t hash = 0, offset = 0, storedSize = 0, unpackedSize = 0;
};

class CArchive {
public:
    // Null, with a report, when it is missing or damaged.
    static std::unique_ptr<CArchive> Open(const char* name);

    const std::string& GetName() const { return m_name; }
    const DVDFileInfo& GetFile() const { return m_file; }
    const ArchiveEntry* Find(uint32_t hash) const;  // null when missing

private:
    const char* ReadTable();  // what is wrong with it, or null

    std::string m_name;
    DVDFileInfo m_file;
    std::vector<ArchiveEntry> m_entries;
};

}  // namespace RWS::FileSystem
