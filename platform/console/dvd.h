// Files of the disc folder, read-only.
//
// A name is looked up in an index of the folder, without regard to letter case, with "\" for "/" and with or without a
// leading "/". What the index doesn't hold doesn't exist, so that no name leads out of the folder.
// A read may run past the file's end: the rest is filled with zeros and counted. A read that the machine refuses zeroes
// the buffer and is answered once, with -2. Main thread only, but for DVDRead.
#pragma once

#include <cstdint>

// An open file. It holds nothing of the machine's: a record may be copied, and forgotten without being closed.
struct DVDFileInfo {
    int32_t entry = -1;
    uint32_t length = 0;  // in bytes
};
using DVDCallback = void (*)(int32_t result, DVDFileInfo* file);

// Reads the index anew; nothing may be reading from the disc meanwhile. The first look-up in a folder does it by
// itself, so that only who changes the folder afterwards has to call this.
void DVDInit();

int32_t DVDConvertPathToEntrynum(const char* path);  // -1: no such file
bool DVDOpen(const char* path, DVDFileInfo* file);
bool DVDFastOpen(int32_t entry, DVDFileInfo* file);

// Cancels the record's reads: when it returns, none of them writes into its buffer or calls back any more.
bool DVDClose(DVDFileInfo* file);
// Tells the layer above of each closed record, so that it forgets reads that it has yet to report.
void DVDOnClose(void (*closed)(DVDFileInfo* file));

// Starts a read; the lower priority number goes first. The callback comes from host::RunCallbacks with the bytes read.
bool DVDReadAsyncPrio(DVDFileInfo* file, void* buffer, int32_t length, int32_t offset, DVDCallback callback,
                      int32_t priority);
// Reads on the calling thread, whichever it is. Returns the bytes read, or -2.
int32_t DVDRead(const DVDFileInfo* file, void* buffer, int32_t length, int32_t offset);
