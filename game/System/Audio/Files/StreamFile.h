// The engine's streams as files of the sound library.
#pragma once

#include "game/System/Audio/Files/FileHandle.h"

struct RwStream;

namespace Audio {

int AFileOpen(const char* name, unsigned*, FileHandle*);  // finds nothing: all that has a name lies in projects
int AFileOpen(RwStream* stream, unsigned*, FileHandle* out);
int A_FileCache_FileOpen(RwStream* stream, unsigned*, FileHandle* out);  // closing leaves the stream open

int AFileClose(void* stream);
inline int A_FileCache_FileClose(void*) { return 0; }
int AFileRead(void* stream, void* buffer, unsigned size, unsigned* bytesRead);
int AFileSeek(void* stream, unsigned position);
int AFileGetPos(void* stream, unsigned& position);

}  // namespace Audio
