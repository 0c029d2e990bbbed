// Moves a value for the parameters of sounds to one of two targets, and sends it in each tick on the way: to locators,
// and to all that plays if it is global.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Audio {

class CAudioPositionBehaviour : public RWS::Entity<CAudioPositionBehaviour, CBaseBehaviour> {
public:
    ~CAudioPositionBehaviour() override;
    void HandleEvents(RWS::CMsg& msg) override;
    void Update(float seconds);
    void SendValue(float value);

private:
    struct PosData {
        float start = -1;  // negative: where the value is
        float end = 0, interpolationTime = 0;
    };

    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CAudioPositionBehaviour> kAttributes;
    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void MoveToFirst() { MoveTo(mFirst); }
    void MoveToSecond() { MoveTo(mSecond); }
    void MoveTo(const PosData& target);

    RWS::CEventId mAudioMsg, mFirstTrigger, mSecondTrigger;
    PosData mFirst, mSecond;
    bool mGlobal = false, mInterpolating = false;
    float mTotalTime = 0, mInterpolationTime = 0;  // of the move, and what is left of it
    float mStartValue = 0, mEndValue = 0, mCurrValue = 0;
};

}  // namespace Audio
