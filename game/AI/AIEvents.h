// The messages of the AI. They live as long as its manager.
#pragma once

#include "game/QuorveFrameWork/Messages/CEventId.h"

namespace RWS {
class CEventHandler;
}

namespace AI {

// For level data. Nobody thinks between a pause and its end; pauses are counted.
extern RWS::CEventId MsgTargetDeleted, AiMsgPauseCharacters, AiMsgUnPauseCharacters;

extern RWS::CEventId ActivateSmartObject;  // ActivateSmartObjectParams*: somebody has come to a smart object's portal
void RegisterAIEvents(RWS::CEventHandler*);
void UnregisterAIEvents(RWS::CEventHandler*);

}  // namespace AI
