// Asks for one of the player's inputs in every running tick, and sends a message when it is pressed.
//
// What is held already when the asking begins, or begins again, counts only after it was let go.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Triggers {

class ButtonTrigger : public CBaseBehaviour {
public:
    ButtonTrigger();
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

protected:
    virtual void FillInMessage(RWS::CMsg&) {}

private:
    static const RWS::ClassId kClassId;
    static const RWS::Attribute<ButtonTrigger> kAttributes[];
    void Enable() { mActive = true; }
    void Disable() { mActive = false; }
    void SetPlayerControl(RWS::CMsg& msg);
    void Poll();

    RWS::CEventId m_Event, m_TestEvent, mEnableEvent, mDisableEvent, m_enablePlayerControl;
    bool mActive = true, mPlayerControlEnabled = true;
    bool mDebounce = true;  // it has to be let go first
};

}  // namespace Triggers
