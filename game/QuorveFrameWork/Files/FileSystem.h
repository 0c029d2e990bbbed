// Files of the disc: loose ones, and the entries of the archives that are mounted.
//
// Names ignore letter case, "\" is "/", a leading "/" is dropped; what is not on the disc doesn't exist, so no name
// leads out of it. Loose files are found before archive entries. Mounting ends before the first thread asks; then
// Async::Seek and synchronous Reads work on any thread, all else belongs to the main thread.
#pragma once

#include <cstdint>

struct RwStream;

namespace RWS {

namespace AssetTracker {
class CAssetList;
}

namespace FileSystem {

// False, with a report, when the archive is missing or damaged. The one mounted first wins.
bool AddArchive(const char* name);
void Close();  // unmounts all

// Who asks for the archives means the loose files too, as they take the place of entries.
bool Exists(const char* name, const char* directory = nullptr, bool loose = true, bool archives = true);
RwStream* Open(const char* name, uint32_t* size = nullptr, bool unused = false);  // null when missing
void Close(RwStream* stream);
// The unpacked file, followed by that many zero bytes; freed with delete[]. Null when missing.
char* LoadFile(const char* name, uint32_t* size = nullptr, uint32_t extra = 0);

// Reads a stream of entities and resources into a new asset list of its name: the localised file, then the plain one,
// or the given stream. With justCache nothing is built. Null when there is nothing to read.
AssetTracker::CAssetList* StreamFile(const char* name, RwStream* stream = nullptr, bool justCache = false);
const char* GetCurrentFilename();  // that is being streamed, or null
const char* GetDir(int index);

// Gives the ending of localised streams ("_English").
void SetLanguageHook(const char* (*hook)());

namespace Async {

enum eStatus {
    eStatus_None,
    eStatus_Ready,
    eStatus_Busy,
    eStatus_NotFound,
    eStatus_Complete,
    eStatus_Error,
    eStatus_Cancelled,
};

inline constexpr uint32_t FileAlignment = 2048;  // of read lengths, where the caller can
inline constexpr uint32_t DataAlignment = 32;    // of buffers

struct sAsyncFileHandle;
using Callback = void (*)(eStatus status, sAsyncFileHandle* file, void* buffer, uint32_t size, void* user);

// Delivers bytes as they are stored: packed entries stay packed. unpackedSize is 0 for what is not packed.
sAsyncFileHandle* Open(const char* name, uint32_t* storedSize = nullptr, uint32_t* unpackedSize = nullptr);
// The callback comes on the main thread, at most one for each pass of the main loop; of a synchronous read before this
// returns. What lies behind the file's end, or of a failed read all, is zero.
void Read(sAsyncFileHandle* file, void* buffer, uint32_t size, Callback callback, void* user, bool synchronous);
void Seek(sAsyncFileHandle* file, uint32_t position, int unused = 0);
void Cancel(sAsyncFileHandle* file);  // its callback comes with eStatus_Cancelled before this returns
void Close(sAsyncFileHandle* file);   // silences a read in flight; legal inside the callback

}  // namespace Async
}  // namespace FileSystem
}  // namespace RWS
