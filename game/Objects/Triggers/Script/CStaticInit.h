// Starts a zone's script: sends one message in the first running tick.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Triggers {

class CStaticInit : public RWS::Entity<CStaticInit, CBaseBehaviour> {
public:
private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CStaticInit> kAttributes;
    void Tick();

    RWS::CEventId m_Msg_InitMessage;
};

}  // namespace Triggers
