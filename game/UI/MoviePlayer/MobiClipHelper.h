// What the movie decoder is given: the disc, memory and a place to complain. And how its pictures are drawn.
#pragma once

#include <cstdint>
#include <memory>

#include "platform/movies/movies.h"

namespace MobiClipHelper {

// Loose files, read ahead by half a megabyte. Its calls wait for the disc: not from within a callback of the machine.
const MO_MEDIUM_CONTROL* GetMediumControl();
const MO_DEBUG_FUNCS* GetDebugFuncs();  // an error ends the program
const MO_ALLOCATOR* GetHeapAllocator();

void* MemRedirect_Alloc(size_t bytes);
void MemRedirect_Free(void* block);
struct FreeMemory {
    void operator()(uint8_t* block) const { MemRedirect_Free(block); }
};
using Memory = std::unique_ptr<uint8_t[], FreeMemory>;
inline Memory Allocate(size_t bytes) { return Memory(static_cast<uint8_t*>(MemRedirect_Alloc(bytes))); }

// Over the whole picture; on a narrow screen between black bars. U and V are half as large each way.
void YUVRender(int width, int height, const uint8_t* y, const uint8_t* u, const uint8_t* v, bool wideScreen);

}  // namespace MobiClipHelper
