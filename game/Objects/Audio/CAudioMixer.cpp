/*
 * Turns two messages into a change of mixer and its undoing, and leaves it to the audio manager to
 * remember the mixer to return to.
 */
#include "game/Objects/Audio/CAudioMixer.h"

#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Audio/Manager.h"

namespace Audio {

const RWS::ClassId CAudioMixer::kClassId = RWS::CClassFactory::Registrar<CAudioMixer>("CAudioMixer");

const RWS::AttributeTable<CAudioMixer> CAudioMixer::kAttributes = {
    {0, &CAudioMixer::mActivate, &CAudioMixer::Activate},
    {1, &CAudioMixer::mDeactivate, &CAudioMixer::Deactivate},
    {2, RWS::TextOrNull<&CAudioMixer::mMixerName>},
    {3, &CAudioMixer::mRestoreOldMixer},
};

void CAudioMixer::HandleEvents(RWS::CMsg& msg) {
    // The name is tested here for both messages, so Activate can use it without a check of its
    // own.
    if (mRestoreOldMixer && mMixerName) RWS::AnswerMsg(*this, msg, kAttributes);
}

// Activated twice, it must not take its own mixer for the one to go back to.
void CAudioMixer::Activate() {
    Manager& audio = *Manager::Instance();
    // The comparison is made before the switch: it is true the first time and false when this
    // mixer is already the current one.
    audio.ApplyMixerSettings(mMixerName, audio.GetCurrentMixer() != audio.GetMixerSettings(mMixerName));
}

void CAudioMixer::Deactivate() { Manager::Instance()->RestoreMixerSettings(); }

}  // namespace Audio
