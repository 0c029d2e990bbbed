#include "game/Objects/Characters/CharacterInMsg.h"

#include "game/QuorveFrameWork/Messages/CEventHandler.h"

namespace Characters {

CCharacterBehaviour* GetCharacterInMsg(const RWS::CMsg& msg) {
    if (RWS::MsgHasFormat(msg, kCharacterFormat)) return static_cast<CCharacterBehaviour*>(msg.pData);
    if (RWS::MsgHasFormat(msg, kHandlerFormat)) return AskForCharacter(static_cast<RWS::CEventHandler*>(msg.pData));
    return nullptr;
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

}  // namespace Characters
