// A locator without a place. Levels may hold it, but it has never played anything.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Audio {

class CAudioLocatorBehaviour2D : public CBaseBehaviour {
public:
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

private:
    static const RWS::ClassId kClassId;
    static const RWS::Attribute<CAudioLocatorBehaviour2D> kAttributes[];
    void Start();

    RWS::CEventId mStartEvent, mStopEvent;
    const char* mAudioCue = nullptr;
    float mMinVolDist = 0, mMaxVolDist = 0;
};

}  // namespace Audio
