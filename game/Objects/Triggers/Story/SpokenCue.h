// The voice that goes with a text: played by the zone, from no place, with subtitles.
#pragma once

#include "game/QuorveFrameWork/Entities/CAttributeHandler.h"
#include "game/System/Audio/EventSource.h"

namespace Triggers {

class SpokenCue {
public:
    void Read(const RWS::CAttributeCommand& name) { mAudioCue = name.GetAs_String(); }
    void Play(CZone* zone);  // nothing without a name

private:
    const char* mAudioCue = nullptr;
    RWS::WeakPtr<Audio::EventSource> mSoundHandle;  // the last one
};

}  // namespace Triggers
