#include "game/Objects/Triggers/Script/CStaticInit.h"

#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"

namespace Triggers {

const RWS::ClassId CStaticInit::kClassId = RWS::CClassFactory::Registrar<CStaticInit>("CStaticInit");

const RWS::Attribute<CStaticInit> CStaticInit::kAttributes[] = {
    {0, &CStaticInit::m_Msg_InitMessage},
    {RWS::iMsgRunningTick, &CStaticInit::Tick},
};

CStaticInit::CStaticInit() { LinkMsg(RWS::iMsgRunningTick); }

void CStaticInit::HandleAttributes(const RWS::CAttributePacket& packet) {
    CBaseBehaviour::HandleAttributes(packet);
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
}

void CStaticInit::HandleEvents(RWS::CMsg& msg) { RWS::AnswerMsg(*this, msg, kAttributes); }

void CStaticInit::Tick() {
    UnLinkMsg(RWS::iMsgRunningTick);
    RWS::SendMsg(m_Msg_InitMessage);
}

}  // namespace Triggers
