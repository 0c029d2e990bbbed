// All loaded resources, and the loaders that make them by type name.
//
// A GUID that is loaded again (two streams share it) gives the one that is there one more reference.
#pragma once

#include "game/QuorveFrameWork/Resources/CResource.h"

namespace RWS {

class CResourceManager {
public:
    // A raw loader gets the resource from its very first byte. Types are compared ignoring case; a type without a
    // loader gives its raw bytes.
    static void RegisterLoader(const char* type, ResourceLoader loader, bool raw = false);

    // Reads `size` bytes at the stream's position and leaves the stream behind them whatever happens. One reference is
    // the caller's.
    // Null when the resource is damaged.
    static CResource* Load(const char* name, const char* type, RwStream* stream, uint32_t size, const RWSGUID& id);
    // The same for a resource that the manager doesn't keep (in bundles); the caller deletes it.
    static CResource* LoadUnmanaged(const char* name, const char* type, RwStream* stream, uint32_t size,
                                    const RWSGUID& id);

    static CResource* FindById(const RWSGUID& id, const char** type = nullptr, uint32_t* size = nullptr,
                               const char** name = nullptr);
    static CResource* FindByName(const char* name);  // ignoring case, the first loaded

    // Drops one reference; with purge the resource goes when none remains.
    static void DumpResource(CResource* resource, bool purge);
    // Destroys what nothing references, the texture dictionaries last.
    static void Purge(bool force = false);

    // Called with each resource after it was loaded; null removes it.
    static void SetLoadedHook(void (*hook)(CResource* resource));
    static uint32_t GetCount();
};

}  // namespace RWS
