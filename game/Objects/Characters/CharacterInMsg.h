// Who is meant by a message that the level's data has wired.
//
// A payload is what the message's registered format says, whoever sends it: a character, or a handler (mostly an
// activator) that knows one. So nobody casts the payload of such a message, and whoever tells of himself or another
// sends it by SendMsgAbout.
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
// Names the object as what the message's format says: null where it is no such thing, and also without an object.
void SendMsgAbout(const RWS::CEventId& message, RWS::CEventHandler* object);
// For who hears a character in a message, from his PostCreate: it carries one, unless a sender has said otherwise.
void ExpectCharacterIn(const RWS::CEventId& heard);
RWS::CEventHandler* GetHandlerInMsg(const RWS::CMsg& msg);  // null with any other format, or none

}  // namespace Characters
