// One file inside a ".snd" file on the disc, and the functions by which the sound library reads it.
//
// A project describes its two files with such streams; the library gets copies, each of which holds the project. The
// first copy reads through the project's own handle, asynchronous ones that are open beside it through their own.
#pragma once

#include <string>

#include "game/System/Audio/Files/FileHandle.h"

namespace Audio {

class SProject;

struct DiskStream {
    std::string m_name;
    unsigned m_length = 0, m_startFP = 0;
    unsigned m_fp = 0;  // from m_startFP; of an asynchronous stream from the start of the ".snd" file
    bool m_isAsync = false;
    bool m_locked = false;        // of a description: a copy uses the project's handle
    bool m_didDuplicate = false;  // of a copy: the handle is its own
    DiskStream* orgStream = nullptr;
    void* m_fsHandle = nullptr;
    SProject* m_parentProject = nullptr;
};

int DiskFileOpen(const char* name, unsigned* size, FileHandle* out);

int DiskFileRead(void* stream, void* buffer, unsigned size, unsigned* bytesRead);
int DiskFileSeek(void* stream, unsigned position);
int DiskFileGetPos(void* stream, unsigned& position);  // of both kinds
int DiskFileClose(void* stream);

int AsyncDiskFileRead(void* stream, void* buffer, unsigned size, unsigned* bytesRead);
int AsyncDiskFileSeek(void* stream, unsigned position);
int AsyncDiskFileClose(void* stream);  // from another thread, the next update does it

}  // namespace Audio
