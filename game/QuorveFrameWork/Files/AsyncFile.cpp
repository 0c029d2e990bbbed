/*
 * Reads a located file piece by piece and reports each piece through a callback. Read takes the
 * bytes at the handle's position, moves the position on and notes the request in the handle, which
 * has room for one at a time. Completion, by the drive's callback, a posted task or directly when
 * synchronous, goes through Finish, which clears the request and calls back. Cancel answers a
 * pending request too, whereas Close just drops it.
 */
#include <algorithm>
#include <climits>
#include <cstring>
#include <memory>
#include <string>
#include <utility>

#include "game/QuorveFrameWork/Files/FileLocation.h"
#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/System/Core/Debug.h"
#include "game/System/FileSystem/GCNDVD.h"
#include "platform/host/host.h"

namespace RWS::FileSystem::Async {

struct Request {
    void* buffer = nullptr;
    uint32_t size = 0;
    Callback callback = nullptr;
    void* user = nullptr;
};

struct sAsyncFileHandle {
    std::string mName;
    DVDFileInfo mFile;
    // The data begins at mDataOffset within mFile; positions count from there.
    uint32_t mDataOffset, mDataSize, mUnpackSize;
    uint32_t mPosition = 0;
    Request mRequest{};                // the read in flight; without a buffer there is none
    std::shared_ptr<bool> mNothing{};  // set while a read of no bytes waits for its callback
};

namespace {

void Finish(sAsyncFileHandle* file, eStatus status) {
    // The callback may close the file or start the next read.
    const Request request = std::exchange(file->mRequest, {});
    // The file may be deleted when this returns, so nothing may touch it afterwards.
    if (request.callback) request.callback(status, file, request.buffer, request.size, request.user);
}

void OnRead(int result, DVDFileInfo*, void* user) {
    auto* file = static_cast<sAsyncFileHandle*>(user);
    Finish(file, result < 0 ? eStatus_Error : eStatus_Complete);
}

// Behind the file's end nothing is read, but the caller waits for an answer all the same.
void AnswerLater(sAsyncFileHandle* file) {
    file->mNothing = std::make_shared<bool>(true);
    // The task holds only a weak pointer. Cancel and Close drop the one strong reference, so the
    // task sees that it has expired and leaves without touching a file that may be gone.
    host::post([file, waiting = std::weak_ptr(file->mNothing)] {
        if (waiting.expired()) return;
        file->mNothing.reset();
        Finish(file, eStatus_Complete);
    });
}

}  // namespace

sAsyncFileHandle* Open(const char* name, uint32_t* storedSize, uint32_t* unpackedSize) {
    FileLocation location;
    if (!Locate(name, true, true, location)) return nullptr;
    if (storedSize) *storedSize = location.storedSize;
    if (unpackedSize) *unpackedSize = location.unpackedSize;
    return new (2, rwMEMHINTDUR_GLOBAL)
        sAsyncFileHandle{name, location.file, location.offset, location.storedSize, location.unpackedSize};
}

void Read(sAsyncFileHandle* file, void* buffer, uint32_t size, Callback callback, void* user, bool synchronous) {
    RWS_ASSERT(file && buffer && size && size <= INT_MAX, "Failed PRE-condition: file && buffer && size");
    if (!file || !buffer || !size || size > INT_MAX) return;
    RWS_ASSERT(!file->mRequest.buffer, "File " << file->mName << " is being read already");
    // A second read is turned away without its callback being called; the first goes on
    // undisturbed.
    if (file->mRequest.buffer) return;

    // With 100 bytes of data, position 80 and size 50, 20 bytes are read and the other 30 zeroed.
    // The position becomes 130, so the next read finds nothing there and gets only zeros.
    const uint32_t position = std::min(file->mPosition, file->mDataSize);
    const int there = static_cast<int>(std::min(size, file->mDataSize - position));
    const int offset = static_cast<int>(file->mDataOffset + position);
    // Moves on by the size asked for before the outcome is known; an error or a cancel doesn't
    // take it back.
    file->mPosition += size;
    file->mRequest = {buffer, size, callback, user};
    std::memset(static_cast<char*>(buffer) + there, 0, size - static_cast<uint32_t>(there));

    if (synchronous) {
        const int result = there ? GCNDVDFileRead(&file->mFile, buffer, there, offset) : 0;
        // In synchronous mode the callback runs before Read returns.
        Finish(file, result < 0 ? eStatus_Error : eStatus_Complete);
    } else if (!there || !GCNDVDFileReadAsync(&file->mFile, buffer, there, offset, OnRead, file)) {
        AnswerLater(file);
    }
}

void Seek(sAsyncFileHandle* file, uint32_t position, int) {
    RWS_ASSERT(file, "Failed PRE-condition: file");
    if (file) file->mPosition = position;
}

void Cancel(sAsyncFileHandle* file) {
    if (!file || !file->mRequest.buffer) return;
    // Must come before Finish: a posted answer still waiting would otherwise complete a request
    // that was already cancelled, or one started by the callback.
    file->mNothing.reset();
    DVDClose(&file->mFile);  // the record stays valid for further reads
    Finish(file, eStatus_Cancelled);
}

void Close(sAsyncFileHandle* file) {
    if (!file) return;
    DVDClose(&file->mFile);
    delete file;
}

}  // namespace RWS::FileSystem::Async
