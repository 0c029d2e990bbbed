// What one stream created: its resources, its packets, and the entities that were made of them.
//
// Loading makes a stream list. Each further instance of it is a list of its own, which shares its resources and keeps
// it alive. A list may be deleted at any reference count. AssetTracker.h finds and purges them.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/QuorveFrameWork/Entities/CAttributePacket.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

class CZone;

namespace RWS {

class CAttributeHandler;
class CResource;

namespace AssetTracker {

// How entities are made, besides their packets.
struct CreationOptions {
    const char* filter = nullptr;
    const CAttributePacket* instance = nullptr;  // its sections follow those of each entity's own packet
    CZone* owner = nullptr;
    CClassFactory::Callback callback = nullptr;  // after the attributes, before any PostCreate
    void* data = nullptr;
    CClassFactory::Callback postCallback = nullptr;  // after the entity's PostCreate
    void* postData = nullptr;
};

class CAssetList {
public:
    explicit CAssetList(const char* name);
    ~CAssetList();  // destroys the entities, newest first, and lets go of the resources
    CAssetList(const CAssetList&) = delete;
    CAssetList& operator=(const CAssetList&) = delete;

    const char* GetName() const { return m_name.empty() ? nullptr : m_name.c_str(); }
    const std::string& GetText() const { return m_name; }  // for reports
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

    // An instance has its stream list's resources too; they come first.
    CResource* FindResourceByName(const char* name) const;  // ignoring case
    CResource* FindFirstResourceOfType(const char* type) const;
    void ForAllResources(void (*callback)(CResource* resource, void* user), void* user) const;

    // Makes the entities of this stream list once more, in a new list, which has one reference: the caller's.
    CAssetList* CreateInstance(const char* filter = nullptr, const CAttributePacket* instance = nullptr,
                               CZone* owner = nullptr, CClassFactory::Callback callback = nullptr, void* data = nullptr,
                               CClassFactory::Callback postCallback = nullptr, void* postData = nullptr);
    CAssetList* CreateInstance(const CreationOptions& options);
    // Destroys all that it owns; the empty list has no name any more and goes with the next purge or a delete.
    void Dump();

    // What follows is for the stream handler, the resource manager and the class factory.
    using Packet = std::shared_ptr<CAttributePacket>;
    void AddPacket(CAttributePacket packet) {
        m_packets.push_back(std::make_shared<CAttributePacket>(std::move(packet)));
    }
    bool ChangePacket(const CAttributePacket& changes);  // false when it has none of that instance id
    bool RemovePacket(const RWSGUID& instanceId);
    void AddResource(CResource* resource);           // takes over one reference
    bool RemoveResource(const CResource* resource);  // the reference goes to the caller
    void ForgetDeadResources();                      // those without any reference

    // Makes an entity of each packet that was added.
    void Build(const CreationOptions& options) { Build(m_packets, options); }
    CAttributeHandler* FindEntity(const RWSGUID& instanceId) const;
    void ChangeEntity(CAttributeHandler* entity, const CAttributePacket& changes);
    void DestroyEntity(CAttributeHandler* entity);
    void ForgetZone(const CZone* zone);
    size_t GetEntityCount() const { return m_entities.size(); }

    // It makes or destroys entities, which may purge: neither it nor they are taken away meanwhile.
    bool IsBusy() const { return m_busy > 0; }
    // An entity that leaves takes its whole list with it.
    void SetRunTime() { m_kind = kRunTimeInstance; }
    bool IsRunTime() const { return m_kind == kRunTimeInstance; }
    bool IsStream() const { return m_kind == kStream; }
    static const std::vector<CAssetList*>& GetAll();  // the oldest first

private:
    enum Kind { kStream, kInstance, kRunTimeInstance };
    class Busy;

    void Build(const std::vector<Packet>& packets, const CreationOptions& options);
    CAttributeHandler* Create(const CAttributePacket& packet, const CreationOptions& options);
    CAttributePacket& Keep(const CAttributePacket& packet);
    void Clear();
    void LeaveToInstances();
    template <class Condition>
    CResource* FindResource(Condition condition) const;

    std::string m_name;
    Kind m_kind = kStream;
    CAssetList* m_parent = nullptr;  // the stream list that this is an instance of
    CZone* m_owner = nullptr;
    int m_refCount = 0;
    int m_busy = 0;
    bool m_locked = false;
    std::vector<Packet> m_packets;      // what entities are made of
    std::vector<Packet> m_keptPackets;  // what else the living entities point into
    std::vector<CResource*> m_resources;
    std::vector<CAttributeHandler*> m_entities;
};

}  // namespace AssetTracker
}  // namespace RWS
