/*
 * Defines the AI's message ids and ties ActivateSmartObject to its name and parameter type.
 * Registering and unregistering are a pair, and neither uses its handler argument.
 */
#include "game/AI/AIEvents.h"

#include "game/QuorveFrameWork/Messages/CEventHandler.h"

namespace AI {

RWS::CEventId MsgTargetDeleted, AiMsgPauseCharacters, AiMsgUnPauseCharacters, ActivateSmartObject;

void RegisterAIEvents(RWS::CEventHandler*) {
    RWS::CEventHandler::RegisterMsg(ActivateSmartObject, "ActivateSmartObject", "ActivateSmartObjectParams*");
}

void UnregisterAIEvents(RWS::CEventHandler*) { RWS::CEventHandler::UnRegisterMsg(ActivateSmartObject); }

}  // namespace AI
