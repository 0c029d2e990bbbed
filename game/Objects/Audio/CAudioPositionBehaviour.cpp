/*
 * Moves a number in a straight line from a start to an end over a given time and sends it out at
 * each step. A trigger message picks one of two targets and calls MoveTo, which either jumps at
 * once or sets up the move; the running tick then carries it on through Update until no time is
 * left. A new trigger replaces a move that is still under way.
 */
#include "game/Objects/Audio/CAudioPositionBehaviour.h"

#include <algorithm>

#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"

namespace Audio {

const RWS::ClassId CAudioPositionBehaviour::kClassId =
    RWS::CClassFactory::Registrar<CAudioPositionBehaviour>("CAudioPositionBehaviour");

const RWS::AttributeTable<CAudioPositionBehaviour> CAudioPositionBehaviour::kAttributes = {
    {0, &CAudioPositionBehaviour::mAudioMsg, "RwReal*"},
    {1, &CAudioPositionBehaviour::mFirstTrigger, &CAudioPositionBehaviour::MoveToFirst},
    {2, RWS::Into<&CAudioPositionBehaviour::mFirst, &PosData::start>},
    {3, RWS::Into<&CAudioPositionBehaviour::mFirst, &PosData::end>},
    {4, RWS::Into<&CAudioPositionBehaviour::mFirst, &PosData::interpolationTime>},
    {5, &CAudioPositionBehaviour::mSecondTrigger, &CAudioPositionBehaviour::MoveToSecond},
    {6, RWS::Into<&CAudioPositionBehaviour::mSecond, &PosData::start>},
    {7, RWS::Into<&CAudioPositionBehaviour::mSecond, &PosData::end>},
    {8, RWS::Into<&CAudioPositionBehaviour::mSecond, &PosData::interpolationTime>},
    {9, &CAudioPositionBehaviour::mGlobal},
    {RWS::iMsgRunningTick, &CAudioPositionBehaviour::Tick},
};

static void SendGlobalSoundPosition(float value) { RWS::SendMsg("SetGlobalSoundPosition", &value); }

// The global position would otherwise keep the last value sent after this entity is gone.
CAudioPositionBehaviour::~CAudioPositionBehaviour() {
    if (mGlobal) SendGlobalSoundPosition(0);
}

void CAudioPositionBehaviour::HandleEvents(RWS::CMsg& msg) { RWS::AnswerMsgAll(*this, msg, kAttributes); }

void CAudioPositionBehaviour::Tick(const RWS::MainLoop::sUpdateData& frame) { Update(frame.FrameTick); }

void CAudioPositionBehaviour::MoveTo(const PosData& target) {
    // A negative start goes on from the present value, even in the middle of a move, so there is
    // no jump.
    mStartValue = target.start < 0 ? mCurrValue : target.start;
    mEndValue = target.end;
    mTotalTime = mInterpolationTime = target.interpolationTime;
    // A time of zero or less ends the move here, which also keeps Update from dividing by zero.
    mInterpolating = mTotalTime > 0;
    if (mInterpolating) return;
    mCurrValue = mEndValue;
    SendValue(mCurrValue);
}

void CAudioPositionBehaviour::Update(float seconds) {
    if (!mInterpolating) return;
    mInterpolationTime -= seconds;
    // The share of the move still ahead. Without the lower limit, a tick longer than the time left
    // would carry the value past its end.
    const float left = std::max(mInterpolationTime / mTotalTime, 0.f);
    mInterpolating = left > 0;
    // From 0 to 1 in 2 seconds, a first tick of 0.5 leaves 1.5 / 2 = 0.75 and gives 0.25. In the
    // last tick the share is 0, which gives the end value itself.
    mCurrValue = mStartValue * left + mEndValue * (1 - left);
    SendValue(mCurrValue);
}

void CAudioPositionBehaviour::SendValue(float value) {
    RWS::SendMsg(mAudioMsg, &value);
    if (mGlobal) SendGlobalSoundPosition(value);
}

}  // namespace Audio
