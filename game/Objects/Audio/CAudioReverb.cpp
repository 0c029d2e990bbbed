#include "game/Objects/Audio/CAudioReverb.h"

#include "game/Objects/Zone/ZoneMsg.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Audio/Core/System.h"
#include "game/System/Audio/Manager.h"

namespace Audio {

const RWS::ClassId CAudioReverb::kClassId = RWS::CClassFactory::Registrar<CAudioReverb>("CAudioReverb");

const RWS::AttributeTable<CAudioReverb> CAudioReverb::kAttributes = {
    {0, &CAudioReverb::mStartEvent, &CAudioReverb::Start},
    {1, &CAudioReverb::mStopEvent, &CAudioReverb::Deactivate},
    {2, RWS::TextOrNull<&CAudioReverb::mPresetName>},
    {3, &CAudioReverb::mTriggerOnZoneCreate},
    {ZoneMsg::ZoneActivate},  // answered below, beside a start message of the same name
};

void CAudioReverb::HandleEvents(RWS::CMsg& msg) {
    RWS::AnswerMsg(*this, msg, kAttributes);
    if (mTriggerOnZoneCreate && msg == ZoneMsg::ZoneActivate) Activate(false);
}

void CAudioReverb::Activate(bool direct) {
    System& system = *System::GetInstance();
    // A box tells of each player who enters: the second mustn't make it take its own preset for the one to go back to.
    if (system.GetSelectedReverb() != system.FindReverbPreset(mPresetName)) {
        system.GetFMODSystem()->getReverbProperties(&mPrevSettings);
        mPrevPreset = system.GetSelectedReverb();
        mWasActivated = true;
    }
    if (direct) {
        system.SetReverb(mPresetName);
    } else {
        Manager::Instance()->SetReverb(mPresetName);
    }
}

void CAudioReverb::Deactivate() {
    System& system = *System::GetInstance();
    if (mPrevPreset) {
        system.SetReverbPreset(mPrevPreset, true);
    } else if (mWasActivated) {
        system.SetReverb(nullptr);  // ends a fade
        system.GetFMODSystem()->setReverbProperties(&mPrevSettings);
    }
}

}  // namespace Audio
