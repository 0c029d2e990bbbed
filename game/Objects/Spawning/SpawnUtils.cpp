#include "game/Objects/Spawning/SpawnUtils.h"

#include "game/Objects/InteractiveObjects/ObjectEvents.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/QuorveFrameWork/Entities/CAttributeHandler.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/System/Core/Debug.h"

namespace Spawning {

void LinkCacheMsgs(RWS::CEventHandler& spawner) {
    spawner.LinkMsg(ZoneMsg::ZonePreCache);
    spawner.LinkMsg(ZoneMsg::ZoneUnCache);
}

void CacheWithZone(const RWS::CMsg& msg, const char* className) {
    if (!className) return;
    if (msg == ZoneMsg::ZonePreCache) RWS::CClassFactory::PreCache(className);
    if (msg == ZoneMsg::ZoneUnCache) RWS::CClassFactory::UnCache(className);
}

bool CheckClassName(const char* className) {
    const bool isNamed = className && *className;
    if (!isNamed) RWS_WARNING("Empty class name");
    return isNamed;
}

RWS::CEventHandler* DisablePersistency(RWS::CAttributeHandler* entity) {
    auto* handler = dynamic_cast<RWS::CEventHandler*>(entity);
    RWS::SendMsgToEventHandler(Object::DisablePersistency, handler);
    return handler;
}

}  // namespace Spawning
