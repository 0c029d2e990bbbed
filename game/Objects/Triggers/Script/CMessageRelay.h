// Hands one message on to up to ten others: to all, to one after the other, or to one by chance; at once or later.
//
// It acts only while it is enabled and its condition holds; otherwise a running delay stands still. What arrives during
// a delay is relayed together at its end. In turn and by chance, no message is sent twice in a row. With a delay a
// relay may send its own trigger, which makes it a clock.
#pragma once

#include "game/PersistantData/SavedState.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/System/mainloop/MainLoop.h"

namespace Triggers {

class CMessageRelay : public RWS::Entity<CMessageRelay, CBaseBehaviour> {
public:
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

private:
    static constexpr int kSlots = 10;
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CMessageRelay> kAttributes;

    void Enable();
    void Disable();
    bool MayAct() const;
    void HandleTrigger();
    void HandleDelayTick(const RWS::MainLoop::sUpdateData& frame);
    void SetDelaying(bool delaying);
    void RelayMessages();
    void Broadcast();
    void RandomShuffle();

    RWS::CEventId m_Msg_Trigger, m_Msg_Broadcast[kSlots];
    RWS::CEventId mEnableEvent, mDisableEvent;
    const char *mDataName = nullptr, *mDataExpression = nullptr;
    unsigned m_MaxActivations = 0;  // 0: no limit
    float m_Delay = 0;              // seconds
    bool mSequential = false, mPickRandom = false;
    bool mResetDelayOnTrigger = false, mCancelTriggerOnDisable = false;

    bool mActive = true;
    unsigned m_NumActivations = 0;
    Settings::SavedState m_savedActive{*this, "_TempActive"}, m_savedNumActivations{*this, "_TempNumActivations"};

    bool m_IsDelaying = false;
    float m_ElapsedDelayTime = 0;
    unsigned mTriggerCount = 0;  // activations that wait
    int mLastPick = -1;
    int m_nestedRuns = 0;
    bool m_inRing = false;  // it leads back to itself without end
};

}  // namespace Triggers
