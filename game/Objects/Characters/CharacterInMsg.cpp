#include "game/Objects/Characters/CharacterInMsg.h"

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/QuorveFrameWork/Messages/Payload.h"

namespace Characters {

CCharacterBehaviour* GetCharacterInMsg(const RWS::CMsg& msg) {
    if (auto* character = RWS::GetPayload<CCharacterBehaviour>(msg, kCharacterFormat)) return character;
    return AskForCharacter(GetHandlerInMsg(msg));
}

void SendCharacter(const RWS::CEventId& message, CCharacterBehaviour* character) {
    RWS::CMsg msg(message);
    if (RWS::MsgHasFormat(msg, kHandlerFormat)) {
        msg.pData = static_cast<RWS::CEventHandler*>(character);  // which has another address
    } else if (RWS::MsgHasFormat(msg, kCharacterFormat) || RWS::MsgHasFormat(msg, nullptr)) {
        msg.pData = character;
    }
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

bool MayCarryHandler(const RWS::CMsg& msg) {
    return RWS::MsgHasFormat(msg, kHandlerFormat) || RWS::MsgHasFormat(msg, nullptr);
}

RWS::CEventHandler* GetHandlerInMsg(const RWS::CMsg& msg) {
    return RWS::GetPayload<RWS::CEventHandler>(msg, kHandlerFormat);
}

}  // namespace Characters
