/*
 * Makes entities from packets and takes them down again with the resources they use. Build works
 * in passes: each entity is created and given its attributes, then the filter and the default zone
 * are applied, and PostCreate comes last. An instance is built from its stream list's packets and
 * holds a reference to that list; a stream list that goes first hands its packets and resources
 * over. While entities are made or destroyed the list counts as busy, which keeps purges away from
 * it.
 */
#include "game/QuorveFrameWork/Resources/CAssetList.h"

#include <algorithm>

#include "game/QuorveFrameWork/Entities/CAttributeHandler.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/QuorveFrameWork/Resources/CResource.h"
#include "game/System/Core/DebugChannels.h"
#include "game/misc/StringHash.h"

namespace RWS::AssetTracker {

static RWSGUID s_lastLoaded;

static std::vector<CAssetList*>& AllLists() {
    static auto& lists = *new std::vector<CAssetList*>;
    return lists;
}

const std::vector<CAssetList*>& CAssetList::GetAll() { return AllLists(); }

// A count rather than a flag, because these scopes can nest: destroying an entity during Build
// takes it from 1 to 2 and back to 1, and the list stays busy.
class CAssetList::Busy {
public:
    explicit Busy(CAssetList& list) : m_list(list) { ++m_list.m_busy; }
    ~Busy() { --m_list.m_busy; }
    Busy(const Busy&) = delete;
    Busy& operator=(const Busy&) = delete;

private:
    CAssetList& m_list;
};

CAssetList::CAssetList(const char* name) : m_name(name ? name : "") { AllLists().push_back(this); }

CAssetList::~CAssetList() {
    ListDied(this);
    Clear();
    if (IsStream()) CClassFactory::ListDied(this);
    // Taken out last: while Clear runs, ZoneDied must still reach this list to reset the zone of
    // entities not yet destroyed.
    std::erase(AllLists(), this);
}

void CAssetList::Clear() {
    const Busy busy(*this);
    // Looks at the vector afresh each time, since an entity's destruction may remove others. Each
    // is popped before it is destroyed, so that nobody finds it here half gone.
    while (!m_entities.empty()) {
        CAttributeHandler* newest = m_entities.back();
        m_entities.pop_back();
        CClassFactory::Destroy(newest);
    }
    // Instances take their own references before this list gives up its own. With two instances, a
    // resource at 1 goes to 3 and then to 2; the other way round it would touch 0.
    if (IsStream()) LeaveToInstances();
    for (CResource* resource : m_resources) resource->DecRefCount();
    m_resources.clear();
    m_packets.clear();
    m_keptPackets.clear();
    if (m_parent) m_parent->DecRefCount();
    m_parent = nullptr;
}

// Whoever deletes a stream list may not know that instances still play: they keep what they need.
void CAssetList::LeaveToInstances() {
    for (CAssetList* list : AllLists()) {
        if (list->m_parent != this) continue;
        // The instance's own Clear then leaves the dead list's count alone.
        list->m_parent = nullptr;
        list->m_keptPackets.insert(list->m_keptPackets.end(), m_packets.begin(), m_packets.end());
        // Put in front, so that lookups still meet the stream list's resources before the
        // instance's own.
        list->m_resources.insert(list->m_resources.begin(), m_resources.begin(), m_resources.end());
        for (CResource* resource : m_resources) resource->IncRefCount();
    }
}

void CAssetList::Dump() {
    DBG_SECTION(DCS_RESOURCE, "Asset list \"%s\": %zu entities, %zu resources", m_name.c_str(), m_entities.size(),
                m_resources.size());
    for (const CResource* resource : m_resources) {
        DBG_SECTION(DCS_RESOURCE, "    %s \"%s\"", resource->GetType(), resource->GetName() ? resource->GetName() : "");
    }
    Clear();
    m_refCount = 0;
    m_name.clear();
}

void CAssetList::ApplyFilter(const char* filter) {
    if (!filter) return;
    for (CAttributeHandler* entity : m_entities) {
        const char* own = entity->GetFilter();
        if (auto* handler = dynamic_cast<CEventHandler*>(entity)) {
            // An entity without a filter text, or with an empty one, is enabled under every
            // filter.
            handler->SetEnabled(!own || !*own || UTILS::StringsEqualCI(own, filter));
        }
    }
}

template <class Condition>
CResource* CAssetList::FindResource(Condition condition) const {
    CResource* found = m_parent ? m_parent->FindResource(condition) : nullptr;
    if (found) return found;
    const auto own = std::ranges::find_if(m_resources, condition);
    return own != m_resources.end() ? *own : nullptr;
}

CResource* CAssetList::FindResourceByName(const char* name) const {
    if (!name) return nullptr;
    return FindResource([&](const CResource* resource) { return UTILS::StringsEqualCI(resource->GetName(), name); });
}

CResource* CAssetList::FindFirstResourceOfType(const char* type) const {
    return FindResource([&](const CResource* resource) { return UTILS::StringsEqualCI(resource->GetType(), type); });
}

// The condition is always false, so the search runs through the parent's resources and then its
// own. The callback must not add or remove resources, as that would upset the iteration.
void CAssetList::ForAllResources(void (*callback)(CResource* resource, void* user), void* user) const {
    FindResource([&](CResource* resource) {
        callback(resource, user);
        return false;
    });
}

// Changes only the first packet of this id, and in place; living entities get new attributes
// through ChangeEntity.
bool CAssetList::ChangePacket(const CAttributePacket& changes) {
    const auto packet = std::ranges::find(m_packets, changes.GetInstanceId(), &CAttributePacket::GetInstanceId);
    if (packet == m_packets.end()) return false;
    (*packet)->Append(changes);
    return true;
}

bool CAssetList::RemovePacket(const RWSGUID& instanceId) {
    return std::erase_if(m_packets, [&](const Packet& packet) { return packet->GetInstanceId() == instanceId; }) > 0;
}

void CAssetList::AddResource(CResource* resource) {
    m_resources.push_back(resource);
    s_lastLoaded = resource->GetId();
}

const char* GetLastLoadedAssetGUID() {
    // Shared by all calls: the next one overwrites the text that an earlier one returned.
    static char text[33];
    GUIDToStr(text, sizeof text, s_lastLoaded);
    return text;
}

bool CAssetList::RemoveResource(const CResource* resource) {
    const auto own = std::ranges::find(m_resources, resource);
    if (own == m_resources.end()) return false;
    m_resources.erase(own);
    return true;
}

// Reads the count of each resource, so it must run before the dead ones are deleted.
void CAssetList::ForgetDeadResources() {
    std::erase_if(m_resources, [](const CResource* resource) { return resource->GetRefCount() <= 0; });
}

CAttributeHandler* CAssetList::FindEntity(const RWSGUID& instanceId) const {
    const auto entity = std::ranges::find(m_entities, instanceId, &CAttributeHandler::GetInstanceId);
    return entity != m_entities.end() ? *entity : nullptr;
}

// The entity may go on pointing into the packet it is given, so it gets a copy that lives until
// Clear and not the caller's.
void CAssetList::ChangeEntity(CAttributeHandler* entity, const CAttributePacket& changes) {
    entity->HandleAttributes(Keep(changes));
}

CAttributePacket& CAssetList::Keep(const CAttributePacket& packet) {
    // The vector holds pointers, so the returned reference stays valid when it grows.
    return *m_keptPackets.emplace_back(std::make_shared<CAttributePacket>(packet));
}

void CAssetList::DestroyEntity(CAttributeHandler* entity) {
    const Busy busy(*this);
    // Out of the list first, so that Clear cannot destroy it a second time.
    std::erase(m_entities, entity);
    CClassFactory::Destroy(entity);
}

void CAssetList::ForgetZone(const CZone* zone) {
    if (m_owner == zone) m_owner = nullptr;
    for (CAttributeHandler* entity : m_entities) {
        if (entity->GetZone() == zone) entity->SetZone(nullptr);
    }
}

CAssetList* CAssetList::CreateInstance(const char* filter, const CAttributePacket* instance, CZone* owner,
                                       CClassFactory::Callback callback, void* data,
                                       CClassFactory::Callback postCallback, void* postData) {
    return CreateInstance({filter, instance, owner, callback, data, postCallback, postData});
}

CAssetList* CAssetList::CreateInstance(const CreationOptions& options) {
    auto* list = new CAssetList(GetName());
    list->m_kind = kInstance;
    list->m_parent = this;
    // Two references are taken: this one on the stream list, given back by the instance's Clear,
    // and the next on the instance, for the caller. Both precede Build, which reads this list's
    // packets and may set off a purge.
    IncRefCount();
    list->IncRefCount();
    list->Build(m_packets, options);
    return list;
}

void CAssetList::Build(const std::vector<Packet>& packets, const CreationOptions& options) {
    const Busy busy(*this);
    struct Made {
        CAttributeHandler* entity;
        const CAttributePacket* packet;
    };
    std::vector<Made> made;
    made.reserve(packets.size());
    m_entities.reserve(m_entities.size() + packets.size());
    if (options.owner) m_owner = options.owner;

    for (const Packet& own : packets) {
        CAttributePacket* packet = own.get();
        // The stream's packet serves further instances too, so the extra sections go into a copy.
        // Without them the entity uses the stream's packet directly.
        if (options.instance) {
            packet = &Keep(*own);
            // An entity that is made by its class name alone has nothing but what it is given.
            packet->Append(*options.instance, !own->GetSections().empty());
        }
        if (CAttributeHandler* entity = Create(*packet, options)) made.push_back({entity, packet});
    }
    // Covers all entities of the list, those of an earlier Build included.
    ApplyFilter(options.filter);

    // Only now: the zone itself may be among them, anywhere in the stream.
    CZone* zone = GetDefaultZone();
    for (const auto& [entity, packet] : made) {
        // A zone that came from the owner or the attributes is kept.
        if (zone && !entity->GetZone()) entity->SetZone(zone);
    }
    // A separate pass, so that PostCreate of the first entity already finds the last one with its
    // attributes. For two packets the order is attributes A, attributes B, PostCreate A,
    // PostCreate B, each PostCreate followed by its callback.
    for (const auto& [entity, packet] : made) {
        entity->PostCreate(packet);
        if (options.postCallback) options.postCallback(entity, options.postData);
    }
}

CAttributeHandler* CAssetList::Create(const CAttributePacket& packet, const CreationOptions& options) {
    CAttributeHandler* entity = CClassFactory::MakeNew(packet);
    if (!entity) return nullptr;
    // List, ids and owner's zone are set before the attributes are handled, so that the handling
    // can rely on them and FindEntity already finds the entity.
    m_entities.push_back(entity);
    entity->SetAssetList(this);
    entity->SetClassId(packet.GetClassName());
    entity->SetInstanceId(packet.GetInstanceId());
    if (options.owner) entity->SetZone(options.owner);
    entity->HandleAttributes(packet);
    if (options.callback) options.callback(entity, options.data);
    return entity;
}

}  // namespace RWS::AssetTracker
