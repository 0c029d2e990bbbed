// How the sound comes up, and how banks get into it from streams.
#pragma once

struct RwChunkHeaderInfo;
struct RwStream;

namespace Audio {

class EventGroup;

// Makes the System, with the game's memory and files. A machine without a sound card is no failure: always 0.
int InitSystem();
int FreeSystem();        // ends the device's thread; after the manager
inline void Update() {}  // the files need none of their own

// The stream stands behind the chunk's header, which `size` counts. The caller holds the group; null when damaged.
EventGroup* LoadSoundProject(RwChunkHeaderInfo* header, RwStream* stream, unsigned size);
// Takes the image, which comes from new[] and begins with an SPHeader.
EventGroup* LoadEventGroupFromMemory(char* image, int length);
bool FreeSoundProject(EventGroup* group);

void* AMalloc(unsigned size, unsigned type);
void* ARealloc(void* block, unsigned size, unsigned type);
void AFree(void* block, unsigned type);

inline const char* GetPlatformPostfix() { return ""; }  // of the names of groups
inline bool IsAsyncThreadActive() { return false; }     // all files are read on the main thread
const void* GetCurrentThread();

}  // namespace Audio
