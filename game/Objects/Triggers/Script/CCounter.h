// Counts a message, and sends another when the count has reached its target; then it begins again at 0.
//
// One that counts only once is armed again by its reset. What it sends may lead back to it, but isn't sent again
// meanwhile.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Triggers {

class CCounter : public RWS::Entity<CCounter, CBaseBehaviour> {
public:
    void HandleAttributes(const RWS::CAttributePacket& packet) override;

protected:
    void ReadCounter(const RWS::CAttributePacket& packet, RWS::ClassId section);
    void Send(const RWS::CEventId& message) const;
    virtual void OnCounted() {}  // before the target is looked at
    virtual void OnReset() {}

    unsigned m_NumTriggersSinceReset = 0;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CCounter> kAttributes;
    void HandleTrigger();
    void HandleCountReached();
    void HandleReset();

    RWS::CEventId m_Msg_Trigger, m_Msg_OnCountReached, m_Msg_Reset;
    unsigned m_CountTarget = 2;
    bool m_OnceOnly = false;
    bool mActive = true, mSending = false;
    const char* m_kind = "";  // for the designers' log
};

}  // namespace Triggers
