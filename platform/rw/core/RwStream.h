// Reading and writing of files and memory, and of the chunks in them.
//
// A chunk is a 12-byte header {type, length of what follows, stamp of library version and build} and its content; all
// numbers are little-endian. Reading never goes past the end: it returns how many bytes there were.
#pragma once

#include "platform/rw/math/RwTypes.h"

enum RwStreamType { rwSTREAMFILE, rwSTREAMFILENAME, rwSTREAMMEMORY };
enum RwStreamAccessType { rwSTREAMREAD, rwSTREAMWRITE, rwSTREAMAPPEND };

// What a stream in memory is opened with. Reading: the bytes, which must outlive the stream. Writing: null and 0; the
// stream owns the growing bytes, RwStreamGetMemory gives them.
struct RwMemory {
    RwUInt8* start = nullptr;
    RwUInt32 length = 0;
};

struct RwStream;

// `data` is an RwMemory* or a file name. Null when the file can't be opened.
RwStream* RwStreamOpen(RwStreamType type, RwStreamAccessType access, const void* data);
void RwStreamClose(RwStream* stream);

RwUInt32 RwStreamRead(RwStream* stream, void* buffer, RwUInt32 length);
bool RwStreamWrite(RwStream* stream, const void* buffer, RwUInt32 length);
bool RwStreamSkip(RwStream* stream, RwUInt32 length);
bool RwFseek(RwStream* stream, RwUInt32 position);
RwUInt32 RwStreamGetPosition(const RwStream* stream);
RwUInt32 RwStreamGetLength(const RwStream* stream);
RwMemory RwStreamGetMemory(const RwStream* stream);  // of a stream in memory: all its bytes

struct RwChunkHeaderInfo {
    RwUInt32 type = 0, length = 0, version = 0, build = 0;
    bool complex = false;
};

inline constexpr RwUInt32 kRwVersion = 0x37002;  // bits 0 to 19 of the stamp, the build above them

bool RwStreamReadChunkHeaderInfo(RwStream* stream, RwChunkHeaderInfo* info);
bool RwStreamWriteChunkHeader(RwStream* stream, RwUInt32 type, RwUInt32 length, RwUInt32 version = kRwVersion,
                              RwUInt32 build = 0);
// Skips other chunks until one of this type has begun; false at the end.
bool RwStreamFindChunk(RwStream* stream, RwUInt32 type, RwUInt32* length, RwUInt32* version);

// Little-endian numbers; length counts bytes. False when the stream ended before them.
bool RwStreamReadInt32(RwStream* stream, RwInt32* values, RwUInt32 length);
bool RwStreamReadReal(RwStream* stream, RwReal* values, RwUInt32 length);
bool RwStreamWriteInt32(RwStream* stream, const RwInt32* values, RwUInt32 length);
bool RwStreamWriteReal(RwStream* stream, const RwReal* values, RwUInt32 length);

// How files are opened. The game installs functions that read from its disc; without them these are plain files.
struct RwFileFunctions {
    void* (*open)(const char* name, const char* mode);
    void (*close)(void* file);
    RwUInt32 (*read)(void* file, void* buffer, RwUInt32 length);
    bool (*seek)(void* file, RwUInt32 position);
    RwUInt32 (*length)(void* file);
};
void RwSetFileFunctions(const RwFileFunctions* functions);
