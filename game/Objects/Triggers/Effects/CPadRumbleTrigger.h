// Rumbles a remote for some seconds of the game's time; without any, for one tick.
//
// A message with a character chooses his player's remote. Any other takes the same as the last time, at first remote 0.
#pragma once

#include <vector>

#include "game/Controllers/PadMsgs.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/System/mainloop/MainLoop.h"

namespace Triggers {

class CPadRumbleTrigger : public RWS::Entity<CPadRumbleTrigger, CBaseBehaviour> {
public:
    ~CPadRumbleTrigger() override { Stop(); }
    void HandleEvents(RWS::CMsg& msg) override;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CPadRumbleTrigger> kAttributes;
    void Start(RWS::CMsg& msg);
    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void Stop();

    RWS::CEventId m_Msg_Trigger;
    bool m_bSmallRumble = false;
    InputDevices::RumbleStartData m_StartData{.m_duration = -1};
    InputDevices::RumbleStopData m_StopData;
    std::vector<uint32_t> m_rumblingPads;  // all are stopped together: without a time none stops by itself
    float m_Duration = 0;                  // what is left
};

}  // namespace Triggers
