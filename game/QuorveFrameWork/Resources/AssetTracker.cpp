/*
 * Loads streams into asset lists, finds them by name and decides when lists and entities go.
 * Queued entities wait for PurgeDeleteList. Purge empties that queue first, since an entity that
 * leaves may take its list along, and then deletes lists until a pass finds none to delete. Both
 * leave busy lists alone. Zones take part through two hooks, which may be unset.
 */
#include "game/QuorveFrameWork/Resources/AssetTracker.h"

#include <algorithm>

#include "game/QuorveFrameWork/Entities/CAttributeHandler.h"
#include "game/QuorveFrameWork/Resources/CResource.h"
#include "game/QuorveFrameWork/Resources/CStreamHandler.h"
#include "game/System/Core/DebugChannels.h"
#include "game/misc/StringHash.h"

namespace RWS::AssetTracker {

static CZone* (*s_zoneHook)() = nullptr;
static void (*s_ownedListDiedHook)(CAssetList* list) = nullptr;

// Never destroyed, so entities that die during static destruction can still be taken out.
static std::vector<CAttributeHandler*>& DeleteList() {
    static auto& list = *new std::vector<CAttributeHandler*>;
    return list;
}

CAssetList* LoadStream(const char* name, RwStream* stream, bool justCache) {
    auto list = std::make_unique<CAssetList>(name);
    list->IncRefCount();  // somebody may purge from the loading screen
    // On failure the unique_ptr deletes the list, with whatever was read into it.
    if (!CStreamHandler::Read(stream, *list)) return nullptr;
    if (justCache) {
        list->DecRefCount();
    } else {
        list->Build({});
    }
    return list.release();
}

CAssetList* FindList(const char* name) {
    if (!name) return nullptr;
    const auto list = std::ranges::find_if(CAssetList::GetAll(), [&](const CAssetList* list) {
        return list->IsStream() && UTILS::StringsEqualCI(list->GetName(), name);
    });
    return list != CAssetList::GetAll().end() ? *list : nullptr;
}

void RegisterForDelete(CAttributeHandler* entity) { DeleteList().push_back(entity); }
void EntityDied(CAttributeHandler* entity) { std::erase(DeleteList(), entity); }

// The next whose turn it is, or null.
static CAttributeHandler* FindLeaving() {
    // An entity whose list is busy is passed over and stays queued for a later call.
    const auto entity = std::ranges::find_if(DeleteList(), [](const CAttributeHandler* entity) {
        return !entity->GetAssetList() || !entity->GetAssetList()->IsBusy();
    });
    return entity != DeleteList().end() ? *entity : nullptr;
}

void PurgeDeleteList() {
    // Each that dies takes itself out, and may bring others in.
    while (CAttributeHandler* entity = FindLeaving()) {
        CAssetList* list = entity->GetAssetList();
        if (!list) {
            EntityDied(entity);  // first, as it may purge itself
            delete entity;
        } else if (list->IsRunTime()) {
            delete list;
        } else {
            list->DestroyEntity(entity);
        }
    }
}

// Force overrides the lock and the references, but not a list that is making or destroying
// entities.
static bool MayGo(const CAssetList& list, bool force) {
    return !list.IsBusy() && (force || (!list.IsLocked() && list.GetRefCount() <= 0));
}

static bool PurgeOnce(bool force) {
    bool destroyed = false;
    // A list that dies may take others with it; the next pass finds whom this one misses.
    for (size_t i = 0; i < CAssetList::GetAll().size();) {
        // The index stays after a delete, as the next list moves into the freed place: when the
        // list at 1 goes, the one from 2 is then at 1.
        CAssetList* list = CAssetList::GetAll()[i];
        if (!MayGo(*list, force)) {
            ++i;
            continue;
        }
        DBG_SECTION(DCS_RESOURCE, "Cleaning asset list [%s]", list->GetText().c_str());
        delete list;
        destroyed = true;
    }
    return destroyed;
}

void Purge(bool force) {
    DBG_SECTION(DCS_RESOURCE, "**** PURGE ASSET TRACKER START ****");
    PurgeDeleteList();
    // An instance with 0 references still keeps its older stream list at 1. The first pass skips
    // the stream list and deletes the instance, which brings that count to 0; the second deletes
    // the stream list.
    while (PurgeOnce(force)) {
    }
    for ([[maybe_unused]] const CAssetList* list : CAssetList::GetAll()) {
        DBG_SECTION(DCS_RESOURCE, "Keeping asset list [%s] RefCount:%d", list->GetText().c_str(), list->GetRefCount());
    }
    DBG_SECTION(DCS_RESOURCE, "**** PURGE ASSET TRACKER END ****");
}

void SetZoneHook(CZone* (*hook)()) { s_zoneHook = hook; }
CZone* GetDefaultZone() { return s_zoneHook ? s_zoneHook() : nullptr; }
void ZoneDied(const CZone* zone) {
    for (CAssetList* list : CAssetList::GetAll()) list->ForgetZone(zone);
}

void SetOwnedListDiedHook(void (*hook)(CAssetList* list)) { s_ownedListDiedHook = hook; }
// Called at the start of the list's destructor, so the hook still finds its contents.
void ListDied(CAssetList* list) {
    if (list->GetOwner() && s_ownedListDiedHook) s_ownedListDiedHook(list);
}

Counters GetCounters() {
    Counters counters{};
    for (const CAssetList* list : CAssetList::GetAll()) {
        ++counters.lists;
        counters.entities += static_cast<uint32_t>(list->GetEntityCount());
    }
    return counters;
}

}  // namespace RWS::AssetTracker
