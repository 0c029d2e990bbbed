// Starts a scripted sequence: on its message, every living character that has a state of this name jumps to it.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

class CFMAController : public CBaseBehaviour {
public:
    CFMAController();

    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

private:
    static const RWS::ClassId kClassId;
    static const RWS::Attribute<CFMAController> kAttributes[];
    void Trigger();

    const char* mStateName = nullptr;
    RWS::CEventId mTriggerEvent, m_setStateMsg, m_respotMsg;
};
