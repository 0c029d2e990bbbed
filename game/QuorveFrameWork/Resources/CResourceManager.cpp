/*
 * Turns the bytes of a stream into resources and keeps them while they are in use. Load first
 * looks for the GUID; only a new one goes through LoadUnmanaged, which cuts out the bytes, and
 * Read, which picks the loader by type. The registry holds a kept resource twice, in a list in
 * loading order and in a map by GUID, and both must change together. Losing the last reference
 * destroys nothing by itself: that takes DestroyDead, reached through DumpResource with purge or
 * through Purge.
 */
#include "game/QuorveFrameWork/Resources/CResourceManager.h"

#include <algorithm>
#include <unordered_map>
#include <vector>

#include "game/QuorveFrameWork/Files/CStreamPart.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/System/Core/Debug.h"
#include "game/misc/StringHash.h"

namespace RWS {

namespace {

struct Loader {
    std::string type;
    ResourceLoader load;
    bool raw;
};

struct HashGUID {
    size_t operator()(const RWSGUID& id) const { return id.GetHash(); }
};

struct Registry {
    std::vector<Loader> loaders;
    std::vector<CResource*> resources;  // in the order of loading
    std::unordered_map<RWSGUID, CResource*, HashGUID> byId;
    void (*loadedHook)(CResource* resource) = nullptr;
};

Registry& GetRegistry() {
    // Allocated and never deleted, so that it is still there for the destructors of other statics
    // at the program's end.
    static auto& registry = *new Registry;
    return registry;
}

// What nobody knows how to read, with a zero behind it for those who take it as text.
class CRawResource : public CResource {
public:
    // The base starts with null because m_bytes isn't built yet, and the pointer is taken after
    // push_back, which may move the bytes. The added zero isn't counted: 5 bytes are stored as 6
    // and reported as 5.
    explicit CRawResource(std::span<const uint8_t> bytes)
        : CResource(nullptr, static_cast<uint32_t>(bytes.size())), m_bytes(bytes.begin(), bytes.end()) {
        m_bytes.push_back(0);
        m_data = m_bytes.data();
    }

private:
    std::vector<uint8_t> m_bytes;
};

// The result points into the vector, so it holds only until the next RegisterLoader.
const Loader* FindLoader(const char* type) {
    const auto& loaders = GetRegistry().loaders;
    const auto loader = std::ranges::find_if(
        loaders, [&](const Loader& loader) { return UTILS::StringsEqualCI(loader.type.c_str(), type); });
    return loader != loaders.end() ? &*loader : nullptr;
}

CResource* Read(std::span<const uint8_t> bytes, const char* name, const char* type, const RWSGUID& id) {
    const Loader* loader = FindLoader(type);
    if (!loader) return new CRawResource(bytes);
    const StreamPtr stream = OpenBytes(bytes);
    RwChunkHeaderInfo header;
    // The chunk must fill the resource exactly: of 112 bytes the header takes 12, so its length
    // has to say 100. Raw types have no header to test.
    if (!loader->raw && (!RwStreamReadChunkHeaderInfo(stream.get(), &header) ||
                         header.length != bytes.size() - RwStreamGetPosition(stream.get()))) {
        return nullptr;
    }
    return loader->load({stream.get(), static_cast<uint32_t>(bytes.size()), header.type, id, name});
}

bool IsTexDictionary(const CResource* resource) {
    return UTILS::StringsEqualCI(resource->GetType(), "rwID_TEXDICTIONARY");
}

// Destroys the given unreferenced resources; asset lists may still name them.
template <class Condition>
bool DestroyDead(Condition condition) {
    auto& [loaders, resources, byId, hook] = GetRegistry();
    // Stable, so that the survivors stay in loading order, on which FindByName relies.
    const auto firstDead = std::stable_partition(resources.begin(), resources.end(), [&](const CResource* resource) {
        return resource->GetRefCount() > 0 || !condition(resource);
    });
    const std::vector<CResource*> dead(firstDead, resources.end());
    resources.erase(firstDead, resources.end());
    if (dead.empty()) return false;
    // The lists must let go while the resources still exist, and the ids are read from them before
    // the delete too.
    for (AssetTracker::CAssetList* list : AssetTracker::CAssetList::GetAll()) list->ForgetDeadResources();
    for (const CResource* resource : dead) byId.erase(resource->GetId());
    // Comes last, so that a destructor that drops other resources finds a registry without the
    // dead ones.
    for (const CResource* resource : dead) delete resource;
    return true;
}

}  // namespace

void CResourceManager::RegisterLoader(const char* type, ResourceLoader loader, bool raw) {
    // A later loader replaces the earlier one of the same type; otherwise FindLoader would go on
    // finding the first.
    std::erase_if(GetRegistry().loaders,
                  [&](const Loader& old) { return UTILS::StringsEqualCI(old.type.c_str(), type); });
    GetRegistry().loaders.push_back({type, loader, raw});
}

CResource* CResourceManager::Load(const char* name, const char* type, RwStream* stream, uint32_t size,
                                  const RWSGUID& id) {
    if (CResource* known = FindById(id)) {
        // The stream must get past the resource all the same; with 500 bytes announced and 200
        // left it moves by 200. The second copy's name, type and bytes are ignored, and the hook
        // isn't called again.
        RwStreamSkip(stream, std::min(size, RwStreamGetLength(stream) - RwStreamGetPosition(stream)));
        known->IncRefCount();
        return known;
    }
    CResource* resource = LoadUnmanaged(name, type, stream, size, id);
    if (!resource) return nullptr;
    resource->IncRefCount();
    GetRegistry().resources.push_back(resource);
    GetRegistry().byId[id] = resource;
    // Called after the registration, so the hook can already find the resource by id.
    if (GetRegistry().loadedHook) GetRegistry().loadedHook(resource);
    return resource;
}

CResource* CResourceManager::LoadUnmanaged(const char* name, const char* type, RwStream* stream, uint32_t size,
                                           const RWSGUID& id) {
    if (!name) name = "";
    const CStreamPart part(stream, size);
    // A stream that ends early yields fewer bytes than asked for, and then no loader is called.
    CResource* resource = part.GetBytes().size() == size ? Read(part.GetBytes(), name, type, id) : nullptr;
    if (!resource) {
        RWS_WARNING("The " << type << " \"" << name << "\" (" << id << ") is damaged");
        return nullptr;
    }
    // A name that the loader set itself wins over the stream's.
    if (!resource->GetName()) resource->m_name = name;
    resource->m_type = type;
    resource->m_id = id;
    return resource;
}

// The outputs are written only when the id is found, and no reference is added. Type and name
// point into the resource and go with it.
CResource* CResourceManager::FindById(const RWSGUID& id, const char** type, uint32_t* size, const char** name) {
    const auto found = GetRegistry().byId.find(id);
    if (found == GetRegistry().byId.end()) return nullptr;
    CResource* resource = found->second;
    if (type) *type = resource->GetType();
    if (size) *size = resource->GetSize();
    if (name) *name = resource->GetName();
    return resource;
}

CResource* CResourceManager::FindByName(const char* name) {
    const auto& resources = GetRegistry().resources;
    const auto found = std::ranges::find_if(
        resources, [&](const CResource* resource) { return name && UTILS::StringsEqualCI(resource->GetName(), name); });
    return found != resources.end() ? *found : nullptr;
}

void CResourceManager::DumpResource(CResource* resource, bool purge) {
    if (!resource) return;
    // One dump too many only warns, so the count can't fall below zero here.
    if (resource->GetRefCount() > 0) {
        resource->DecRefCount();
    } else {
        RWS_WARNING("\"" << resource->m_name << "\" is dumped though nobody holds it");
    }
    // While others still hold a reference this does nothing, as DestroyDead passes such resources
    // over.
    if (purge) DestroyDead([&](const CResource* dead) { return dead == resource; });
}

void CResourceManager::Purge(bool) {
    // A destroyed resource may release others, so this repeats until a round finds nothing. If A
    // holds the last reference to B, the first round takes A, the second B, and the third ends the
    // loop.
    while (DestroyDead([](const CResource* resource) { return !IsTexDictionary(resource); })) {
    }
    DestroyDead(IsTexDictionary);
}

void CResourceManager::SetLoadedHook(void (*hook)(CResource* resource)) { GetRegistry().loadedHook = hook; }
uint32_t CResourceManager::GetCount() { return static_cast<uint32_t>(GetRegistry().resources.size()); }

}  // namespace RWS
