#include "game/Objects/Triggers/Effects/CSlowMoTrigger.h"

#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Triggers {

const RWS::ClassId CSlowMoTrigger::kClassId = RWS::CClassFactory::Registrar<CSlowMoTrigger>("CSlowMoTrigger");

const RWS::AttributeTable<CSlowMoTrigger> CSlowMoTrigger::kAttributes = {
    {0, &CSlowMoTrigger::m_Msg_InTrigger, &CSlowMoTrigger::SlowMoIn},
    {1, &CSlowMoTrigger::m_Msg_OutTrigger, &CSlowMoTrigger::SlowMoOut},
    {2, &CSlowMoTrigger::m_InTime},
    {3, &CSlowMoTrigger::m_TimeModifier},
    {4, &CSlowMoTrigger::m_OutTime},
    {5, &CSlowMoTrigger::m_Duration},
    {6, &CSlowMoTrigger::m_OnceOnly},
    {RWS::iMsgRunningTick, &CSlowMoTrigger::Tick, RWS::kAtTimes},
};

void CSlowMoTrigger::HandleEvents(RWS::CMsg& msg) { RWS::AnswerMsgAll(*this, msg, kAttributes); }

void CSlowMoTrigger::SlowMoIn() {
    RWS::MainLoop::Logic::SetTargetTimeModifier(m_TimeModifier, m_InTime);
    m_Timer = m_Duration;
    SetLinked(RWS::iMsgRunningTick, m_Duration > 0);
}

void CSlowMoTrigger::SlowMoOut() {
    RWS::MainLoop::Logic::SetTargetTimeModifier(1, m_OutTime);
    if (m_OnceOnly) {
        UnLinkMsg(m_Msg_InTrigger);
        UnLinkMsg(m_Msg_OutTrigger);
    }
    SetLinked(RWS::iMsgRunningTick, false);
}

void CSlowMoTrigger::Tick(const RWS::MainLoop::sUpdateData& frame) {
    m_Timer -= frame.ActualFrameTick;
    if (m_Timer <= 0) SlowMoOut();
}

}  // namespace Triggers
