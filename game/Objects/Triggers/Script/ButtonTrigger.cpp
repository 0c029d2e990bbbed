/*
 * Polls an input by message and turns its state into single presses. Each running tick sends
 * m_TestEvent as a question, reads the answer from the same message, and sends m_Event when the
 * input goes from released to held. mDebounce carries the held state from one tick to the next.
 */
#include "game/Objects/Triggers/Script/ButtonTrigger.h"

#include "game/Objects/Triggers/InputInMsg.h"
#include "game/QuorveFrameWork/DesignerDebug/DesignerDebug.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"

namespace Triggers {

const RWS::ClassId ButtonTrigger::kClassId = RWS::CClassFactory::Registrar<ButtonTrigger>("ButtonTrigger");

const RWS::AttributeTable<ButtonTrigger> ButtonTrigger::kAttributes = {
    {0, &ButtonTrigger::m_TestEvent},
    {1, &ButtonTrigger::m_Event},
    {2, &ButtonTrigger::mActive},
    {3, &ButtonTrigger::mEnableEvent, &ButtonTrigger::Enable},
    {4, &ButtonTrigger::mDisableEvent, &ButtonTrigger::Disable},
    {RWS::iMsgRunningTick, &ButtonTrigger::Poll},
    {"EnablePlayerControl", &ButtonTrigger::SetPlayerControl, "bool*"},
};

void ButtonTrigger::HandleEvents(RWS::CMsg& msg) { RWS::AnswerMsgAll(*this, msg, kAttributes); }

// Cameras and scripts give the control back without a payload.
void ButtonTrigger::SetPlayerControl(RWS::CMsg& msg) {
    mPlayerControlEnabled = !msg.pData || *static_cast<const bool*>(msg.pData);
}

void ButtonTrigger::Poll() {
    if (!mActive || !mPlayerControlEnabled) {
        // Counts as held while nobody asks, so that a press that began meanwhile isn't reported
        // afterwards.
        mDebounce = true;
        return;
    }
    RWS::CMsg question(m_TestEvent);
    RWS::SendMsg(question);
    // Answers of yes, no, yes, yes from the start send only at the third: the first finds
    // mDebounce still true.
    const bool wasHeld = std::exchange(mDebounce, IsPressed(question));
    if (wasHeld || !mDebounce) return;
    RWS::CMsg press(m_Event);
    FillInMessage(press);
    RWS::SendMsg(press);
    DesignerDebug::Output(DesignerDebug::Blue, "ButtonBoxTrigger[%s]: Sends %s", GetDebugName(), m_Event.GetName());
}

}  // namespace Triggers
