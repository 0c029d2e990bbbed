// A countdown: sends a message when its time has run out, once, until it is reset.
//
// It runs from its creation when the data says so, otherwise from its activation; deactivated, it keeps what is left.
// With a saved flag that hasn't the wanted value, the time runs out in silence.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/System/mainloop/MainLoop.h"

namespace Triggers {

class CTimeCounterTrigger : public RWS::Entity<CTimeCounterTrigger, CBaseBehaviour> {
public:
    void PostCreate(const RWS::CAttributePacket*) override { HandleReset(); }
    void HandleEvents(RWS::CMsg& msg) override;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CTimeCounterTrigger> kAttributes;
    void ReadRuns(const RWS::CAttributeCommand& command);
    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void HandleReset();
    void Activate();
    void Deactivate() { SetLinked(RWS::iMsgRunningTick, false); }
    bool DataOk() const;
    void HandleCountReached();

    RWS::CEventId m_Msg_OnCountReached, m_Msg_Reset, m_Msg_Activate, m_Msg_Deactivate;
    float m_CountTarget = 30, mDelay = 30;  // seconds in all, and left
    bool m_OnceOnly = false, mStopOnReset = false;
    bool mActive = true;
    const char* mDataName = nullptr;
    bool mDataValue = true;
};

}  // namespace Triggers
