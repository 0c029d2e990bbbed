// The life of sounds: those that wait for the disc, and those that go when they have played.
#include "game/System/Audio/CAudioRelay.h"
#include "game/System/Audio/Core/System.h"
#include "game/System/Audio/Events/AsyncEventSource.h"
#include "game/System/Audio/Events/EventGroup.h"
#include "game/System/Audio/Manager.h"
#include "game/System/Audio/Subtitles.h"
#include "game/System/Core/Debug.h"

namespace Audio {

void Manager::RegisterAudioRelay(CAudioRelay* relay) {
    if (!m_audioRelayList.Find(relay)) m_audioRelayList.AddBack(relay);
}

void Manager::UnregisterAudioRelay(CAudioRelay* relay) {
    InvalidateAudioRelay(relay);
    m_audioRelayList.Remove(relay);
}

void Manager::InvalidateAudioRelay(CAudioRelay* relay) {
    for (const StreamingSound* waiting : m_streamingSounds) {
        if (waiting->relay == relay) DropWaitingSound(waiting->sound, EventStopped);
    }
    for (const EventSource* sound : relay->GetSoundCache()) UntrackSound(sound);
    for (AutoDeleteSound* entry : m_autoDelete) {
        if (entry->relay != relay) continue;
        entry->sound->Stop(false);
        entry->deleteInEnd = true;
        FinishAutoDelete(entry, false);
    }
}

void Manager::SoundDestroyed(EventSource* sound) {
    if (m_music == sound) m_music = nullptr;
    RemoveWaitingStreamingSound(sound);
    UntrackSound(sound);
    if (AutoDeleteSound* entry = FindAutoDelete(sound)) {
        if (entry->streaming) System::GetInstance()->DecStreamingSoundPlaying();
        m_autoDelete.Remove(entry);
        delete entry;
    }
    for (CAudioRelay* relay : m_audioRelayList) relay->ForgetSound(sound);
    StopSubtitles(sound);
}

bool Manager::IsInUse(const EventSource* sound) const {
    for (const EventSource* clone : sound->GetClones()) {
        if (IsInUse(clone)) return true;
    }
    for (const CAudioRelay* relay : m_audioRelayList) {
        if (relay->IsValid(sound)) return true;
    }
    return sound->IsLocked() || IsInAutoDeleteList(sound);
}

// Each request for a sound on the disc makes a new source: one that no relay has would never be found again, and would
// keep its file open.
void Manager::DeleteIfAbandoned(EventSource* sound) {
    if (sound && sound->IsAsync() && !IsInUse(sound)) sound->Delete();
}

void Manager::CleanupStreamingAndTrackedSounds() {
    m_mixerTracking.Clear();
    UpdateWaitingStreamingSounds(true);
    UpdateAutoDeleteSounds(true);
    System::GetInstance()->CancelAllAsyncStreams();
}

int Manager::InitSoundForRelay(EventSource* sound, Channel::Type channel, CAudioRelay* relay) {
    if (AutoDeleteSound* entry = FindAutoDelete(sound)) {
        entry->relay = relay;  // the end of the one that played it before must not end it
    } else if (sound->IsMarkedAutoDelete()) {
        sound->SetAutoDeletePlaybackCount(1);
        AddAutoDeleteSound(relay, sound, true);
    }
    return CAudioRelay::SetupSoundMixerGroup(sound, channel);
}

Manager::AutoDeleteSound* Manager::FindAutoDelete(const EventSource* sound) const {
    for (AutoDeleteSound* entry : m_autoDelete) {
        if (entry->sound == sound) return entry;
    }
    return nullptr;
}

void Manager::AddAutoDeleteSound(CAudioRelay* relay, EventSource* sound, bool deleteInEnd) {
    if (IsInAutoDeleteList(sound)) return;
    const bool streaming = sound->GetParent() && sound->GetParent()->IsStreaming();
    m_autoDelete.AddBack(new AutoDeleteSound{relay, sound, deleteInEnd, streaming});
    if (streaming) System::GetInstance()->IncStreamingSoundPlaying();
}

// One that was stopped is over when it has faded out.
static bool IsOver(EventSource& sound) {
    if (sound.IsPlaying() || sound.IsLocked() || !sound.CanAutoDelete()) return false;
    const int state = sound.IsReady();
    return state == EventStopped || (state == Ok && sound.IsIdle());
}

void Manager::UpdateAutoDeleteSounds(bool force) {
    if (m_gamePaused) return;
    for (AutoDeleteSound* entry : m_autoDelete) {
        if (entry->relay && !force && !IsOver(*entry->sound)) continue;
        entry->sound->Stop(false);
        FinishAutoDelete(entry, true);
    }
}

void Manager::FinishAutoDelete(AutoDeleteSound* entry, bool announce) {
    const AutoDeleteSound finished = *entry;
    m_autoDelete.Remove(entry);
    delete entry;
    RemoveWaitingStreamingSound(finished.sound);
    UntrackSound(finished.sound);
    if (m_music == finished.sound) m_music = nullptr;

    // Who hears the message may destroy the sound or its relay, or play it again.
    const RWS::WeakPtr<EventSource> sound = finished.sound, original = finished.sound->GetOriginal();
    if (announce) RWS::SendMsg("SoundGettingAutoDeleted", finished.sound);
    if (sound && !IsInAutoDeleteList(finished.sound) && m_audioRelayList.Find(finished.relay))
        finished.relay->RemoveAutoDeleteSound(finished.sound, finished.deleteInEnd);
    DeleteIfAbandoned(original.GetNativePointer());
    if (finished.streaming) System::GetInstance()->DecStreamingSoundPlaying();
}

void Manager::QueueStreamingSound(CAudioRelay* relay, EventSource* sound, Channel::Type channel, bool startPaused,
                                  const char* subtitleKey) {
    RemoveWaitingStreamingSound(sound);
    m_streamingSounds.AddBack(new StreamingSound{sound, channel, startPaused, subtitleKey ? subtitleKey : "", relay});
    sound->Lock();
}

void Manager::RemoveWaitingStreamingSound(EventSource* sound) {
    sound->Unlock();
    for (StreamingSound* waiting : m_streamingSounds) {
        if (waiting->sound != sound) continue;
        m_streamingSounds.Remove(waiting);
        delete waiting;
    }
}

void Manager::UpdateWaitingStreamingSounds(bool force) {
    for (const StreamingSound* entry : m_streamingSounds) {
        const auto state = static_cast<Error>(force ? EventStopped : entry->sound->IsReady());
        if (state == EventLoading) continue;
        const StreamingSound waiting = *entry;
        RemoveWaitingStreamingSound(waiting.sound);
        if (state == Ok) {
            StartWaitingSound(waiting);
            continue;
        }
        if (!force) waiting.relay->StreamingSoundPlaying(waiting.sound, waiting.GetKey(), CAudioRelay::kStreamDropped);
        DropWaitingSound(waiting.sound, state);
    }
}

void Manager::StartWaitingSound(const StreamingSound& waiting) {
    EventSource* sound = waiting.sound;
    const int result = sound->IsAsync()
                           ? static_cast<AsyncEventSource*>(sound)->Play(waiting.channel, waiting.startPaused, true)
                           : sound->Play(waiting.channel, waiting.startPaused);
    RWS_ASSERT(result == Ok, "Could not play sound : " << result);
    InitSoundForRelay(sound, waiting.channel, waiting.relay);
    ApplyGlobalPosition(sound);
    waiting.relay->StreamingSoundPlaying(sound, waiting.GetKey(), CAudioRelay::kStreamStarted);
}

// Everybody forgets it now, as its deletion may be put off.
void Manager::DropWaitingSound(EventSource* sound, Error reason) {
    if (reason != EventStopped) RWS_WARNING("The sound \"" << sound->GetName() << "\" can't be read from the disc");
    sound->Stop(false);
    if (sound->IsAsync()) static_cast<AsyncEventSource*>(sound)->SetEventErrorCode(reason);
    SoundDestroyed(sound);
    sound->Delete();
}

}  // namespace Audio
