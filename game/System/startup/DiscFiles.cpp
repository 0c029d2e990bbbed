#include "game/System/startup/DiscFiles.h"

#include <algorithm>
#include <memory>

#include "game/System/FileSystem/GCNDVD.h"
#include "platform/console/dvd.h"
#include "platform/rw/core/RwEngine.h"
#include "platform/rw/core/RwStream.h"

namespace {

struct DiscFile {
    DVDFileInfo info;
    uint32_t position = 0;
};

void* Open(const char* name, const char* mode) {
    if (mode[0] != 'r') return nullptr;
    auto file = std::make_unique<DiscFile>();
    return DVDOpen(name, &file->info) ? file.release() : nullptr;
}

void Close(void* file) {
    DVDClose(&static_cast<DiscFile*>(file)->info);
    delete static_cast<DiscFile*>(file);
}

// The disc layer would raise the size to a multiple of 32, beyond the caller's buffer.
RwUInt32 Read(void* handle, void* buffer, RwUInt32 length) {
    auto& file = *static_cast<DiscFile*>(handle);
    length = std::min(length, file.info.length - file.position);
    if (!length) return 0;
    if (GCNDVDFileRead(&file.info, buffer, static_cast<int>(length), static_cast<int>(file.position)) <= 0) {
        RwMessage("Read too little!");
        return 0;
    }
    file.position += length;
    return length;
}

bool Seek(void* handle, RwUInt32 position) {
    auto& file = *static_cast<DiscFile*>(handle);
    if (position > file.info.length) return false;
    file.position = position;
    return true;
}

RwUInt32 Length(void* file) { return static_cast<DiscFile*>(file)->info.length; }

}  // namespace

void InstallDiscFiles() {
    static constexpr RwFileFunctions kFunctions{Open, Close, Read, Seek, Length};
    RwSetFileFunctions(&kFunctions);
}
