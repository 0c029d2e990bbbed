#include "game/Objects/FMA/CFMAPlayerMover.h"

#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

const RWS::ClassId CFMAPlayerMover::kClassId = RWS::CClassFactory::Registrar<CFMAPlayerMover>("CFMAPlayerMover");

const RWS::Attribute<CFMAPlayerMover> CFMAPlayerMover::kAttributes[] = {
    {0, &CFMAPlayerMover::mTriggerEvent, &CFMAPlayerMover::Trigger},
};

void CFMAPlayerMover::HandleAttributes(const RWS::CAttributePacket& packet) {
    CBaseBehaviour::HandleAttributes(packet);
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
}

void CFMAPlayerMover::HandleEvents(RWS::CMsg& msg) { RWS::AnswerMsg(*this, msg, kAttributes); }

void CFMAPlayerMover::Trigger() {
    FMARespotData respot{GetMatrix()};
    RWS::SendMsg(m_respotMsg, &respot);
}
