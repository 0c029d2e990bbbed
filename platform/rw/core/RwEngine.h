// Start and end of the engine, its memory and its messages.
//
// Plug-ins of the engine itself live from RwEngineStart to RwEngineStop; all plug-ins register before the start.
// Objects of the scene need no started engine.
#pragma once

#include "platform/rw/core/RwPlugin.h"

struct RwEngine;
RW_PLUGIN_FUNCTIONS(RwEngine)

bool RwEngineStart();  // false: a plug-in failed, and nothing is started
void RwEngineStop();

// Where memory comes from that crosses between the engine and its users. Without a table: malloc and its kin.
struct RwMemoryFunctions {
    void* (*allocate)(size_t size, RwUInt32 hint);
    void* (*reallocate)(void* block, size_t size, RwUInt32 hint);
    void (*free)(void* block);
};
enum RwMemoryHint : RwUInt32 { rwMEMHINTDUR_EVENT = 0x10000, rwMEMHINTDUR_GLOBAL = 0x40000 };

void RwSetMemoryFunctions(const RwMemoryFunctions* functions);
void* RwMalloc(size_t size, RwUInt32 hint = rwMEMHINTDUR_EVENT);
void* RwRealloc(void* block, size_t size, RwUInt32 hint = rwMEMHINTDUR_EVENT);
void RwFree(void* block);
void RwFreeListPurgeAllFreeLists();  // nothing to do: the engine keeps no free lists

// Errors and broken assertions go to this function as text; without one to the standard error output. Work goes on.
void RwSetMessageFunction(void (*show)(const char* text));
void RwMessage(const char* text);
// False and a message when the condition doesn't hold.
inline bool RwAssert(bool condition, const char* text) {
    if (!condition) {
        RwMessage(text);
    }
    return condition;
}
