// Starts a scripted sequence: on its message, every living character that has a state of this name jumps to it.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

class CFMAController : public RWS::Entity<CFMAController, CBaseBehaviour> {
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CFMAController> kAttributes;
    void Trigger();

    const char* mStateName = nullptr;
    RWS::CEventId mTriggerEvent, m_setStateMsg{"FMASetState", "RwChar*"}, m_respotMsg{"FMARespotPlayer"};
};
