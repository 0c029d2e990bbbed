// A place where the players begin again, from the moment that it hears its message.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Spawning {

class CPlayerCheckpoint : public CBaseBehaviour {
public:
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

private:
    static const RWS::ClassId kClassId;
    static const RWS::Attribute<CPlayerCheckpoint> kAttributes[];
    void TellZone();

    RWS::CEventId m_EnableEvent;
};

}  // namespace Spawning
