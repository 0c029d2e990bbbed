// A locator without a place. Levels may hold it, but it has never played anything.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Audio {

class CAudioLocatorBehaviour2D : public RWS::Entity<CAudioLocatorBehaviour2D, CBaseBehaviour> {
public:
private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CAudioLocatorBehaviour2D> kAttributes;
    void Start();

    RWS::CEventId mStartEvent, mStopEvent;
    const char* mAudioCue = nullptr;
    float mMinVolDist = 0, mMaxVolDist = 0;
};

}  // namespace Audio
