#include "game/Objects/InteractiveObjects/ObjectEvents.h"

#include "game/QuorveFrameWork/Messages/CEventHandler.h"

namespace Object {

RWS::CEventId GetMovingPlatformsInBBox, DisablePersistency;

void RegisterObjectEvents(RWS::CEventHandler*) {
    RWS::CEventHandler::RegisterMsg(GetMovingPlatformsInBBox, GetMovingPlatformsInBBoxStr,
                                    "ActivateSmartObjectParams*");
    RWS::CEventHandler::RegisterMsg(DisablePersistency, "Object::DisablePersistency");
}

void UnregisterObjectEvents(RWS::CEventHandler*) {
    RWS::CEventHandler::UnRegisterMsg(GetMovingPlatformsInBBox);
    RWS::CEventHandler::UnRegisterMsg(DisablePersistency);
}

}  // namespace Object
