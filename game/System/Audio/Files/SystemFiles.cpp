// The library's way to its files, and the system's account of what is open on the disc.
#include <algorithm>
#include <utility>

#include "game/System/Audio/Core/System.h"
#include "game/System/Audio/Events/AsyncEventSource.h"
#include "game/System/Audio/Events/EventGroup.h"
#include "game/System/Audio/Files/AsyncQueueItem.h"
#include "game/System/Audio/Files/DiskSoundProject.h"
#include "game/System/Core/Debug.h"
#include "game/misc/StringHash.h"

namespace Audio {

// FMOD is given the static wrappers, not these functions, and null wherever one is null. SFileOpen
// calls m_fopen as its last resort, while the other wrappers go by the functions in each
// FileHandle.
int System::SetFileSystemCallbacks(FileOpen open, FileClose close, FileRead read, FileSeek seek, int blockAlignment) {
    m_fopen = open;
    m_fclose = close;
    m_fread = read;
    m_fseek = seek;
    m_fmodSystem->setFileSystem(open ? SFileOpen : nullptr, close ? SFileClose : nullptr, read ? SFileRead : nullptr,
                                seek ? SFileSeek : nullptr, blockAlignment);
    return Ok;
}

int System::SetSynchronousDiskCallbacks(const DiskCallbacks& callbacks) {
    m_disk = callbacks;
    return Ok;
}

int System::SetAsynchronousDiskCallbacks(const AsyncDiskCallbacks& callbacks) {
    m_asyncDisk = callbacks;
    return Ok;
}

// Memory is searched first, then the disc projects, then the installed opener. The first Ok ends
// the search; if none succeeds, the last opener's error is returned and the handle is null. On
// success FMOD holds a FileHandle on the heap, which SFileClose deletes.
FMOD_RESULT System::SFileOpen(const char* name, int, unsigned* fileSize, void** handle, void**) {
    FileHandle file;
    int result = FOpen;
    // The last entry can't be null on this path, since SetFileSystemCallbacks passes SFileOpen to
    // FMOD only together with an opener.
    for (const FileOpen open : {MemFileOpen, DiskFileOpen, s_instance->m_fopen}) {
        result = open(name, fileSize, &file);
        if (result == Ok) break;
    }
    *handle = result == Ok ? new FileHandle(file) : nullptr;
    return result;
}

FMOD_RESULT System::SFileClose(void* handle, void*) {
    // Copied, because fclose and fsHandle are still needed once the heap object is gone.
    const FileHandle file = *static_cast<FileHandle*>(handle);
    delete static_cast<FileHandle*>(handle);
    return file.fclose(file.fsHandle);
}

FMOD_RESULT System::SFileRead(void* handle, void* buffer, unsigned size, unsigned* bytesRead, void*) {
    const auto& file = *static_cast<FileHandle*>(handle);
    return file.fread(file.fsHandle, buffer, size, bytesRead);
}

FMOD_RESULT System::SFileSeek(void* handle, unsigned position, void*) {
    const auto& file = *static_cast<FileHandle*>(handle);
    return file.fseek(file.fsHandle, position);
}

void System::AddAsyncStream(DiskStream* stream) {
    constexpr size_t kMostStreams = 32;
    // Checked before the stream is added, so the 32nd still passes and the 33rd trips it.
    RWS_ASSERT(m_activeAsyncStreams.size() < kMostStreams, "Active async sound buffer full!");
    m_activeAsyncStreams.push_back(stream);
}

void System::RemoveAsyncStream(DiskStream* stream) { std::erase(m_activeAsyncStreams, stream); }

bool System::CheckAsyncStream(const DiskStream* stream) const {
    return std::ranges::count(m_activeAsyncStreams, stream) > 0;
}

// The streams stay in the list, because cancelling doesn't close them; AsyncDiskFileClose takes
// them out.
void System::CancelAllAsyncStreams() {
    for (const DiskStream* stream : m_activeAsyncStreams) m_asyncDisk.cancel(stream->m_fsHandle);
}

// Without a source everything is cancelled. Otherwise the source's group leads by its name to the
// disc project, and from there to an active stream and to the queued operation, which is matched
// by the same name regardless of case.
void System::CancelAsyncItemForEventSource(AsyncEventSource* source) {
    if (!source) return CancelAllAsyncStreams();
    const EventGroup* group = source->GetParent();
    RWS_ASSERT(group && group->IsAsync(), "Non-async parent of an async event. Incorrect!");
    const DiskSoundProject* project = group ? FindDiskSoundProject(group->GetName()) : nullptr;
    RWS_ASSERT(project, "Unable to find equivalent disk sound project");
    if (!project) return;
    RWS_ASSERT(project->IsAsync(), "Non-async projects should never be hooked up to async events!");

    const auto stream = std::ranges::find(m_activeAsyncStreams, project, &DiskStream::m_parentProject);
    if (stream != m_activeAsyncStreams.end()) m_asyncDisk.cancel((*stream)->m_fsHandle);
    if (m_currAsyncQueueItem && UTILS::StringsEqualCI(m_currAsyncQueueItem->filename.c_str(), group->GetName())) {
        // Marking it complete as well releases a maker that waits for the end, and cancelled tells
        // it how that came about. With the slot empty, the next update doesn't call the item.
        m_currAsyncQueueItem->cancelled = m_currAsyncQueueItem->complete = true;
        m_currAsyncQueueItem = nullptr;
    }
}

// A stream that is already waiting is refused with false, since closing it twice would delete it
// twice. The lock is needed because AsyncDiskFileClose calls this from other threads.
bool System::AddPendingCloseAsyncStream(DiskStream* stream) {
    const ThreadSync::cLockHelper lock(m_diskAccessMutex);
    if (std::ranges::count(m_pendingCloseAsyncStreams, stream) > 0) return false;
    m_pendingCloseAsyncStreams.push_back(stream);
    return true;
}

// Must run on the main thread: elsewhere AsyncDiskFileClose would queue each stream again instead
// of closing it, and would do so while the lock is held here.
void System::UpdatePendingCloseDiskStreams() {
    const ThreadSync::cLockHelper lock(m_diskAccessMutex);
    for (DiskStream* stream : std::exchange(m_pendingCloseAsyncStreams, {})) AsyncDiskFileClose(stream);
}

// There is one slot and no list behind it, so the caller has to wait until the current item is
// complete or withdrawn.
int System::QueueAsyncItem(AsyncQueueItem* item) {
    RWS_ASSERT(!m_currAsyncQueueItem, "Fatal Error! Only one async operation can be active at any given time!");
    m_currAsyncQueueItem = item;
    return Ok;
}

void System::UpdateAsyncQueueItem() {
    // An item that answers anything but Ok keeps the slot and is called again in the next update.
    if (m_currAsyncQueueItem && m_currAsyncQueueItem->callback(m_currAsyncQueueItem) == Ok)
        std::exchange(m_currAsyncQueueItem, nullptr)->complete = true;
}

void System::RemoveQueuedAsyncItem(AsyncQueueItem* item) {
    // An item that has finished or wasn't queued must not push out another that holds the slot
    // now.
    if (m_currAsyncQueueItem != item) return;
    RWS_WARNING("Queued item deleted. Cleaning up ...");
    m_currAsyncQueueItem = nullptr;
}

}  // namespace Audio
