// Asks for one of the player's inputs in every running tick, and sends a message when it is pressed.
//
// What is held already when the asking begins, or begins again, counts only after it was let go.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Triggers {

class ButtonTrigger : public RWS::Entity<ButtonTrigger, CBaseBehaviour> {
public:
    void HandleEvents(RWS::CMsg& msg) override;

protected:
    virtual void FillInMessage(RWS::CMsg&) {}

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<ButtonTrigger> kAttributes;
    void Enable() { mActive = true; }
    void Disable() { mActive = false; }
    void SetPlayerControl(RWS::CMsg& msg);
    void Poll();

    RWS::CEventId m_Event, m_TestEvent, mEnableEvent, mDisableEvent;
    bool mActive = true, mPlayerControlEnabled = true;
    bool mDebounce = true;  // it has to be let go first
};

}  // namespace Triggers
