/*
 * Turns a named file, or a stream that the caller already has, into an asset list. Without a
 * stream, StreamFile opens the localised or plain file and closes it afterwards; a given stream
 * goes through LoadAhead, which inflates its bytes if need be, and is left open. Both ways meet in
 * Load, which keeps the current file name and measures the time.
 */
#include <algorithm>
#include <memory>
#include <string>
#include <utility>

#include "game/QuorveFrameWork/Files/FileLocation.h"
#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugChannels.h"
#include "platform/host/host.h"
#include "platform/rw/core/RwStream.h"

namespace RWS::FileSystem {

namespace {

const char* (*languageHook)() = nullptr;
const char* currentFilename = nullptr;

RwStream* OpenLocalised(const char* name) {
    const char* ending = languageHook ? languageHook() : nullptr;
    // With the ending "_English", "Menu" is tried as "Menu_English" first and then as "Menu".
    RwStream* localised = ending ? Open((std::string(name) + ending).c_str()) : nullptr;
    return localised ? localised : Open(name);
}

AssetTracker::CAssetList* Load(const char* name, RwStream* stream, bool justCache) {
    // The former name is kept and put back below, so a file streamed in the middle of another one
    // doesn't leave the outer one without its name.
    const char* outer = std::exchange(currentFilename, name);
    const int64_t start = host::now();
    AssetTracker::CAssetList* list = AssetTracker::LoadStream(name, stream, justCache);
    DBG_SECTION(DCS_IO, "%s took %d microseconds", name, static_cast<int>((host::now() - start) / 1000));
    currentFilename = outer;
    return list;
}

// Who has read the file ahead has its bytes as they are stored; who has opened it has them unpacked.
AssetTracker::CAssetList* LoadAhead(const char* name, RwStream* stream, bool justCache) {
    FileLocation location;
    // The file's entry only tells whether the bytes may be packed and how large they get; the
    // bytes themselves come from the stream.
    if (!Locate(name, true, true, location) || !location.unpackedSize) return Load(name, stream, justCache);

    const RwMemory stored = RwStreamGetMemory(stream);
    const auto bytes = std::make_unique_for_overwrite<RwUInt8[]>(location.unpackedSize);
    const RwMemory unpacked{bytes.get(), location.unpackedSize};
    // The caller may have read more than the entry holds: of 4096 bytes read for a stored size of
    // 3000, only the first 3000 are inflated.
    if (!Unpack(stored.start, std::min(stored.length, location.storedSize), unpacked.start, unpacked.length)) {
        // Bytes that don't inflate but have exactly the unpacked size are taken as unpacked
        // already. The given stream hasn't been moved by the attempt.
        if (stored.length == location.unpackedSize) return Load(name, stream, justCache);
        RWS_WARNING("File " << name << " is damaged: it can't be read or unpacked to its size");
        return nullptr;
    }
    RwStream* inner = RwStreamOpen(rwSTREAMMEMORY, rwSTREAMREAD, &unpacked);
    AssetTracker::CAssetList* list = Load(name, inner, justCache);
    // Not this namespace's Close, which would also delete the bytes that the unique_ptr owns. They
    // must last until the stream is closed.
    RwStreamClose(inner);
    return list;
}

}  // namespace

void SetLanguageHook(const char* (*hook)()) { languageHook = hook; }

const char* GetCurrentFilename() { return currentFilename; }

AssetTracker::CAssetList* StreamFile(const char* name, RwStream* stream, bool justCache) {
    if (!name || !*name) return nullptr;
    if (stream) return LoadAhead(name, stream, justCache);
    stream = OpenLocalised(name);
    if (!stream) return nullptr;
    AssetTracker::CAssetList* list = Load(name, stream, justCache);
    Close(stream);
    return list;
}

}  // namespace RWS::FileSystem
