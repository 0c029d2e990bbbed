/*
 * Turns reads of odd sizes and positions into aligned block reads. AsyncFileRead notes the request
 * in the handle, then either serves it from residualBuffer or lets ReadBlocks fetch more; both
 * ways end in AsyncCallback, which fills the caller's buffer and calls the completion. The handle
 * has room for a single request, so one must be finished before the next is made. A seek drops the
 * leftovers and lifts a cancellation.
 */
#include "game/System/Audio/Files/AsyncHandle.h"

#include <algorithm>
#include <cstdint>

#include "game/System/Audio/Types.h"
#include "game/System/Core/Debug.h"

namespace Audio {

namespace Async = RWS::FileSystem::Async;

static constexpr unsigned kSeekAlignment = 4;
static constexpr int kReadDone = 2;  // the status that every completion gets

static void GlobalAsyncCallback(Async::eStatus status, Async::sAsyncFileHandle*, void*, uint32_t, void* user) {
    RWS_ASSERT(user, "Invalid async handle");
    if (!user) return;
    auto& file = *static_cast<AsyncHandle*>(user);
    file.failed = status != Async::eStatus_Complete;
    file.AsyncCallback(file.failed, false);
}

bool AsyncHandle::Open() {
    uint32_t stored = 0, unpacked = 0;
    handle = Async::Open(filename.c_str(), &stored, &unpacked);
    fileLength = std::max(stored, unpacked);
    return handle != nullptr;
}

void AsyncHandle::ReadBlocks(bool synchronous) {
    actualReadSize = (readSize + Async::FileAlignment - 1) / Async::FileAlignment * Async::FileAlignment;
    // The extra DataAlignment bytes leave room to shift the start; the buffer can grow but doesn't
    // shrink.
    orgBuffer.resize(std::max<size_t>(orgBuffer.size(), actualReadSize + Async::DataAlignment));
    // Negating the unsigned address and taking the remainder gives the distance to the next
    // boundary: with an alignment of 16, an address ending in 0x9 moves up by 7. Resizing may have
    // moved the storage, so each read works this out again.
    ourBuffer = orgBuffer.data() + -reinterpret_cast<uintptr_t>(orgBuffer.data()) % Async::DataAlignment;
    Async::Read(handle, ourBuffer, actualReadSize, GlobalAsyncCallback, this, synchronous);
}

void AsyncHandle::AsyncCallback(bool wasCancelled, bool fromResidual) {
    char* end = callerBuffer;
    if (wasCancelled) {
        // Nothing is copied, so end stays at callerBuffer and the completion is told of 0 bytes.
        residualBuffer.clear();
    } else if (fromResidual) {
        end = std::copy_n(residualBuffer.begin(), readSize, end);
        residualBuffer.erase(residualBuffer.begin(), residualBuffer.begin() + readSize);
    } else {
        // The leftovers precede the new block in the file and must be copied before the assignment
        // below replaces them. After a seek to 10 the disc stands at 8 and the offset is 2; a
        // request for 100 makes readSize 102, bytes 2 to 101 are delivered and the rest is kept.
        end = std::ranges::copy(residualBuffer, end).out;
        end = std::copy(ourBuffer + seekAlignOffset, ourBuffer + readSize, end);
        residualBuffer.assign(ourBuffer + readSize, ourBuffer + actualReadSize);
        seekAlignOffset = 0;
    }
    if (callback) callback(userData, callerBuffer, static_cast<int>(end - callerBuffer), kReadDone);
}

int AsyncFileOpen(const char* name, unsigned* size, FileHandle* out, bool) {
    auto* file = new AsyncHandle;
    file->filename = name;
    if (!file->Open()) {
        delete file;
        return FOpen;
    }
    if (size) *size = file->fileLength;
    *out = {file, nullptr, AsyncFileClose, AsyncFileSeek, AsyncFileGetPos, true};
    return Ok;
}

int AsyncFileClose(void* file) {
    delete static_cast<AsyncHandle*>(file);
    return Ok;
}

int AsyncFileRead(void* handle, void* buffer, unsigned size, unsigned* bytesRead, ReadCompletion completion, void* user,
                  bool) {
    RWS_ASSERT(handle, "Invalid file handle");
    if (bytesRead) *bytesRead = 0;
    if (!handle) return InvalidHandle;
    auto& file = *static_cast<AsyncHandle*>(handle);
    // This path reports 0 bytes and doesn't call the completion.
    if (file.cancelled) return Ok;

    file.callback = completion;
    file.userData = user;
    file.callerBuffer = static_cast<char*>(buffer);
    if (const auto held = static_cast<unsigned>(file.residualBuffer.size()); size <= held) {
        file.readSize = size;
        file.AsyncCallback(false, true);
    } else {
        file.readSize = size - held + file.seekAlignOffset;
        file.ReadBlocks(true);
        if (file.failed) return GenericError;
    }
    if (bytesRead) *bytesRead = size;
    return Ok;
}

int AsyncFileSeek(void* handle, unsigned position) {
    auto& file = *static_cast<AsyncHandle*>(handle);
    file.cancelled = false;
    file.residualBuffer.clear();
    file.seekAlignOffset = position % kSeekAlignment;
    Async::Seek(file.handle, position - file.seekAlignOffset);
    return Ok;
}

int AsyncCancel(void* file) {
    if (file) static_cast<AsyncHandle*>(file)->cancelled = true;
    return Ok;
}

}  // namespace Audio
