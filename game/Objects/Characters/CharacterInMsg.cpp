#include "game/Objects/Characters/CharacterInMsg.h"

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/QuorveFrameWork/Messages/Payload.h"

namespace Characters {

CCharacterBehaviour* GetCharacterInMsg(const RWS::CMsg& msg) {
    if (auto* character = RWS::GetPayload<CCharacterBehaviour>(msg, kCharacterFormat)) return character;
    return AskForCharacter(GetHandlerInMsg(msg));
}

void SendMsgAbout(const RWS::CEventId& message, RWS::CEventHandler* object) {
    RWS::CMsg msg(message);
    if (RWS::MsgHasFormat(msg, kHandlerFormat)) msg.pData = object;
    if (RWS::MsgHasFormat(msg, kCharacterFormat)) msg.pData = dynamic_cast<CCharacterBehaviour*>(object);
    if (RWS::MsgHasFormat(msg, nullptr)) msg.pData = dynamic_cast<void*>(object);  // only to compare
    RWS::SendMsg(msg);
}

CCharacterBehaviour* AskForCharacter(RWS::CEventHandler* handler) {
    RWS::CEventId question;
    RWS::CEventHandler::RegisterMsg(question, "GetCharacterBehaviour");
    CCharacterBehaviour* character = nullptr;
    RWS::SendMsgToEventHandler(question, &character, handler);
    return character;
}

void ExpectCharacterIn(const RWS::CEventId& heard) {
    if (!heard || !RWS::MsgHasFormat(RWS::CMsg(heard), nullptr)) return;
    RWS::CEventId same;
    RWS::CEventHandler::RegisterMsg(same, heard.GetName(), kCharacterFormat);
}

RWS::CEventHandler* GetHandlerInMsg(const RWS::CMsg& msg) {
    return RWS::GetPayload<RWS::CEventHandler>(msg, kHandlerFormat);
}

}  // namespace Characters
