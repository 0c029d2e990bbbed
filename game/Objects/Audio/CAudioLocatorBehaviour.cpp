/*
 * Starts and stops up to two cues on request, one on a free channel and one on the first remote's.
 * Messages arrive in HandleEvents, which answers them through the attribute table and then looks
 * at the zone's activation itself. Starting runs through StartCue for each cue, and the zone that
 * plays it gives back a source, kept in a weak handle. Stopping and setting the value work on
 * those handles, so they reach only the last sound started for each cue.
 */
#include "game/Objects/Audio/CAudioLocatorBehaviour.h"

#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/QuorveFrameWork/Messages/Payload.h"

namespace Audio {

const RWS::ClassId CAudioLocatorBehaviour::kClassId =
    RWS::CClassFactory::Registrar<CAudioLocatorBehaviour>("CAudioLocatorBehaviour");

const RWS::ClassId CPlayerAudioLocatorBehaviour::kClassId =
    RWS::CClassFactory::Registrar<CPlayerAudioLocatorBehaviour>("CPlayerAudioLocatorBehaviour");

const RWS::AttributeTable<CAudioLocatorBehaviour> CAudioLocatorBehaviour::kAttributes = {
    {0, &CAudioLocatorBehaviour::mStartEvent, &CAudioLocatorBehaviour::Start},
    {1, &CAudioLocatorBehaviour::mStopEvent, &CAudioLocatorBehaviour::StopSound},
    {2, RWS::TextOrNull<&CAudioLocatorBehaviour::mTVAudioCue>},
    {3, RWS::TextOrNull<&CAudioLocatorBehaviour::mWiiMoteAudioCue>},
    {4, &CAudioLocatorBehaviour::mEnableTrigger, &CAudioLocatorBehaviour::Enable},
    {5, &CAudioLocatorBehaviour::mDisableTrigger, &CAudioLocatorBehaviour::Disable},
    {7, &CAudioLocatorBehaviour::mSetPositionMsg, &CAudioLocatorBehaviour::SetControlValue, "RwReal*"},
    {8, &CAudioLocatorBehaviour::mTriggerOnZoneChange},
    {ZoneMsg::ZoneActivate},  // answered below, beside a start message of the same name
};

void CAudioLocatorBehaviour::HandleEvents(RWS::CMsg& msg) {
    RWS::AnswerMsg(*this, msg, kAttributes);
    // Comes after the table, so a change that the same message made to mEnabled already counts.
    if (mTriggerOnZoneChange && msg == ZoneMsg::ZoneActivate) StartSound();
}

void CAudioLocatorBehaviour::StartSound() {
    if (!mEnabled) return;
    StartCue(mTVAudioCue, Channel::Free, mTVAudioHandle);
    StartCue(mWiiMoteAudioCue, Channel::WiiController0, mWiiMoteAudioHandle);
}

// A loop that still plays isn't started again: nothing could ever stop the first one. What still waits for the
// disc may turn out to be one.
void CAudioLocatorBehaviour::StartCue(const char* cue, Channel::Type channel, RWS::WeakPtr<EventSource>& handle) {
    // An empty handle or a sound that has ended doesn't block a start. A single shot that still
    // plays doesn't either: the new source takes over the handle and the old one plays to its end.
    const bool loops = handle && (handle->IsLooping() || handle->IsLocked()) && handle->IsPlayingOrInPlayingState();
    if (cue && !loops) handle = StartSound(cue, channel);
}

EventSource* CAudioLocatorBehaviour::StartSound(const char* cue, Channel::Type channel) {
    RWS_ASSERT(cue, "Error: NULL cue @ CAudioLocatorBehaviour::StartSound");
    RWS_ASSERT(GetZone(), "No Zone");
    // Null without a cue or a zone; StartCue then stores that null. The position is read once, at
    // the start.
    return cue && GetZone() ? GetZone()->PlaySound(cue, GetPosition(), channel, false, true) : nullptr;
}

void CAudioLocatorBehaviour::StopSound() {
    RWS_ASSERT(GetZone(), "No Zone");
    if (!GetZone()) return;
    // Walks over pointers to the handles, because each has to be cleared in place after its sound
    // is stopped.
    for (RWS::WeakPtr<EventSource>* handle : {&mTVAudioHandle, &mWiiMoteAudioHandle}) {
        GetZone()->StopSound(handle->GetNativePointer());
        *handle = nullptr;
    }
}

void CAudioLocatorBehaviour::SetControlValue(RWS::CMsg& msg) {
    const auto* share = RWS::GetPayload<const float>(msg, "RwReal*");
    if (!share) return;
    for (const RWS::WeakPtr<EventSource>& handle : {mTVAudioHandle, mWiiMoteAudioHandle}) {
        // This takes a single number, the value sent by the message, and not a place in the world.
        if (handle) handle->SetPosition(*share);
    }
}

}  // namespace Audio
