// Puts the character whom its message names at its own place.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

class CCharacterTeleporter : public RWS::Entity<CCharacterTeleporter, CBaseBehaviour> {
public:
    void PostCreate(const RWS::CAttributePacket*) override;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CCharacterTeleporter> kAttributes;
    void Teleport(RWS::CMsg& msg);

    RWS::CEventId mTeleporterNameMsg;
};
