/*
 * Loads a stream into an asset list, either from the caller's open stream or from a file opened by
 * name.
 */
#include "game/QuorveFrameWork/AssetTracker.h"
#include "game/QuorveFrameWork/FileSystem.h"

namespace RWS {

// The file system's own definition takes its place.
__attribute__((weak)) AssetTracker::CAssetList* FileSystem::StreamFile(const char* name, RwStream* stream,
                                                                       bool justCache) {
    RwStream* file = stream ? nullptr : Open(name);
    if (!stream && !file) return nullptr;
    AssetTracker::CAssetList* list = AssetTracker::LoadStream(name, stream ? stream : file, justCache);
    // Only the file opened here is closed; the caller's stream stays open.
    Close(file);
    return list;
}

}  // namespace RWS
