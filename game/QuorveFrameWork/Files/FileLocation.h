// Where a file lies: loose on the disc, or inside an archive. For the file system's own use.
#pragma once

#include <memory>

#include "platform/console/dvd.h"

namespace RWS::FileSystem {

struct FileLocation {
    DVDFileInfo file;
    const char* archive = nullptr;  // null: a loose file
    uint32_t offset = 0, storedSize = 0;
    uint32_t unpackedSize = 0;  // 0: not packed

    uint32_t GetSize() const { return unpackedSize ? unpackedSize : storedSize; }
};

// Loose files go before archives. Any thread may ask, once the archives are mounted.
bool Locate(const char* name, bool loose, bool archives, FileLocation& location);

// Reads the whole file, unpacked, into GetSize() bytes. False, with a report, when it is damaged or can't be read.
bool ReadWhole(const FileLocation& location, char* out);
// True when the zlib stream gives exactly that many bytes.
bool Unpack(const void* packed, uint32_t packedSize, void* out, uint32_t size);

}  // namespace RWS::FileSystem
