/*
 * Sends its message from the first running tick and then takes no further part.
 */
#include "game/Objects/Triggers/Script/CStaticInit.h"

#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"

namespace Triggers {

const RWS::ClassId CStaticInit::kClassId = RWS::CClassFactory::Registrar<CStaticInit>("CStaticInit");

const RWS::AttributeTable<CStaticInit> CStaticInit::kAttributes = {
    {0, &CStaticInit::m_Msg_InitMessage},
    {RWS::iMsgRunningTick, &CStaticInit::Tick},
};

void CStaticInit::Tick() {
    // Unlinked before the send, so that no other tick can send it again.
    UnLinkMsg(RWS::iMsgRunningTick);
    RWS::SendMsg(m_Msg_InitMessage);
}

}  // namespace Triggers
