/*
 * Gives the decoder its memory from the RenderWare heap and turns its messages into lines of the
 * FMV debug channel.
 */
#include "game/UI/MoviePlayer/MobiClipHelper.h"

#include <algorithm>
#include <string>

#include "game/System/Core/DebugChannels.h"
#include "platform/console/os.h"
#include "platform/rw/core/RwEngine.h"

namespace MobiClipHelper {

void* MemRedirect_Alloc(size_t bytes) {
    constexpr RwUInt32 kMovieMemoryHint = 0x4000000;
    return RwMalloc(bytes, kMovieMemoryHint);
}

void MemRedirect_Free(void* block) { RwFree(block); }

const MO_ALLOCATOR* GetHeapAllocator() {
    // Static, as the caller gets a pointer that must outlive this call; the same goes for the
    // table of debug functions.
    static constexpr MO_ALLOCATOR kAllocator{MemRedirect_Alloc, MemRedirect_Free};
    return &kAllocator;
}

static void WriteDecoderLine(const char* kind, MOInstance instance, std::string text) {
    // Line breaks become spaces, so that each message stays on one line of the log.
    std::ranges::replace_if(
        text, [](char letter) { return letter == '\r' || letter == '\n'; }, ' ');
    const auto number = static_cast<unsigned>(reinterpret_cast<uintptr_t>(instance));
    DBG_SECTION(DCS_FMV, "%s: Instance %08x : %s", kind, number, text.c_str());
}

static void MoDebug(MOInstance instance, const char* text) { WriteDecoderLine("MobiDebug", instance, text); }

static void MoError(MOInstance instance, const char* text) {
    // Written first, because OSPanic doesn't come back.
    WriteDecoderLine("MobiError", instance, text);
    OSPanic(__FILE__, __LINE__, text);
}

const MO_DEBUG_FUNCS* GetDebugFuncs() {
    static constexpr MO_DEBUG_FUNCS kFunctions{MoDebug, MoError};
    return &kFunctions;
}

}  // namespace MobiClipHelper
