// Puts the character whom its message names at its own place.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

class CCharacterTeleporter : public CBaseBehaviour {
public:
    void PostCreate(const RWS::CAttributePacket*) override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

private:
    static const RWS::ClassId kClassId;
    static const RWS::Attribute<CCharacterTeleporter> kAttributes[];
    void Teleport(RWS::CMsg& msg);

    RWS::CEventId mTeleporterNameMsg;
};
