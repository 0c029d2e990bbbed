/*
 * Holds the one engine object, created and destroyed through the plug-in registry, beside
 * replaceable functions for memory and messages. Those work whether or not the engine is started.
 */
#include "platform/rw/core/RwEngine.h"

#include <cstdio>
#include <cstdlib>

#include "platform/rw/core/PluginRegistry.h"

// Nothing but its plug-ins' records.
struct RwEngine {};
RW_DEFINE_PLUGIN_FUNCTIONS(RwEngine)

namespace {

RwEngine* s_engine = nullptr;

constexpr RwMemoryFunctions kPlainMemory{
    [](size_t size, RwUInt32) { return std::malloc(size); },
    [](void* block, size_t size, RwUInt32) { return std::realloc(block, size); },
    [](void* block) { std::free(block); },
};
RwMemoryFunctions s_memory = kPlainMemory;

void (*s_show)(const char* text) = nullptr;

}  // namespace

bool RwEngineStart() {
    // A second start keeps the running engine and reports success; after a failed one the pointer
    // is still null, so it can be tried again.
    if (!s_engine) {
        s_engine = PluginRegistry<RwEngine>::Instance().Create();
    }
    return s_engine != nullptr;
}

void RwEngineStop() {
    if (s_engine) {
        PluginRegistry<RwEngine>::Instance().Destroy(s_engine);
        s_engine = nullptr;
    }
}

// The table is copied. A block must be freed by the table that allocated it, so change tables only
// while no blocks are out.
void RwSetMemoryFunctions(const RwMemoryFunctions* functions) { s_memory = functions ? *functions : kPlainMemory; }
void* RwMalloc(size_t size, RwUInt32 hint) { return s_memory.allocate(size, hint); }
void* RwRealloc(void* block, size_t size, RwUInt32 hint) { return s_memory.reallocate(block, size, hint); }
void RwFree(void* block) { s_memory.free(block); }
void RwFreeListPurgeAllFreeLists() {}

void RwSetMessageFunction(void (*show)(const char* text)) { s_show = show; }

void RwMessage(const char* text) {
    if (s_show) {
        s_show(text);
    } else {
        std::fprintf(stderr, "%s\n", text);
    }
}
