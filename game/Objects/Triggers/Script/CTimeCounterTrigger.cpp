/*
 * Counts seconds down in the running tick and sends a message at the end. Two things let it run:
 * the link to the tick, which Activate and Deactivate switch, and mActive, which a reset may clear
 * and Activate sets. A time of 0 or less in mDelay also marks a countdown that is over, until
 * HandleReset fills it again.
 */
#include "game/Objects/Triggers/Script/CTimeCounterTrigger.h"

#include "game/PersistantData/SaveDataValue.h"
#include "game/QuorveFrameWork/DesignerDebug/DesignerDebug.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Triggers {

const RWS::ClassId CTimeCounterTrigger::kClassId =
    RWS::CClassFactory::Registrar<CTimeCounterTrigger>("CTimeCounterTrigger");

const RWS::AttributeTable<CTimeCounterTrigger> CTimeCounterTrigger::kAttributes = {
    {0, &CTimeCounterTrigger::m_Msg_OnCountReached},
    {1, &CTimeCounterTrigger::m_Msg_Reset, &CTimeCounterTrigger::HandleReset},
    {2, &CTimeCounterTrigger::m_Msg_Activate, &CTimeCounterTrigger::Activate},
    {3, &CTimeCounterTrigger::m_Msg_Deactivate, &CTimeCounterTrigger::Deactivate},
    {4, &CTimeCounterTrigger::m_CountTarget},
    {5, &CTimeCounterTrigger::m_OnceOnly},
    {6, &CTimeCounterTrigger::ReadRuns},
    {7, &CTimeCounterTrigger::mStopOnReset},
    {8, RWS::TextOrNull<&CTimeCounterTrigger::mDataName>},
    {9, &CTimeCounterTrigger::mDataValue},
    {RWS::iMsgRunningTick, &CTimeCounterTrigger::Tick, RWS::kAtTimes},
};

// A false value changes nothing here; the tick is then left to Activate.
void CTimeCounterTrigger::ReadRuns(const RWS::CAttributeCommand& command) {
    if (command.GetAs_bool()) SetLinked(RWS::iMsgRunningTick, true);
}

void CTimeCounterTrigger::HandleEvents(RWS::CMsg& msg) { RWS::AnswerMsgAll(*this, msg, kAttributes); }

void CTimeCounterTrigger::Tick(const RWS::MainLoop::sUpdateData& frame) {
    if (!mActive || mDelay <= 0) return;
    mDelay -= frame.FrameTick;
    // Reached once: from 1 second, ticks of 0.4 leave 0.6, 0.2 and -0.2, and later ticks return
    // above.
    if (mDelay <= 0) HandleCountReached();
}

void CTimeCounterTrigger::HandleReset() {
    mDelay = m_CountTarget;
    // PostCreate resets too, so with mStopOnReset even a countdown that the data starts waits for
    // Activate.
    if (mStopOnReset) mActive = false;
    DesignerDebug::Message("CCounterAdv[%s]: Reset", GetDebugName());
}

void CTimeCounterTrigger::Activate() {
    SetLinked(RWS::iMsgRunningTick, true);
    mActive = true;
}

// Without a name there is no condition. A flag that can't be read fails, even if the wanted value
// is false.
bool CTimeCounterTrigger::DataOk() const {
    bool value = false;
    return !mDataName || (Settings::GetSaveDataValue(Settings::sc_containerDataTriggers, mDataName, value,
                                                     PersistantData::ESDG_Full) &&
                          value == mDataValue);
}

void CTimeCounterTrigger::HandleCountReached() {
    if (!DataOk()) return;
    DesignerDebug::Message("CEnemyCounter[%s]: CountReached", GetDebugName());
    if (m_Msg_OnCountReached) {
        RWS::SendMsg(m_Msg_OnCountReached);
        DesignerDebug::Output(DesignerDebug::Blue, "CEnemyCounter[%s]: Sends %s", GetDebugName(),
                              m_Msg_OnCountReached.GetName());
    }
    // The tick is unlinked, so a reset alone refills the time but doesn't start it. If DataOk has
    // failed, this isn't reached and a reset is enough.
    if (m_OnceOnly) Deactivate();
}

}  // namespace Triggers
