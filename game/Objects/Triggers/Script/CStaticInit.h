// Starts a zone's script: sends one message in the first running tick.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Triggers {

class CStaticInit : public CBaseBehaviour {
public:
    CStaticInit();
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

private:
    static const RWS::ClassId kClassId;
    static const RWS::Attribute<CStaticInit> kAttributes[];
    void Tick();

    RWS::CEventId m_Msg_InitMessage;
};

}  // namespace Triggers
