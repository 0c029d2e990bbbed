// Two messages for the objects of a level. They exist as long as the AI's manager does, which registers them.
#pragma once

#include "game/QuorveFrameWork/Messages/CEventId.h"

namespace RWS {
class CEventHandler;
}

namespace Object {

inline constexpr char GetMovingPlatformsInBBoxStr[] = "GetMovingPlatformsInBBox";

extern RWS::CEventId GetMovingPlatformsInBBox;  // Interaction::GetMovingPlatformsInBBoxParams*
extern RWS::CEventId DisablePersistency;        // to one pick-up: it doesn't ask whether it was taken before

void RegisterObjectEvents(RWS::CEventHandler*);
void UnregisterObjectEvents(RWS::CEventHandler*);

}  // namespace Object
