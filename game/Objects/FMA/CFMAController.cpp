#include "game/Objects/FMA/CFMAController.h"

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"

const RWS::ClassId CFMAController::kClassId = RWS::CClassFactory::Registrar<CFMAController>("CFMAController");

const RWS::Attribute<CFMAController> CFMAController::kAttributes[] = {
    {0, &CFMAController::mTriggerEvent, &CFMAController::Trigger},
    {1, &CFMAController::mStateName},
};

CFMAController::CFMAController() {
    RegisterMsg(m_setStateMsg, "FMASetState", "RwChar*");
    RegisterMsg(m_respotMsg, "FMARespotPlayer");  // the characters have given it its format
}

void CFMAController::HandleAttributes(const RWS::CAttributePacket& packet) {
    CBaseBehaviour::HandleAttributes(packet);
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
}

void CFMAController::HandleEvents(RWS::CMsg& msg) { RWS::AnswerMsg(*this, msg, kAttributes); }

void CFMAController::Trigger() {
    const Characters::CCharacterBehaviour* player = RWS::MainLoop::GetUpdateData()->Player;
    if (!player || !player->IsDying()) RWS::SendMsg(m_setStateMsg, const_cast<char*>(mStateName));
}
