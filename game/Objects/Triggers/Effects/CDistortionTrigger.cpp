#include "game/Objects/Triggers/Effects/CDistortionTrigger.h"

#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Core/Debug.h"

namespace Triggers {

const RWS::ClassId CDistortionTrigger::kClassId =
    RWS::CClassFactory::Registrar<CDistortionTrigger>("CDistortionTrigger");

const RWS::AttributeTable<CDistortionTrigger> CDistortionTrigger::kAttributes = {
    {0, &CDistortionTrigger::m_Msg_Trigger, &CDistortionTrigger::Start},
    {1, &CDistortionTrigger::m_Scale},
    {2, &CDistortionTrigger::m_Life},
    {RWS::iMsgRunningTick, &CDistortionTrigger::Tick, RWS::kAtTimes},
};

void CDistortionTrigger::Start() {
    RWS_ASSERT(!m_DistortionEffect, "Shouldn't trigger this distortion effect twice");
    UnLinkMsg(m_Msg_Trigger);
    m_DistortionEffect = OwnedPtr(cDistortion::Create());
    if (!m_DistortionEffect) return;
    m_DistortionEffect->SetPosition(GetPosition());
    m_DistortionEffect->SetScale(m_Scale);
    m_DistortionEffect->SetLife(1 / m_Life);
    SetLinked(RWS::iMsgRunningTick, true);
}

void CDistortionTrigger::Tick(const RWS::MainLoop::sUpdateData& frame) {
    if (m_DistortionEffect && m_DistortionEffect->Update(frame.FrameTick)) return;
    m_DistortionEffect.reset();
    SetLinked(RWS::iMsgRunningTick, false);
}

}  // namespace Triggers
