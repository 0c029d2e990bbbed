// Everything that is created by class name and configured by an attribute packet.
//
// The asset list of the stream that created an entity owns it. An entity that wants to go calls RegisterForDelete and
// is destroyed at the end of the tick.
#pragma once

#include "game/QuorveFrameWork/Entities/CAttributePacket.h"
#include "game/QuorveFrameWork/Messages/CEventId.h"

class CZone;
struct RwTexture;

namespace RWS {

namespace AssetTracker {
class CAssetList;
}

class CAttributeHandler {
public:
    CAttributeHandler() = default;
    CAttributeHandler(const CAttributeHandler&) = delete;
    CAttributeHandler& operator=(const CAttributeHandler&) = delete;
    virtual ~CAttributeHandler();

    // Called once all entities of the stream exist and are configured.
    virtual void PostCreate(const CAttributePacket* packet);
    // May be called again for a living entity. Derived classes call their base first.
    virtual void HandleAttributes(const CAttributePacket& packet);
    virtual void HandleOwnerAttributes(const CAttributePacket& packet);
    virtual void* GetAttributeTable() { return nullptr; }
    virtual void* GetAttrPostUpdateFunc() { return nullptr; }
    virtual void SetZone(CZone* zone) { mZone = zone; }

    CZone* GetZone() const { return mZone; }
    AssetTracker::CAssetList* GetAssetList() const { return m_assetList; }
    void SetAssetList(AssetTracker::CAssetList* list) { m_assetList = list; }
    const RWSGUID& GetInstanceId() const { return m_instanceId; }
    void SetInstanceId(const RWSGUID& id) { m_instanceId = id; }
    ClassId GetClassId() const { return m_classId; }
    void SetClassId(ClassId id) { m_classId = id; }
    const char* GetFilter() const { return m_filter; }  // null: always enabled

    // The interned name that selects a class's section of a packet.
    static ClassId RegisterClassName(const char* name);

    // Asking twice does no harm.
    void RegisterForDelete();
    // From the shared dictionary, then from the entity's asset list, else null. With addReference the caller destroys
    // it.
    RwTexture* FindTexture(const char* name, bool addReference);
    // Finds a texture of the shared dictionary.
    static void SetSharedTextureHook(RwTexture* (*hook)(const char* name));

protected:
    CZone* mZone = nullptr;
    const char* m_filter = nullptr;

private:
    AssetTracker::CAssetList* m_assetList = nullptr;
    ClassId m_classId = nullptr;
    RWSGUID m_instanceId;
    bool m_leaving = false;  // registered for deletion
};

extern CEventId OnRegisterDeleteEntity;  // payload: the CAttributeHandler*

}  // namespace RWS
