/*
 * Presents a stretch of a project's disc file as a file of its own, by adding m_startFP to the
 * positions that the library asks for. DiskFileOpen gives out a copy of the project's description,
 * and the copy holds a reference to the project until it is closed. Synchronous copies share one
 * handle and put it in place before each read; asynchronous ones rely on the position of their
 * handle, which they don't share while open together.
 */
#include "game/System/Audio/Files/DiskStream.h"

#include <cstring>

#include "game/System/Audio/Core/System.h"
#include "game/System/Audio/Files/DiskSoundProject.h"

namespace Audio {

int DiskFileOpen(const char* name, unsigned* size, FileHandle* out) {
    System& system = *System::GetInstance();
    DiskSoundProject* project = nullptr;
    DiskStream* original = system.FindDiskSoundProjectFile(name, &project);
    if (!original || (original->m_isAsync && system.IsAsyncStreamingDisabled())) return FOpen;

    FileHandle own;
    if (original->m_isAsync && original->m_locked) {
        const int result = system.GetAsyncDisk().open(project->name.c_str(), nullptr, &own, true);
        *size = 0;
        if (result != Ok) return result;
    }
    auto* stream = new DiskStream(*original);
    stream->orgStream = original;
    // Tells AsyncDiskFileClose whether to close the handle or to hand the project's own back.
    stream->m_didDuplicate = own.fsHandle != nullptr;
    if (own.fsHandle) stream->m_fsHandle = own.fsHandle;
    original->m_locked = true;
    // The failure exits above come before this, so they have no reference to give back.
    project->AddRef();

    *size = stream->m_length;
    if (!stream->m_isAsync) {
        *out = {stream, DiskFileRead, DiskFileClose, DiskFileSeek, DiskFileGetPos};
        return Ok;
    }
    system.AddAsyncStream(stream);
    *out = {stream, AsyncDiskFileRead, AsyncDiskFileClose, AsyncDiskFileSeek, DiskFileGetPos};
    return AsyncDiskFileSeek(stream, 0);  // also revives a handle on which an earlier stream was cancelled
}

int DiskFileRead(void* file, void* buffer, unsigned size, unsigned* bytesRead) {
    auto& stream = *static_cast<DiskStream*>(file);
    const DiskCallbacks& disk = System::GetInstance()->GetDisk();
    unsigned position = 0;
    disk.getPos(stream.m_fsHandle, position);
    // Another copy may have moved the shared handle. With m_startFP 228 and m_fp 100 it must stand
    // at 328.
    if (position != stream.m_startFP + stream.m_fp) disk.seek(stream.m_fsHandle, stream.m_startFP + stream.m_fp);
    disk.read(stream.m_fsHandle, buffer, size, bytesRead);
    stream.m_fp += *bytesRead;
    return Ok;
}

int DiskFileSeek(void* stream, unsigned position) {
    static_cast<DiskStream*>(stream)->m_fp = position;
    return Ok;
}

int DiskFileGetPos(void* stream, unsigned& position) {
    position = static_cast<DiskStream*>(stream)->m_fp;
    return Ok;
}

int DiskFileClose(void* file) {
    auto* stream = static_cast<DiskStream*>(file);
    stream->m_parentProject->ReleaseRef();
    delete stream;
    return Ok;
}

int AsyncDiskFileRead(void* file, void* buffer, unsigned size, unsigned* bytesRead) {
    auto& stream = *static_cast<DiskStream*>(file);
    const AsyncDiskCallbacks& disk = System::GetInstance()->GetAsyncDisk();
    const int result = disk.read(stream.m_fsHandle, buffer, size, bytesRead, nullptr, nullptr, false);
    if (result != Ok) {
        *bytesRead = 0;
        // The caller gets zeros instead of whatever its buffer held, and m_fp stays where it was.
        std::memset(buffer, 0, size);
    }
    stream.m_fp += *bytesRead;
    return result;
}

int AsyncDiskFileSeek(void* file, unsigned position) {
    auto& stream = *static_cast<DiskStream*>(file);
    stream.m_fp = stream.m_startFP + position;
    return System::GetInstance()->GetAsyncDisk().seek(stream.m_fsHandle, stream.m_fp);
}

int AsyncDiskFileClose(void* file) {
    auto* stream = static_cast<DiskStream*>(file);
    System& system = *System::GetInstance();
    // Off the main thread the stream is just queued. It stays valid until
    // UpdatePendingCloseDiskStreams calls this function again.
    if (!ThreadSync::IsMainThread()) {
        system.AddPendingCloseAsyncStream(stream);
        return Ok;
    }
    system.RemoveAsyncStream(stream);
    if (stream->m_didDuplicate) {
        system.GetAsyncDisk().close(stream->m_fsHandle);
    } else {
        // The description lies in the project, which DiskFileClose may free, so the flag has to be
        // reset before that call.
        stream->orgStream->m_locked = false;
    }
    return DiskFileClose(stream);
}

}  // namespace Audio
