// A file that the sound library has open, whatever kind it is, and the functions by which files are reached.
// All of them answer with an Audio::Error; positions count from the file's start.
#pragma once

namespace Audio {

struct FileHandle;

using FileOpen = int (*)(const char* name, unsigned* size, FileHandle* out);
using FileClose = int (*)(void* file);
using FileRead = int (*)(void* file, void* buffer, unsigned size, unsigned* bytesRead);
using FileSeek = int (*)(void* file, unsigned position);
using FileGetPos = int (*)(void* file, unsigned& position);
using ReadCompletion = int (*)(void* user, char* buffer, int bytes, int status);

struct FileHandle {
    void* fsHandle = nullptr;
    FileRead fread = nullptr;
    FileClose fclose = nullptr;
    FileSeek fseek = nullptr;
    FileGetPos ftell = nullptr;
    bool isAsync = false;
};

struct DiskCallbacks {
    FileOpen open;
    FileClose close;
    FileRead read;
    FileSeek seek;
    FileGetPos getPos;
};

struct AsyncDiskCallbacks {
    int (*open)(const char* name, unsigned* size, FileHandle* out, bool);
    FileClose close;
    int (*read)(void* file, void* buffer, unsigned size, unsigned* bytesRead, ReadCompletion completion, void* user,
                bool blocking);
    FileSeek seek;
    FileGetPos getPos;
    int (*poll)(void* file);
    int (*cancel)(void* file);  // reads deliver nothing until the next seek
};

}  // namespace Audio
