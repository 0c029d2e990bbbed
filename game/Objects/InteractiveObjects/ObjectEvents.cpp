#include "game/Objects/InteractiveObjects/ObjectEvents.h"
#include "game/QuorveFrameWork/Messages/MsgSet.h"

namespace Object {

RWS::CEventId GetMovingPlatformsInBBox, DisablePersistency;

static constexpr RWS::NamedMsg kObjectEvents[] = {
    {GetMovingPlatformsInBBox, GetMovingPlatformsInBBoxStr, "ActivateSmartObjectParams*"},
    {DisablePersistency, "Object::DisablePersistency"},
};

void RegisterObjectEvents(RWS::CEventHandler*) { RWS::RegisterMsgs(kObjectEvents); }

void UnregisterObjectEvents(RWS::CEventHandler*) { RWS::UnRegisterMsgs(kObjectEvents); }

}  // namespace Object
