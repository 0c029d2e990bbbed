/*
 * Gives attribute handlers their empty default hooks and their way out through the asset tracker,
 * which is told of the request and later of the death.
 */
#include "game/QuorveFrameWork/CAttributeHandler.h"

#include "game/QuorveFrameWork/AssetTracker.h"
#include "game/QuorveFrameWork/CEventHandler.h"
#include "game/misc/TextUtils.h"

namespace RWS {

CEventId OnRegisterDeleteEntity = [] {
    CEventId id;
    CEventHandler::RegisterMsg(id, "OnRegisterDeleteEntity", "CAttributeHandler*");
    return id;
}();

CAttributeHandler::~CAttributeHandler() {
    // Only an entity that had registered for deletion reports its death.
    if (m_leaving) AssetTracker::EntityDied(this);
}

void CAttributeHandler::PostCreate(const CAttributePacket*) {}
void CAttributeHandler::HandleAttributes(const CAttributePacket&) {}
void CAttributeHandler::HandleOwnerAttributes(const CAttributePacket&) {}

ClassId CAttributeHandler::RegisterClassName(const char* name) { return SHUtils::CacheString(name); }

void CAttributeHandler::RegisterForDelete() {
    if (m_leaving) return;
    // Set before the message goes out, so a listener that registers the same entity again returns
    // at once.
    m_leaving = true;
    AssetTracker::RegisterForDelete(this);
    SendMsg(OnRegisterDeleteEntity, this);
}

}  // namespace RWS
