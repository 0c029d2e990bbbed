// Reads the framework's chunks of a stream: what to create, update and delete, load, embed and unload.
#pragma once

#include <cstdint>
#include <span>

#include "game/QuorveFrameWork/RWSGUID.h"

struct RwStream;

namespace RWS {

class CChunkReader;
namespace AssetTracker {
class CAssetList;
}

enum StreamChunk : uint32_t {
    kChunkVersion = 0x5301,
    kChunkCreateEntity = 0x5302,
    kChunkUpdateEntity = 0x5303,
    kChunkDeleteEntity = 0x5304,
    kChunkLoadAsset = 0x5305,
    kChunkEmbedAsset = 0x5306,
    kChunkUnloadAsset = 0x5307,
    kChunkStart = 0x5308,
    kChunkStop = 0x5309,
    kChunkReset = 0x530A,
};

inline constexpr uint32_t kStreamVersion = 1;

// What a kChunkEmbedAsset holds; it lies in the chunk. Ask the reader whether all of it was there.
struct EmbeddedAsset {
    explicit EmbeddedAsset(CChunkReader& chunk);

    RWSGUID id;
    const char *name, *type;
    std::span<const uint8_t> data;
};

class CStreamHandler {
public:
    // Reads all chunks into the list; its entities are not made yet. A damaged chunk ends the load with a report; what
    // came before it stays. Unknown chunks are skipped. False when nothing was read at all.
    static bool Read(RwStream* stream, AssetTracker::CAssetList& list);

    // Called between chunks, on the main thread; it may render a whole frame. Null removes it.
    static void SetLoadingScreenCallback(int (*callback)(void*), void* data);
    // What the start, stop and reset chunks do.
    static void SetSystemHook(void (*hook)(StreamChunk chunk));
};

}  // namespace RWS
