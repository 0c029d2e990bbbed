// Plays a cue at its place, on the television and on the first remote. The zone plays it: it outlasts the locator.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/System/Audio/EventSource.h"

namespace Audio {

class CAudioLocatorBehaviour : public RWS::Entity<CAudioLocatorBehaviour, CBaseBehaviour> {
public:
    void HandleEvents(RWS::CMsg& msg) override;
    virtual void StartSound();
    EventSource* StartSound(const char* cue, Channel::Type channel);
    void StopSound();

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CAudioLocatorBehaviour> kAttributes;
    void Start() { StartSound(); }
    void StartCue(const char* cue, Channel::Type channel, RWS::WeakPtr<EventSource>& handle);
    void Enable() { mEnabled = true; }
    void Disable() { mEnabled = false; }
    void SetControlValue(RWS::CMsg& msg);

    RWS::CEventId mStartEvent, mStopEvent, mEnableTrigger, mDisableTrigger, mSetPositionMsg;
    bool mEnabled = true, mTriggerOnZoneChange = false;
    const char *mTVAudioCue = nullptr, *mWiiMoteAudioCue = nullptr;
    RWS::WeakPtr<EventSource> mTVAudioHandle, mWiiMoteAudioHandle;  // the last that were started
};

// The same under a second name.
class CPlayerAudioLocatorBehaviour : public CAudioLocatorBehaviour {
    static const RWS::ClassId kClassId;
};

}  // namespace Audio
