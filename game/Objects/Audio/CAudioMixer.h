// Fades to a mixer, and back to the one before. Without its flag for that it does neither.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Audio {

class CAudioMixer : public RWS::Entity<CAudioMixer, CBaseBehaviour> {
public:
    void HandleEvents(RWS::CMsg& msg) override;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CAudioMixer> kAttributes;
    void Activate();
    void Deactivate();

    RWS::CEventId mActivate, mDeactivate;
    const char* mMixerName = nullptr;
    bool mRestoreOldMixer = true;
};

}  // namespace Audio
