// Shows a hint, and has it read out.
#pragma once

#include "game/Objects/Triggers/Story/SpokenCue.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Triggers {

class CTutorialTrigger : public RWS::Entity<CTutorialTrigger, CBaseBehaviour> {
public:
private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CTutorialTrigger> kAttributes;
    void Show();

    RWS::CEventId m_Msg_Trigger;
    const char* mp_bodyText = nullptr;
    SpokenCue m_voice;
};

}  // namespace Triggers
