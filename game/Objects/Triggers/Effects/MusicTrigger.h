// Fades over to a piece of music, and ends it. It never stops any other.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Triggers {

class MusicTrigger : public RWS::Entity<MusicTrigger, CBaseBehaviour> {
public:
    void HandleEvents(RWS::CMsg& msg) override;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<MusicTrigger> kAttributes;
    void Play();
    void Stop();

    const char* mName = nullptr;
    RWS::CEventId mTriggerEvent, mStopEvent;
    float mFadeoutTime = 1, mStopFadeoutTime = 1;  // seconds
};

}  // namespace Triggers
