// At its message it brings the hero of one player to its own place, without any effect.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

class CToTeleport : public RWS::Entity<CToTeleport, CBaseBehaviour> {
public:
    void PostCreate(const RWS::CAttributePacket*) override {}

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CToTeleport> kAttributes;
    void Teleport();

    RWS::CEventId mTriggerMsg;
    unsigned mPlayerNum = 0;  // as the hero's spawner says, whoever leads him now
};
