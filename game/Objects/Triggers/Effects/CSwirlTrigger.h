// Ends play, once: stops the game and its sounds, fades to black, and says when it is dark.
//
// It never lets the game run again: what it sends has to lead out of the zone.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Triggers {

class CSwirlTrigger : public RWS::Entity<CSwirlTrigger, CBaseBehaviour> {
public:
private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CSwirlTrigger> kAttributes;
    void Start();
    void Tick();

    RWS::CEventId m_Msg_Trigger, m_Msg_OnFinished;
};

}  // namespace Triggers
