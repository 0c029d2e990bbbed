// Ends play, once: stops the game and its sounds, fades to black, and says when it is dark.
//
// It never lets the game run again: what it sends has to lead out of the zone.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Triggers {

class CSwirlTrigger : public CBaseBehaviour {
public:
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

private:
    static const RWS::ClassId kClassId;
    static const RWS::Attribute<CSwirlTrigger> kAttributes[];
    void Start();
    void Tick();

    RWS::CEventId m_Msg_Trigger, m_Msg_OnFinished;
};

}  // namespace Triggers
