// The disc layer: reads of open disc files whose callbacks come one at a time, when the main loop asks for them.
//
// Sizes are trimmed to what lies behind the offset, raised to a multiple of 32: behind the file's end come zeros.
// A refused read leaves a zeroed buffer and is answered once, with a negative result.
// GCNDVDFileRead works on any thread, the rest on the main thread.
#pragma once

#include <cstdint>

struct DVDFileInfo;
using GCNDVDCallback = void (*)(int result, DVDFileInfo* file, void* user);

// Start a read. 0: nothing lies behind the offset, and no callback will come. The callback may close the file, free the
// buffer or read on. DVDClose cancels the file's reads without a callback.
int GCNDVDFileReadAsyncPrio(DVDFileInfo* file, void* buffer, int size, int offset, GCNDVDCallback callback,
                            int priority, void* user = nullptr);
int GCNDVDFileReadAsync(DVDFileInfo* file, void* buffer, int size, int offset, GCNDVDCallback callback, void* user);

// Reads before it returns: the trimmed size, 0 when nothing lies behind the offset, or a negative error.
int GCNDVDFileRead(const DVDFileInfo* file, void* buffer, int size, int offset);

// Delivers what the machine has to report and the callback of at most one finished read. Loops that wait for the disc
// call it between their sleeps.
void GCNDVDUpdate();

// For the end of a drawn frame. A folder has no drive that could ask for its disc.
inline void GCNDVDCheckDriveErrors() {}

// Called at each read that the main thread asks for: a long load is not a main loop that hangs.
void GCNDVDOnRead(void (*read)());
