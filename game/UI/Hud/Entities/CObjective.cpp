#include "game/UI/Hud/Entities/CObjective.h"

#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace HUD {

const RWS::ClassId CObjective::kClassId = RWS::CClassFactory::Registrar<CObjective>("CObjective");

const RWS::AttributeTable<CObjective> CObjective::kAttributes = {
    {0, &CObjective::m_enableMsg, &CObjective::Enable},
    {1, &CObjective::m_disableMsg, &CObjective::Disable},
};

void CObjective::HandleEvents(RWS::CMsg& msg) {
    if (!(msg == m_positionQuery)) {
        RWS::AnswerMsg(*this, msg, kAttributes);
    } else if (msg.pData && GetPosition()) {
        *static_cast<RwV3d*>(msg.pData) = *GetPosition();
    }
}

void CObjective::Enable() {
    SetLinked(m_positionQuery, true);
    RWS::SendMsg(m_stateChanged, RWS::MsgWordFromInt(1));
}

void CObjective::Disable() {
    RWS::SendMsg(m_stateChanged, RWS::MsgWordFromInt(0));
    SetLinked(m_positionQuery, false);
}

}  // namespace HUD
