/*
 * Gives entities their way out and their textures. RegisterForDelete marks the entity, hands it to
 * the asset tracker and then announces it by a message; the destructor reports to the tracker only
 * when that mark is set. FindTexture asks the program-wide hook first and turns to the
 * dictionaries in the entity's own asset list when that yields nothing.
 */
#include "game/QuorveFrameWork/Entities/CAttributeHandler.h"

#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/QuorveFrameWork/Resources/CResource.h"
#include "game/misc/TextUtils.h"
#include "platform/rw/materials/RwTexDictionary.h"

namespace RWS {

CEventId OnRegisterDeleteEntity = [] {
    CEventId id;
    CEventHandler::RegisterMsg(id, "OnRegisterDeleteEntity", "CAttributeHandler*");
    return id;
}();

CAttributeHandler::~CAttributeHandler() {
    if (m_leaving) AssetTracker::EntityDied(this);
}

void CAttributeHandler::PostCreate(const CAttributePacket*) {}
void CAttributeHandler::HandleAttributes(const CAttributePacket&) {}
void CAttributeHandler::HandleOwnerAttributes(const CAttributePacket&) {}

ClassId CAttributeHandler::RegisterClassName(const char* name) { return SHUtils::CacheString(name); }

void CAttributeHandler::RegisterForDelete() {
    if (m_leaving) return;
    // Set before the calls below, so that a listener who asks for the deletion again returns at
    // once and the entity isn't registered or announced twice.
    m_leaving = true;
    AssetTracker::RegisterForDelete(this);
    SendMsg(OnRegisterDeleteEntity, this);
}

static RwTexture* (*s_sharedTextureHook)(const char* name) = nullptr;
void CAttributeHandler::SetSharedTextureHook(RwTexture* (*hook)(const char* name)) { s_sharedTextureHook = hook; }

static RwTexture* FindOwnTexture(const AssetTracker::CAssetList& list, const char* name) {
    struct Search {
        const char* name;
        RwTexture* found;
    } search{name, nullptr};
    const auto look = [](CResource* resource, void* user) {
        auto& [name, found] = *static_cast<Search*>(user);
        // The callback can't stop the walk, so testing `found` keeps the first match from being
        // replaced by a later dictionary's.
        if (found || !UTILS::StringsEqualCI(resource->GetType(), "rwID_TEXDICTIONARY")) return;
        found = RwTexDictionaryFindNamedTexture(static_cast<const RwTexDictionary*>(resource->GetData()), name);
    };
    list.ForAllResources(look, &search);
    return search.found;
}

RwTexture* CAttributeHandler::FindTexture(const char* name, bool addReference) {
    if (!name) return nullptr;
    RwTexture* texture = s_sharedTextureHook ? s_sharedTextureHook(name) : nullptr;
    if (!texture && m_assetList) texture = FindOwnTexture(*m_assetList, name);
    // A texture that wasn't found stays null and gets no reference.
    return texture && addReference ? RwTextureAddRef(texture) : texture;
}

}  // namespace RWS
