// A ".snd" file that is open on the disc. It is read in whole blocks from 4-byte boundaries into aligned memory; what a
// block holds beyond a request serves the next one. AsyncFileRead has called its completion when it returns.
#pragma once

#include <string>
#include <vector>

#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/System/Audio/Files/FileHandle.h"

namespace Audio {

struct AsyncHandle {
    ~AsyncHandle() { RWS::FileSystem::Async::Close(handle); }

    bool Open();
    void ReadBlocks(bool synchronous);  // readSize bytes and the rest of their last block
    void AsyncCallback(bool wasCancelled, bool fromResidual);

    std::string filename;
    RWS::FileSystem::Async::sAsyncFileHandle* handle = nullptr;
    unsigned fileLength = 0;
    bool cancelled = false, failed = false;

    // The request.
    ReadCompletion callback = nullptr;
    void* userData = nullptr;
    char* callerBuffer = nullptr;
    unsigned readSize = 0;         // what the disc must deliver, with seekAlignOffset
    unsigned seekAlignOffset = 0;  // bytes between the boundary that was sought and the position

    std::vector<char> orgBuffer;
    char* ourBuffer = nullptr;  // aligned within it
    unsigned actualReadSize = 0;
    std::vector<char> residualBuffer;  // the bytes behind the last that was delivered
};

int AsyncFileOpen(const char* name, unsigned* size, FileHandle* out, bool);
int AsyncFileClose(void* file);
int AsyncFileRead(void* file, void* buffer, unsigned size, unsigned* bytesRead, ReadCompletion completion, void* user,
                  bool blocking);
int AsyncFileSeek(void* file, unsigned position);
inline int AsyncFileGetPos(void*, unsigned&) { return 0; }  // streams keep their own
inline int AsyncPoll(void*) { return 0; }
int AsyncCancel(void* file);

}  // namespace Audio
