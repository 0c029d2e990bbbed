/*
 * Wraps an engine stream in the library's function table. The stream itself is the handle and
 * keeps the position, so two files opened on one stream would move each other.
 */
#include "game/System/Audio/Files/StreamFile.h"

#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/System/Audio/Types.h"
#include "platform/rw/core/RwStream.h"

namespace Audio {

int AFileOpen(const char*, unsigned*, FileHandle*) { return FOpen; }

// The size isn't written, so the caller learns no length from this.
int AFileOpen(RwStream* stream, unsigned*, FileHandle* out) {
    *out = {stream, AFileRead, AFileClose, AFileSeek, AFileGetPos};
    return Ok;
}

int A_FileCache_FileOpen(RwStream* stream, unsigned*, FileHandle* out) {
    *out = {stream, AFileRead, A_FileCache_FileClose, AFileSeek, AFileGetPos};
    return Ok;
}

int AFileClose(void* stream) {
    RWS::FileSystem::Close(static_cast<RwStream*>(stream));
    return Ok;
}

// A short read still answers Ok; bytesRead tells how much came.
int AFileRead(void* stream, void* buffer, unsigned size, unsigned* bytesRead) {
    *bytesRead = RwStreamRead(static_cast<RwStream*>(stream), buffer, size);
    return Ok;
}

int AFileSeek(void* stream, unsigned position) { return RwFseek(static_cast<RwStream*>(stream), position) ? Ok : Fail; }

int AFileGetPos(void* stream, unsigned& position) {
    position = RwStreamGetPosition(static_cast<RwStream*>(stream));
    return Ok;
}

}  // namespace Audio
