/*
 * Connects the sound system to the game's memory, files and streams. InitSystem has to run first,
 * as loading and freeing groups use the one System instance. LoadSoundProject copies a project out
 * of a stream's chunk into a memory image, and LoadEventGroupFromMemory turns the image into an
 * event group, after which the project is freed and the group alone remains.
 */
#include "game/System/Audio/Core/Audio.h"

#include "game/QuorveFrameWork/Memory.h"
#include "game/System/Audio/Core/System.h"
#include "game/System/Audio/Events/EventGroup.h"
#include "game/System/Audio/Files/AsyncHandle.h"
#include "game/System/Audio/Files/SoundProject.h"
#include "game/System/Audio/Files/StreamFile.h"
#include "game/System/Core/Debug.h"
#include "platform/console/os.h"
#include "platform/rw/core/RwStream.h"

namespace Audio {

// The type is a set of flags; blocks marked persistent also get the hint for a global lifetime.
static unsigned GetMemoryHint(unsigned type) {
    constexpr unsigned kAnyThread = 0x4000000;
    return type & FMOD_MEMORY_PERSISTENT ? kAnyThread | rwMEMHINTDUR_GLOBAL : kAnyThread;
}

void* AMalloc(unsigned size, unsigned type) {
    void* block = MemRedirect_Alloc(size, GetMemoryHint(type));
    RWS_ASSERT(block, "Memory allocation failure");
    return block;
}

void* ARealloc(void* block, unsigned size, unsigned type) {
    return MemRedirect_Realloc(block, size, GetMemoryHint(type));
}

void AFree(void* block, unsigned) { MemRedirect_Free(block); }

const void* GetCurrentThread() { return OSGetCurrentThread(); }

int InitSystem() {
    constexpr int kChannels = 40;
    const MemoryParams memory = {nullptr, 0, AMalloc, ARealloc, AFree};
    // The memory functions are passed to Init itself, so they are in place before any other call
    // to the system.
    System& system = *System::Init(kChannels, 0, &memory);
    system.SetFileSystemCallbacks(AFileOpen, AFileClose, AFileRead, AFileSeek, -1);
    system.SetSynchronousDiskCallbacks({AFileOpen, AFileClose, AFileRead, AFileSeek, AFileGetPos});
    system.SetAsynchronousDiskCallbacks(
        {AsyncFileOpen, AsyncFileClose, AsyncFileRead, AsyncFileSeek, AsyncFileGetPos, AsyncPoll, AsyncCancel});
    return Ok;
}

int FreeSystem() {
    System::Free();
    return Ok;
}

EventGroup* LoadSoundProject(RwChunkHeaderInfo*, RwStream* stream, unsigned size) {
    constexpr unsigned kChunkHeader = 12;
    // The caller has already read the chunk's 12-byte header, so that much less is skipped, while
    // size still counts it. A chunk too short for the project's header is refused, which also
    // keeps the subtraction below from wrapping round.
    if (size < SPHeader::kEnd || !RwStreamSkip(stream, SPHeader::kStart - kChunkHeader)) return nullptr;
    const unsigned length = size - SPHeader::kStart;
    char* image = new (2, rwMEMHINTDUR_GLOBAL) char[length];
    RWS_ASSERT(image, "Unable to allocate audio buffer");
    if (!image) return nullptr;
    // Passes the number of bytes really read, which may be less than length, and gives the image
    // away.
    return LoadEventGroupFromMemory(image, static_cast<int>(RwStreamRead(stream, image, length)));
}

// Takes over the image, which must come from new[], as it is deleted here when no project can be
// made of it.
EventGroup* LoadEventGroupFromMemory(char* image, int length) {
    System& system = *System::GetInstance();
    RWS::SendMsg("PreSoundBankLoad");
    SoundProject* project = system.LoadSoundProject(image, length);
    if (!project) {
        delete[] image;
        return nullptr;
    }
    EventGroup* group = system.LoadEventGroup(project);
    RWS::SendMsg("PostSoundBankLoad");
    // Fetching an event reads its waves, and they stay: after this nobody needs the image.
    if (group) group->CacheAllEventSources(nullptr);
    system.FreeSoundProject(project, true);
    return group;
}

// Freeing a null group counts as success and doesn't need the system.
bool FreeSoundProject(EventGroup* group) { return !group || System::GetInstance()->FreeEventGroup(group, true); }

}  // namespace Audio
