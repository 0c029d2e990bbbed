// Slow motion, from one message to another or for some seconds of real time.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/System/mainloop/MainLoop.h"

namespace Triggers {

class CSlowMoTrigger : public RWS::Entity<CSlowMoTrigger, CBaseBehaviour> {
public:
    void HandleEvents(RWS::CMsg& msg) override;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CSlowMoTrigger> kAttributes;
    void SlowMoIn();
    void SlowMoOut();
    void Tick(const RWS::MainLoop::sUpdateData& frame);

    RWS::CEventId m_Msg_InTrigger, m_Msg_OutTrigger;
    float m_TimeModifier = 1;
    float m_InTime = 0, m_OutTime = 0;  // seconds of easing
    float m_Duration = 0;               // 0: until it is told
    bool m_OnceOnly = false;
    float m_Timer = 0;  // what is left
};

}  // namespace Triggers
