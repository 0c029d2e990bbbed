#include "game/Objects/Audio/CAudioReverb.h"

#include "game/Objects/Zone/ZoneMsg.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Audio/Core/System.h"
#include "game/System/Audio/Manager.h"

namespace Audio {

const RWS::ClassId CAudioReverb::kClassId = RWS::CClassFactory::Registrar<CAudioReverb>("CAudioReverb");

const RWS::Attribute<CAudioReverb> CAudioReverb::kAttributes[] = {
    {0, &CAudioReverb::mStartEvent, &CAudioReverb::Start},
    {1, &CAudioReverb::mStopEvent, &CAudioReverb::Deactivate},
    {2, RWS::TextOrNull<&CAudioReverb::mPresetName>},
    {3, &CAudioReverb::mTriggerOnZoneCreate},
};

CAudioReverb::CAudioReverb() { LinkMsg(ZoneMsg::ZoneActivate); }

void CAudioReverb::HandleAttributes(const RWS::CAttributePacket& packet) {
    CBaseBehaviour::HandleAttributes(packet);
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
}

void CAudioReverb::HandleEvents(RWS::CMsg& msg) {
    RWS::AnswerMsg(*this, msg, kAttributes);
    if (mTriggerOnZoneCreate && msg == ZoneMsg::ZoneActivate) Activate(false);
}

void CAudioReverb::Activate(bool direct) {
    System& system = *System::GetInstance();
    system.GetFMODSystem()->getReverbProperties(&mPrevSettings);
    mPrevPreset = system.GetSelectedReverb();
    mWasActivated = true;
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
