// Shows a hint, and has it read out.
#pragma once

#include "game/Objects/Triggers/Story/SpokenCue.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Triggers {

class CTutorialTrigger : public CBaseBehaviour {
public:
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

private:
    static const RWS::ClassId kClassId;
    static const RWS::Attribute<CTutorialTrigger> kAttributes[];
    void Show();

    RWS::CEventId m_Msg_Trigger;
    const char* mp_bodyText = nullptr;
    SpokenCue m_voice;
};

}  // namespace Triggers
