/*
 * Counts one message up to a target and answers with another. HandleTrigger raises the count, lets
 * a derived class react in OnCounted, and only then compares it with the target.
 * HandleCountReached sends and then starts over, with mSending guarding against a chain of
 * messages that comes back during the send.
 */
#include "game/Objects/Triggers/Script/CCounter.h"

#include "game/QuorveFrameWork/DesignerDebug/DesignerDebug.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Core/Debug.h"

namespace Triggers {

const RWS::ClassId CCounter::kClassId = RWS::CClassFactory::Registrar<CCounter>("CCounter");

const RWS::AttributeTable<CCounter> CCounter::kAttributes = {
    {0, &CCounter::m_Msg_Trigger, &CCounter::HandleTrigger},
    {1, &CCounter::m_Msg_OnCountReached},
    {2, &CCounter::m_Msg_Reset, &CCounter::HandleReset},
    {3, &CCounter::m_CountTarget},
    {4, &CCounter::m_OnceOnly},
};

void CCounter::HandleAttributes(const RWS::CAttributePacket& packet) { ReadCounter(packet, kClassId); }

// A derived class passes its own id, so that these attributes are read from its section and the
// log shows its name.
void CCounter::ReadCounter(const RWS::CAttributePacket& packet, RWS::ClassId section) {
    CBaseBehaviour::HandleAttributes(packet);
    RWS::ReadAttributes(*this, packet, section, kAttributes);
    m_kind = section;
}

void CCounter::HandleTrigger() {
    if (!mActive) return;
    DesignerDebug::Message("%s[%s]: Count %i/%i", m_kind, GetDebugName(), m_NumTriggersSinceReset, m_CountTarget);
    ++m_NumTriggersSinceReset;
    OnCounted();
    // Not just equal: a derived class may restore a count that is at the target already.
    if (m_NumTriggersSinceReset >= m_CountTarget) HandleCountReached();
}

void CCounter::HandleCountReached() {
    DesignerDebug::Message("%s[%s]: CountReached", m_kind, GetDebugName());
    if (mSending) {
        RWS_WARNING(m_kind << " (trigger=" << m_Msg_Trigger.GetName() << ") ultimatly triggers itself, "
                           << m_Msg_OnCountReached.GetName() << " was NOT resent.");
    } else {
        mSending = true;
        Send(m_Msg_OnCountReached);
        mSending = false;
    }
    if (m_OnceOnly) mActive = false;
    // Zeroed after the send, so what is counted during it doesn't carry over into the next round.
    m_NumTriggersSinceReset = 0;
}

void CCounter::Send(const RWS::CEventId& message) const {
    if (!message) return;
    DesignerDebug::Output(DesignerDebug::Blue, "%s[%s]: Sends %s", m_kind, GetDebugName(), message.GetName());
    RWS::SendMsg(message);
}

void CCounter::HandleReset() {
    m_NumTriggersSinceReset = 0;
    mActive = true;
    OnReset();
    DesignerDebug::Message("%s[%s]: Reset", m_kind, GetDebugName());
}

}  // namespace Triggers
