// Who owns what a stream created.
//
// Loading a stream makes a stream list: its resources and packets. Instantiating one makes an instance list with
// entities; it carries the stream list's name and keeps it alive. Purging destroys the lists that are neither locked
// nor referenced. Entities that registered for deletion go at the end of the tick: one of a run-time instance takes its
// whole list with it.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/QuorveFrameWork/CAttributePacket.h"
#include "game/QuorveFrameWork/CClassFactory.h"

class CZone;
struct RwStream;

namespace RWS {

class CAttributeHandler;
class CResource;

namespace AssetTracker {

class CAssetList {
public:
    explicit CAssetList(const char* name, CAssetList* parent = nullptr);
    ~CAssetList();  // destroys the entities, newest first, and lets go of the resources
    CAssetList(const CAssetList&) = delete;
    CAssetList& operator=(const CAssetList&) = delete;

    const char* GetName() const { return m_name.empty() ? nullptr : m_name.c_str(); }
    CZone* GetOwner() const { return m_owner; }
    void SetOwner(CZone* owner) { m_owner = owner; }

    int IncRefCount() { return ++m_refCount; }
    int DecRefCount() { return --m_refCount; }
    int GetRefCount() const { return m_refCount; }
    void SetLock(bool resident) { m_locked = resident; }
    bool IsLocked() const { return m_locked; }

    // Enables the entities whose filter text equals this one or who have none, disables the others; null changes
    // nothing.
    void ApplyFilter(const char* filter);

    // Both look into the parent list first.
    CResource* FindResourceByName(const char* name) const;
    CResource* FindFirstResourceOfType(const char* type) const;
    void ForAllResources(void (*callback)(CResource* resource, void* user), void* user) const;

    CAssetList* CreateInstance(const char* filter = nullptr, const CAttributePacket* instance = nullptr,
                               CZone* owner = nullptr, CClassFactory::Callback callback = nullptr, void* data = nullptr,
                               CClassFactory::Callback postCallback = nullptr, void* postData = nullptr);
    // Destroys all that it owns; the empty list then goes with the next purge or a delete.
    void Dump();

    // For the stream handler and the factory.
    void AddPacket(std::unique_ptr<CAttributePacket> packet);
    void AddResource(CResource* resource);  // takes over one reference
    void RemoveResource(const CResource* resource);
    CAttributeHandler* FindEntity(const RWSGUID& id) const;
    const std::vector<CAttributeHandler*>& GetEntities() const { return m_entities; }
    bool IsInstance() const { return m_parent != nullptr || m_runTime; }

private:
    friend class EntityBuilder;

    std::string m_name;
    CAssetList* m_parent;
    CZone* m_owner = nullptr;
    int m_refCount = 0;
    bool m_locked = false;
    bool m_runTime = false;  // made through the class factory
    std::vector<std::shared_ptr<const CAttributePacket>> m_packets;
    std::vector<CResource*> m_resources;
    std::vector<CAttributeHandler*> m_entities;
};

// Reads all chunks of a stream into a new list of this name. With justCache nothing is built and the list has no
// reference, otherwise its entities live in it and it has one. Null when there was nothing to read.
CAssetList* LoadStream(const char* name, RwStream* stream, bool justCache);
CAssetList* FindList(const char* name);  // stream lists only, ignoring case
const char* GetLastLoadedAssetGUID();

void RegisterForDelete(CAttributeHandler* entity);
void PurgeDeleteList();
void Purge(bool force = false);

// Gives the zone of entities that are created without one. Null: none.
void SetZoneHook(CZone* (*hook)());

// For tests and benchmarks.
struct Counters {
    uint32_t lists, entities;
};
Counters GetCounters();

}  // namespace AssetTracker
}  // namespace RWS
