// Who is meant by a message that the level's data has wired.
//
// A payload is what the message's registered format says, whoever sends it: a character, or a handler (mostly an
// activator) that knows one. Nobody casts the payload of such a message.
#pragma once

#include "game/QuorveFrameWork/Messages/CMsg.h"

namespace RWS {
class CEventHandler;
class CEventId;
}  // namespace RWS

namespace Characters {

class CCharacterBehaviour;

inline constexpr char kCharacterFormat[] = "CCharacterBehaviour*";
inline constexpr char kHandlerFormat[] = "RWS::CEventHandler*";

// Null without a payload, with another format, or when the handler knows no character.
CCharacterBehaviour* GetCharacterInMsg(const RWS::CMsg& msg);
CCharacterBehaviour* AskForCharacter(RWS::CEventHandler* handler);
// With the character, as far as the message's format allows it.
void SendCharacter(const RWS::CEventId& message, CCharacterBehaviour* character);
// For who hears a character in a message, from his PostCreate: it carries one, unless a sender has said otherwise.
void ExpectCharacterIn(const RWS::CEventId& heard);
// False when somebody has registered the message for another payload.
bool MayCarryHandler(const RWS::CMsg& msg);
RWS::CEventHandler* GetHandlerInMsg(const RWS::CMsg& msg);  // null with any other format, or none

}  // namespace Characters
