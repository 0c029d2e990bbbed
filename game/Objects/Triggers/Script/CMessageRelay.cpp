/*
 * Relays a trigger message to the slots of m_Msg_Broadcast. HandleTrigger counts each accepted
 * trigger in mTriggerCount and either relays at once or starts a delay, whose ticks lead to the
 * same RelayMessages. That takes all waiting triggers and calls Broadcast once for each, within
 * the limit of activations. Sending may lead back into this object, so state is updated before
 * messages go out.
 */
#include "game/Objects/Triggers/Script/CMessageRelay.h"

#include "game/PersistantData/Expressions.h"
#include "game/QuorveFrameWork/DesignerDebug/DesignerDebug.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/misc/Rand.h"

namespace Triggers {

// Switching comes first: one message may enable a relay and set it off.
const RWS::ClassId CMessageRelay::kClassId = RWS::CClassFactory::Registrar<CMessageRelay>("CMessageRelay");

const RWS::AttributeTable<CMessageRelay> CMessageRelay::kAttributes = {
    {14, &CMessageRelay::mEnableEvent, &CMessageRelay::Enable},
    {15, &CMessageRelay::mDisableEvent, &CMessageRelay::Disable},
    {0, &CMessageRelay::m_Msg_Trigger, &CMessageRelay::HandleTrigger},
    {1, 10, RWS::Elements<&CMessageRelay::m_Msg_Broadcast, 1>},
    {11, RWS::TextOrNull<&CMessageRelay::mDataName>},
    {12, RWS::TextOrNull<&CMessageRelay::mDataExpression>},
    {13, &CMessageRelay::mActive},
    {16, &CMessageRelay::m_Delay},
    {17, &CMessageRelay::m_MaxActivations},
    {18, &CMessageRelay::mPickRandom},
    {19, &CMessageRelay::mResetDelayOnTrigger},
    {20, &CMessageRelay::mCancelTriggerOnDisable},
    {21, &CMessageRelay::mSequential},
    {22, RWS::Into<&CMessageRelay::m_savedActive>},
    {23, RWS::Into<&CMessageRelay::m_savedNumActivations>},
    {RWS::iMsgRunningTick, &CMessageRelay::HandleDelayTick, RWS::kAtTimes},
};

void CMessageRelay::HandleAttributes(const RWS::CAttributePacket& packet) {
    Entity::HandleAttributes(packet);
    // Both: in turn, in an order that chance chooses once.
    if (mSequential && std::exchange(mPickRandom, false)) RandomShuffle();
}

// Empty slots are shuffled too; Broadcast passes over them.
void CMessageRelay::RandomShuffle() {
    for (RWS::CEventId& slot : m_Msg_Broadcast) std::swap(slot, m_Msg_Broadcast[RWS::Rand() % kSlots]);
}

// Brings back what Enable, Disable and RelayMessages have written. A running delay and its waiting
// triggers aren't written.
void CMessageRelay::PostCreate(const RWS::CAttributePacket*) {
    m_savedActive.Restore(mActive);
    m_savedNumActivations.Restore(m_NumActivations);
}

void CMessageRelay::HandleEvents(RWS::CMsg& msg) { RWS::AnswerMsgAll(*this, msg, kAttributes); }

void CMessageRelay::Enable() {
    DesignerDebug::Message("CMessageRelay[%s]: Enable", GetDebugName());
    mActive = true;
    m_savedActive.Write(mActive);
}

void CMessageRelay::Disable() {
    DesignerDebug::Message("CMessageRelay[%s]: Disable", GetDebugName());
    mActive = false;
    m_savedActive.Write(mActive);
    // Without mCancelTriggerOnDisable the delay keeps its elapsed time and its triggers, and goes
    // on after Enable.
    if (!m_IsDelaying || !mCancelTriggerOnDisable) return;
    DesignerDebug::Message("CMessageRelay[%s]: Trigger Cancelled On Disable ", GetDebugName());
    SetDelaying(false);
    // Otherwise the cancelled triggers would be relayed along with the next one.
    mTriggerCount = 0;
}

bool CMessageRelay::MayAct() const {
    return mActive && PersistantData::EvaluateCondition(mDataName, mDataExpression, Settings::sc_containerDataTriggers);
}

void CMessageRelay::HandleTrigger() {
    if (!MayAct()) return;
    DesignerDebug::Output(DesignerDebug::Green, "CMessageRelay[%s]: Recieve %s", GetDebugName(),
                          m_Msg_Trigger.GetName());
    ++mTriggerCount;
    // With a delay of 2 seconds and triggers at 0 and 1, both are relayed at 2, or at 3 if
    // mResetDelayOnTrigger is set.
    if (m_IsDelaying) {
        if (!mResetDelayOnTrigger) return;
        DesignerDebug::Message("CMessageRelay[%s]: ReTriggered while delaying - reset timer", GetDebugName());
        m_ElapsedDelayTime = 0;
    } else if (m_Delay > 0) {
        SetDelaying(true);
    } else {
        RelayMessages();
    }
}

void CMessageRelay::SetDelaying(bool delaying) {
    m_IsDelaying = delaying;
    m_ElapsedDelayTime = 0;
    // The tick is linked only as long as a delay runs.
    SetLinked(RWS::iMsgRunningTick, delaying);
}

void CMessageRelay::HandleDelayTick(const RWS::MainLoop::sUpdateData& frame) {
    if (!m_IsDelaying || !MayAct()) return;
    m_ElapsedDelayTime += frame.FrameTick;
    if (m_ElapsedDelayTime < m_Delay) return;
    // Has to come before the relaying: a relay that sends its own trigger must find the delay
    // ended, or the trigger would be counted without starting a new one.
    SetDelaying(false);
    RelayMessages();
}

void CMessageRelay::RelayMessages() {
    constexpr int kDeepestRun = 100;
    RWS_ASSERT(mTriggerCount, "RelayMessages called but mTriggerCount is zero.");
    // Taken before the first send, which may lead back here.
    unsigned waiting = std::exchange(mTriggerCount, 0);
    // Counts how deep the sends have led back here. At the hundredth level m_inRing stops the
    // rounds of all levels, and what still waits in them is dropped; the outermost run clears it
    // again.
    if (++m_nestedRuns == kDeepestRun) {
        RWS_WARNING("CMessageRelay (trigger=" << m_Msg_Trigger.GetName() << ") is part of a ring of relays.");
        m_inRing = true;  // until all runs have ended: a ring that forks would still take for ever
    }
    for (; waiting > 0 && !m_inRing; --waiting) {
        // With a limit of 3 and 5 triggers waiting, three are relayed; the fourth round gives up
        // the trigger message, and the last two are dropped.
        if (m_MaxActivations && m_NumActivations >= m_MaxActivations) {
            ReplaceLinkedMsg(m_Msg_Trigger, nullptr);
            break;
        }
        m_savedNumActivations.Write(++m_NumActivations);
        Broadcast();
    }
    if (--m_nestedRuns == 0) m_inRing = false;
}

void CMessageRelay::Broadcast() {
    const bool onlyOne = mSequential || mPickRandom;
    // When all are sent, mLastPick stays -1 and the slots go out from 0 to 9. In turn, with slots
    // 0 to 2 filled and 2 sent last, the search starts at 3, passes the empty ones and wraps round
    // to 0.
    const int start = mPickRandom ? RWS::Rand() : mLastPick + 1;
    for (int tried = 0; tried < kSlots; ++tried) {
        int slot = (start + tried) % kSlots;
        if (onlyOne && slot == mLastPick) slot = (slot + 1) % kSlots;
        const RWS::CEventId& message = m_Msg_Broadcast[slot];
        const bool triggersItself = m_Delay <= 0 && message == m_Msg_Trigger;
        RWS_ASSERT(!triggersItself,
                   "CMessageRelay (trigger=" << message.GetName() << ") triggers itself with no delay period.");
        if (triggersItself || !message) continue;
        DesignerDebug::Output(DesignerDebug::Blue, "CMessageRelay[%s]: Sends %s", GetDebugName(), message.GetName());
        // Noted before the send, since a nested run must already see this pick, and its own pick
        // must not be overwritten afterwards.
        if (onlyOne) mLastPick = slot;
        RWS::SendMsg(message);
        if (onlyOne) return;
    }
}

}  // namespace Triggers
