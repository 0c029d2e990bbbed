/*
 * Finds a name among the loose files and the mounted archives, and reads what it finds into
 * memory. Locate only says where the bytes lie; ReadWhole fetches them and inflates packed ones.
 * LoadFile joins the two in a buffer that the caller owns, and Open puts a memory stream over such
 * a buffer, which the matching Close frees again. The list of archives is shared by all lookups
 * and has no lock.
 */
#include "game/QuorveFrameWork/Files/FileSystem.h"

#include <zlib.h>

#include <algorithm>
#include <cstring>
#include <string>
#include <vector>

#include "game/QuorveFrameWork/Files/CArchive.h"
#include "game/QuorveFrameWork/Files/FileLocation.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/System/Core/Debug.h"
#include "game/System/FileSystem/GCNDVD.h"
#include "game/misc/StringHash.h"
#include "platform/rw/core/RwStream.h"

namespace RWS::FileSystem {

namespace {

// In the order of mounting, which is the order of searching. Locate hands out pointers to the
// archives' names, so each archive keeps its own allocation and stays put when the list grows;
// Close ends those pointers.
std::vector<std::unique_ptr<CArchive>> archives;

std::string PlainName(const char* name) {
    std::string plain = name;
    std::ranges::replace(plain, '\\', '/');
    // "\\Data/a.txt" becomes "Data/a.txt". A name of nothing but slashes finds no other character,
    // and the limit then makes it "" where substr would throw.
    return plain.substr(std::min(plain.find_first_not_of('/'), plain.size()));
}

}  // namespace

bool AddArchive(const char* name) {
    auto archive = CArchive::Open(name);
    if (!archive) return false;
    archives.push_back(std::move(archive));
    return true;
}

void Close() { archives.clear(); }

bool Locate(const char* name, bool loose, bool inArchives, FileLocation& location) {
    if (!name || !*name) return false;
    if (loose && DVDOpen(name, &location.file)) {
        location.archive = nullptr;
        location.offset = location.unpackedSize = 0;
        location.storedSize = location.file.length;
        return true;
    }
    if (!inArchives || archives.empty()) return false;
    // Entries carry no names, only hashes, so the name must have the same plain form here as when
    // the archive was built.
    const uint32_t hash = UTILS::GetStringHashCI(PlainName(name).c_str());
    for (const auto& archive : archives) {
        if (const ArchiveEntry* entry = archive->Find(hash)) {
            location = {archive->GetFile(), archive->GetName().c_str(), entry->offset, entry->storedSize,
                        entry->unpackedSize};
            return true;
        }
    }
    return false;
}

bool Unpack(const void* packed, uint32_t packedSize, void* out, uint32_t size) {
    z_stream stream{};
    if (inflateInit(&stream) != Z_OK) return false;
    stream.next_in = static_cast<Bytef*>(const_cast<void*>(packed));
    stream.avail_in = packedSize;
    stream.next_out = static_cast<Bytef*>(out);
    stream.avail_out = size;
    const int result = inflate(&stream, Z_FINISH);
    inflateEnd(&stream);
    // Both conditions are needed: a stream that is too short ends with room left in the output,
    // and one that is too long fills the output without reaching its end.
    return result == Z_STREAM_END && stream.avail_out == 0;
}

bool ReadWhole(const FileLocation& location, char* out) {
    const auto read = [&](void* buffer) {
        const int size = static_cast<int>(location.storedSize);
        // An empty file has nothing to read and succeeds at once, since a read counts as good only
        // when its result is above 0.
        return !size || GCNDVDFileRead(&location.file, buffer, size, static_cast<int>(location.offset)) > 0;
    };
    if (!location.unpackedSize) return read(out);
    // The packed bytes need a buffer of their own, because inflating can't be done in place; it is
    // gone when this returns.
    const auto packed = std::make_unique_for_overwrite<char[]>(location.storedSize);
    return read(packed.get()) && Unpack(packed.get(), location.storedSize, out, location.unpackedSize);
}

bool Exists(const char* name, const char* directory, bool loose, bool inArchives) {
    if (!name || !*name) return false;
    FileLocation location;
    const std::string path = directory && *directory ? std::string(directory) + "/" + name : name;
    return Locate(path.c_str(), loose || inArchives, inArchives, location);
}

char* LoadFile(const char* name, uint32_t* size, uint32_t extra) {
    if (size) *size = 0;
    FileLocation location;
    if (!Locate(name, true, true, location)) return nullptr;

    const uint32_t length = location.GetSize();
    // The sum is made in size_t, so a length near 4 GB plus the extra bytes doesn't wrap in 32
    // bits.
    char* data = new (2, rwMEMHINTDUR_GLOBAL) char[size_t{length} + extra];
    RWS_ASSERT(data, "No memory for file " << name);
    if (!data) return nullptr;
    if (!ReadWhole(location, data)) {
        RWS_WARNING("File " << name << " is damaged: it can't be read or unpacked to its size");
        delete[] data;
        return nullptr;
    }
    // With extra = 1 a text file of 100 bytes gets a terminator at index 100, while the reported
    // size stays 100.
    std::memset(data + length, 0, extra);
    if (size) *size = length;
    return data;
}

RwStream* Open(const char* name, uint32_t* size, bool) {
    RwMemory memory;
    // LoadFile sets the length to 0 before it can fail, so the size below is defined even when
    // there is no file.
    memory.start = reinterpret_cast<RwUInt8*>(LoadFile(name, &memory.length));
    if (size) *size = memory.length;
    return memory.start ? RwStreamOpen(rwSTREAMMEMORY, rwSTREAMREAD, &memory) : nullptr;
}

void Close(RwStream* stream) {
    if (!stream) return;
    // The address has to be fetched while the stream still exists. Only streams from Open belong
    // here, as their memory is the array that LoadFile allocated.
    const RwMemory memory = RwStreamGetMemory(stream);
    RwStreamClose(stream);
    delete[] reinterpret_cast<char*>(memory.start);
}

const char* GetDir(int) { return ""; }

}  // namespace RWS::FileSystem
