// The memory handler: every block of the program, the engine and the libraries comes from one pair of functions.
//
// The flagged forms return null when there is no room, also from `new (2, flags) T`; the plain forms throw as usual. A
// block from any form is freed by a plain delete. Any thread may allocate.
#pragma once

#include <cstddef>

#include "platform/rw/core/RwEngine.h"

// To be called first. What is freed then stays with the program: files as they load and the software graphics driver
// take and leave large blocks all the time, and each page that comes back from the system costs more than its use.
// For developers it is filled with the byte 0xDD, so that whoever still uses it is found out.
void MemHandlerOpen();

void* operator new(std::size_t size, unsigned memoryClass, unsigned flags) noexcept;
void* operator new[](std::size_t size, unsigned memoryClass, unsigned flags) noexcept;
void operator delete(void* block, unsigned memoryClass, unsigned flags) noexcept;
void operator delete[](void* block, unsigned memoryClass, unsigned flags) noexcept;

void* MemRedirect_Alloc(std::size_t size, unsigned hint);
void* MemRedirect_Realloc(void* block, std::size_t size, unsigned hint);
void MemRedirect_Free(void* block);
void MemHandlerCleanUp(unsigned size);
// How much may be read ahead into one of the console's two arenas, 0 and 1. The machine here has room enough.
unsigned RwsRvlGetFreeSpace(unsigned pool);

// For tests and benchmarks: allocations of the whole program since its start.
unsigned long long MemAllocationCount();
