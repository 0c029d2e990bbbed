// Switches the reverb to a preset, and back to what it was before.
//
// Its start message always switches; the activation of a zone only while no preset has been in force yet.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "platform/sound/types.h"

namespace Audio {

struct ReverbPreset;

class CAudioReverb : public RWS::Entity<CAudioReverb, CBaseBehaviour> {
public:
    void HandleEvents(RWS::CMsg& msg) override;
    virtual void Activate(bool direct);
    virtual void Deactivate();

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CAudioReverb> kAttributes;
    void Start() { Activate(true); }

    RWS::CEventId mStartEvent, mStopEvent;
    const char* mPresetName = nullptr;
    bool mTriggerOnZoneCreate = true;
    bool mWasActivated = false;
    FMOD_REVERB_PROPERTIES mPrevSettings{};
    ReverbPreset* mPrevPreset = nullptr;  // null: the reverb was off
};

}  // namespace Audio
