// A place where the players begin again, from the moment that it hears its message.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Spawning {

class CPlayerCheckpoint : public RWS::Entity<CPlayerCheckpoint, CBaseBehaviour> {
public:
private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CPlayerCheckpoint> kAttributes;
    void TellZone();

    RWS::CEventId m_EnableEvent;
};

}  // namespace Spawning
