/*
 * Turns names into entities, with two tables behind it: registered classes, filled before main,
 * and a cache of loaded streams. CreateInstance looks for a stream first, loading it on first use,
 * and instantiates its list; failing that, it builds a list with one entity of the registered
 * class. MakeNew and Destroy handle the single objects. PreCache and UnCache count the users of a
 * cached stream, and Purge frees the streams without any.
 */
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

#include <algorithm>
#include <string>
#include <unordered_map>

#include "game/QuorveFrameWork/Entities/CAttributeHandler.h"
#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugChannels.h"
#include "game/misc/TextUtils.h"

namespace RWS {

using AssetTracker::CAssetList;

namespace {

struct Class {
    CClassFactory::Creator creator;
    size_t objectSize;
    int registrations;
};

// A stream that is kept to be instantiated. It holds one reference on its list.
struct ClassData {
    std::string name;
    CAssetList* list;
    // Uses counted by PreCache and UnCache, separate from the references on the list. An entry
    // starts at 0 and stays cached at 0 until Purge runs.
    int refCount;
};

void (*destroyedHook)(const void* object, size_t size) = nullptr;

// Made on the first call, because registrars run before main in no fixed order across source
// files, and not destroyed, so it outlives other statics at exit. The key is compared as a
// pointer: a name must go through CacheString before it is looked up.
std::unordered_map<ClassId, Class>& Classes() {
    static auto& classes = *new std::unordered_map<ClassId, Class>;
    return classes;
}

std::vector<ClassData>& Cache() {
    static auto& cache = *new std::vector<ClassData>;
    return cache;
}

// The result points into the vector, so it holds only until an entry is added or erased.
ClassData* FindClassData(const char* name) {
    const auto data = std::ranges::find_if(
        Cache(), [&](const ClassData& data) { return UTILS::StringsEqualCI(data.name.c_str(), name); });
    return data != Cache().end() ? &*data : nullptr;
}

// Null when there is no such stream.
ClassData* GetClassData(const char* name) {
    if (ClassData* data = FindClassData(name)) return data;
    CAssetList* list = FileSystem::StreamFile(name, nullptr, true);
    // A failed load leaves no entry, so the next request for this name tries the file again.
    if (!list) return nullptr;
    list->IncRefCount();
    return &Cache().emplace_back(ClassData{name, list, 0});
}

void Free(const ClassData& data) {
    if (data.list->DecRefCount() <= 0) delete data.list;
}

// One entity, made from its class name alone.
CAssetList* CreateEntity(const char* className, const AssetTracker::CreationOptions& options) {
    auto* list = new CAssetList(className);
    list->IncRefCount();
    // Only the instance's id goes into the new packet; the instance itself reaches Build through
    // the options.
    list->AddPacket({className, options.instance ? options.instance->GetInstanceId() : RWSGUID()});
    list->SetRunTime();
    list->Build(options);
    return list;
}

}  // namespace

CClassFactory::CRegistrar::CRegistrar(const char* className, Creator creator, size_t objectSize)
    : m_classId(SHUtils::CacheString(className)) {
    // A new entry starts with 0 registrations and so gets 1. A second class of the same name
    // replaces the creator and raises the count to 2, which MakeNew then reports at each creation.
    Class& known = Classes()[m_classId];
    known = {creator, objectSize, known.registrations + 1};  // too early for a report: the program hasn't begun
}

bool CClassFactory::IsRegistered(const char* className) { return Classes().contains(SHUtils::CacheString(className)); }

CAttributeHandler* CClassFactory::MakeNew(const CAttributePacket& packet) {
    const auto found = Classes().find(packet.GetClassName());
    if (found == Classes().end()) {
        RWS_WARNING("No class \"" << packet.GetClassName() << "\" to create an entity of");
        return nullptr;
    }
    if (found->second.registrations > 1) {
        RWS_WARNING("Several classes are registered as \"" << packet.GetClassName() << "\"");
    }
    return found->second.creator(packet);
}

void CClassFactory::Destroy(CAttributeHandler* entity) {
    // Class id and address must be taken while the object still lives. The cast to void* gives the
    // start of the complete object, which can differ from the entity pointer when a class has
    // several bases.
    const auto found = Classes().find(entity->GetClassId());
    const void* object = dynamic_cast<void*>(entity);
    delete entity;
    // The memory is already freed here: the hook may use the pointer as an address but must not
    // read through it.
    if (destroyedHook && found != Classes().end()) destroyedHook(object, found->second.objectSize);
}

void CClassFactory::SetDestroyedHook(void (*hook)(const void* object, size_t size)) { destroyedHook = hook; }

CAssetList* CClassFactory::CreateInstance(const char* name, const CAttributePacket* instance, const char* filter,
                                          CZone* owner, Callback callback, void* data, Callback postCallback,
                                          void* postData) {
    if (!name || !*name) return nullptr;
    const AssetTracker::CreationOptions options{filter, instance, owner, callback, data, postCallback, postData};
    // A stream wins over a registered class of the same name.
    if (ClassData* stream = GetClassData(name)) {
        CAssetList* list = stream->list->CreateInstance(options);
        list->SetRunTime();
        return list;
    }
    return IsRegistered(name) ? CreateEntity(name, options) : nullptr;
}

void CClassFactory::PreCache(const char* name) {
    if (ClassData* data = name && *name ? GetClassData(name) : nullptr) ++data->refCount;
}

void CClassFactory::UnCache(const char* name) {
    // Only looks into the cache, so giving up a use never loads a stream; the count doesn't fall
    // below 0.
    ClassData* data = name ? FindClassData(name) : nullptr;
    if (data && data->refCount > 0) --data->refCount;
}

void CClassFactory::Purge(bool force) {
    DBG_SECTION(DCS_RESOURCE, "**** Class Purge Start ****");
    // Entries to keep move to the front in their old order. With counts 2, 0, 1 the first and
    // third stay and the second is freed; with force all go.
    const auto unused = std::stable_partition(Cache().begin(), Cache().end(),
                                              [&](const ClassData& data) { return !force && data.refCount > 0; });
    // The entries leave the cache before a list is deleted, so that a ListDied call during the
    // deletion can't disturb this loop.
    const std::vector<ClassData> freed(unused, Cache().end());
    Cache().erase(unused, Cache().end());
    for (const ClassData& data : freed) Free(data);
    for ([[maybe_unused]] const ClassData& data : Cache()) {
        DBG_SECTION(DCS_RESOURCE, "Class loaded  [%s] RefCount:%d", data.name.c_str(), data.refCount);
    }
    DBG_SECTION(DCS_RESOURCE, "**** Class Purge Done ****");
}

void CClassFactory::ListDied(const CAssetList* list) {
    // Erases without Free: the list is already dying, and dropping the reference could delete it a
    // second time.
    std::erase_if(Cache(), [&](const ClassData& data) { return data.list == list; });
}

}  // namespace RWS
