/*
 * Loads, plays and stops sounds on behalf of one object. LoadSound finds a sound in the relay's
 * cache, in that of its zone or through the manager; PlaySound starts it, marks this relay as its
 * owner and either sets it up at once or queues it until its data is there. The cache and the
 * banks go together: KeepSound holds a bank and ForgetSound releases it. A cached sound may be
 * owned by another relay, so several methods ask MayChange before they touch it.
 */
#include "game/System/Audio/CAudioRelay.h"

#include <cstring>

#include "game/System/Audio/Events/EventGroup.h"
#include "game/System/Audio/Manager.h"
#include "game/System/Audio/Subtitles.h"
#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugChannels.h"
#include "platform/rw/math/RwMatrix.h"
#include "platform/sound/sound.h"

namespace Audio {

static bool PlaysOnRemote(const EventSource& sound) {
    return Channel::IsWiiChannel(sound.GetChannelType()) && sound.IsPlayingOrInPlayingState();
}

CAudioRelay::CAudioRelay() {
    // A relay made before the manager is skipped here; KeepSound registers it with its first
    // sound.
    if (Manager::Exists()) Manager::Instance()->RegisterAudioRelay(this);
}

CAudioRelay::~CAudioRelay() {
    // Sounds are stopped while the relay is still registered. An override in a derived class
    // doesn't run here, so such a class has to clean up in its own destructor.
    CAudioRelay::StopAllSounds();
    if (Manager::Exists()) Manager::Instance()->UnregisterAudioRelay(this);
}

// Null when the relay is its own zone; otherwise LoadSound and IsSoundLoaded would call themselves
// without end.
CAudioRelay* CAudioRelay::GetZoneRelay() const { return m_audioZone != this ? m_audioZone : nullptr; }

// A sound without an owner may be changed by whichever relay has it.
bool CAudioRelay::MayChange(const EventSource& sound) const { return !sound.GetOwner() || sound.GetOwner() == this; }

EventSource* CAudioRelay::LoadSound(const char* name, bool alwaysClone) {
    if (!name || !*name || !Manager::Exists()) return nullptr;
    // A name with a "*" goes to the zone before the own cache is searched, so the zone's cache
    // keeps the sound and its bank.
    if (CAudioRelay* zone = GetZoneRelay(); zone && std::strchr(name, '*')) return zone->LoadSound(name, alwaysClone);
    if (EventSource* loaded = IsSoundLoaded(name)) return CloneSound(loaded, alwaysClone);

    EventSource* sound = Manager::Instance()->LoadEventSource(name);
    if (!sound) DBG_SECTION(DCS_SOUND, "No loaded group has the sound \"%s\"", name);
    // Keeping a sound twice would hold its bank twice.
    if (sound && !IsValid(sound)) KeepSound(sound);  // one event may be known here by another of its names
    return sound;
}

void CAudioRelay::KeepSound(EventSource* sound) {
    Manager::Instance()->RegisterAudioRelay(this);  // it may be older than the manager
    m_soundCache.AddBack(sound);
    RWS_ASSERT(sound->GetParent(), "Invalid parent for the sound");
    if (sound->GetParent()) sound->GetParent()->HoldBank();
}

// Compares hashes of names, in the own cache first and then in the zone's; the first match wins.
EventSource* CAudioRelay::IsSoundLoaded(const char* name) const {
    const unsigned hash = Manager::GetHash(name, static_cast<int>(std::strlen(name)));
    for (EventSource* sound : m_soundCache) {
        if (sound->GetNameHash() == hash) return sound;
    }
    return GetZoneRelay() ? GetZoneRelay()->IsSoundLoaded(name) : nullptr;
}

EventSource* CAudioRelay::CloneSound(EventSource* sound, bool alwaysClone) { return sound->Clone(!alwaysClone); }

void CAudioRelay::ForgetSound(EventSource* sound) {
    // The bank is released only if the sound was in the cache, so forgetting it twice, or
    // forgetting a clone that was never kept, doesn't upset the count of holds.
    if (m_soundCache.Remove(sound) && sound->GetParent()) sound->GetParent()->ReleaseBank();
}

EventSource* CAudioRelay::PlaySound(const char* name, const RwV3d* position, Channel::Type channel, bool paused,
                                    bool subtitles) {
    EventSource* sound = LoadSound(name);
    // What waits for the disc can't be cloned yet, but two lakes that begin together must both be heard.
    if (position && sound && sound->IsLocked() && !sound->GetFMODEvent()) {
        const EventSource& waiting = *sound;
        // Loads a second instance from the same group and gives it the hash of the first, so it
        // answers to the same name. It is kept like any other, and so stops with the relay.
        sound = waiting.GetParent()->LoadEventSource(waiting.GetName(), true, nullptr);
        sound->SetNameHash(waiting.GetNameHash());
        KeepSound(sound);
    }
    return sound ? PlaySound(sound, position, channel, paused, subtitles ? name : nullptr) : nullptr;
}

EventSource* CAudioRelay::PlaySound(EventSource* sound, const RwV3d* position, Channel::Type channel, bool paused,
                                    const char* subtitleKey) {
    if (!sound || !Manager::Exists()) return nullptr;
    Manager& manager = *Manager::Instance();
    // Ends what the sound is playing at once, so that Play starts from the beginning.
    sound->Stop(false);
    const int result = sound->Play(channel, paused);
    // EventLoading is no failure: the sound is returned and starts later. Other errors return
    // before owner and volume are touched.
    if (result != Ok && result != EventLoading) {
        RWS_WARNING("Unable to play sound. Error Code : " << result);
        return nullptr;
    }
    // A sound keeps its volume beyond its end, and with it the share of the relay that played it last.
    const float lastShare = sound->ExchangeRelayShare(m_relayMasterVolume);
    // Takes the old share out and puts the present one in: a volume of 0.4 left by a relay at 0.5
    // becomes 0.8 for a relay at 1.
    sound->SetVolume(sound->GetVolume() / (lastShare > 0 ? lastShare : 1) * m_relayMasterVolume);
    sound->SetOwner(this);
    if (position && sound->Is3D()) SetSoundPosition(sound, *position);
    if (result == EventLoading) {
        // The key is queued with the sound, as its subtitles must wait until it is heard;
        // StreamingSoundPlaying starts them then.
        manager.QueueStreamingSound(this, sound, channel, paused, subtitleKey);
    } else {
        // An earlier request for this sound may still be in the queue and would otherwise be
        // served later.
        manager.RemoveWaitingStreamingSound(sound);
        manager.InitSoundForRelay(sound, channel, this);
        StartSubtitles(subtitleKey, sound);
    }
    manager.ApplyGlobalPosition(sound);
    return sound;
}

void CAudioRelay::StreamingSoundPlaying(EventSource* sound, const char* subtitleKey, int state) {
    // Other states, such as kStreamDropped, start no subtitles.
    if (state == kStreamStarted) StartSubtitles(subtitleKey, sound);
}

void CAudioRelay::StopSound(EventSource* sound) {
    if (!sound) return;
    StopSubtitles(sound);
    sound->Stop(true);
}

void CAudioRelay::StopAllSounds() {
    for (EventSource* sound : m_soundCache) {
        for (EventSource* clone : sound->GetClones()) {
            if (clone->GetOwner() == this || !sound->GetOwner()) clone->Stop(false);
        }
        // A sound that another relay owns plays on, but this relay forgets it all the same.
        if (MayChange(*sound)) sound->Stop(false);
        ForgetSound(sound);
        // Comes last, as the sound may no longer exist after it.
        Manager::Instance()->DeleteIfAbandoned(sound);
    }
}

// Subtitles end in any case. A sound that isn't of the auto-delete kind stays in the cache, and
// false tells the caller so.
bool CAudioRelay::RemoveAutoDeleteSound(EventSource* sound, bool endStream) {
    StopSubtitles(sound);
    if (!sound->IsAutoDelete()) return false;
    ForgetSound(sound);
    RWS_ASSERT(sound->GetParent(), "Invalid parent for the sound");
    if (endStream && sound->GetParent() && sound->GetParent()->IsStreaming()) sound->AutoDelete();
    return true;
}

// Stops the group's sounds whoever owns them, since none can outlive it. This has to run while the
// group still exists: ForgetSound calls it to release the bank.
void CAudioRelay::PrepareEventGroupBeingForceDeleted(EventGroup* group) {
    for (EventSource* sound : m_soundCache) {
        if (sound->GetParent() != group) continue;
        for (EventSource* clone : sound->GetClones()) clone->Stop(true);
        sound->Stop(true);
        ForgetSound(sound);
    }
}

void CAudioRelay::SetSoundPosition(EventSource* sound, const RwV3d& position) {
    const float xyz[3] = {position.x, position.y, position.z};
    if (sound) sound->SetPosition(xyz);
}

// Moves the sound through the inner matrix and then the outer one: from x = 1, an inner shift of 2
// and an outer one of -5 lead to x = -2. Returns false when the sound was left where it was.
bool CAudioRelay::RetransformSound(EventSource* sound, CZone*, CZone*, bool activeOnly, const RwMatrixTag& outer,
                                   const RwMatrixTag& inner) {
    if (!sound->Is3D() || !MayChange(*sound) || (activeOnly && sound->IsIdle())) return false;
    float xyz[3] = {};
    sound->GetPosition(xyz);
    RwV3d position = {xyz[0], xyz[1], xyz[2]};
    RwV3dTransformPoint(&position, &position, &inner);
    RwV3dTransformPoint(&position, &position, &outer);
    SetSoundPosition(sound, position);
    return true;
}

void CAudioRelay::SetVolume(EventSource* sound, float volume, bool relative) {
    // A volume of 0.8 that isn't relative, under a master volume of 0.5, is set as 0.4.
    if (sound) sound->SetVolume(volume * (relative ? sound->GetVolume() : 1) * m_relayMasterVolume);
}

// Rescales what is playing now. Idle sounds are passed over: PlaySound swaps their old share for
// the new one when they next start.
void CAudioRelay::SetRelayMasterVolume(float volume) {
    if (volume == m_relayMasterVolume) return;
    for (EventSource* sound : m_soundCache) {
        for (EventSource* clone : sound->GetClones()) ScaleSoundVolume(clone, m_relayMasterVolume, volume);
        ScaleSoundVolume(sound, m_relayMasterVolume, volume);
    }
    // Set after the loop, which still needs the old value to take it out of the volumes.
    m_relayMasterVolume = volume;
}

void CAudioRelay::ScaleSoundVolume(EventSource* sound, float oldMaster, float newMaster) {
    if (!IsSoundPlaying(sound) || !MayChange(*sound) || Channel::IsWiiChannel(sound->GetChannelType())) return;
    // With the master going from 0.5 to 0.25, a volume of 0.4 becomes 0.2. The new share is then
    // stored, so that PlaySound later divides by the right one.
    sound->SetVolume(sound->GetVolume() / (oldMaster > 0 ? oldMaster : 1) * newMaster);
    sound->ExchangeRelayShare(newMaster);
}

bool CAudioRelay::IsSoundPlaying(const EventSource* sound) const {
    return sound && (sound->IsPlaying() || sound->IsPaused());
}

// Wider than IsSoundPlaying: a sound that still waits for its data counts too.
bool CAudioRelay::IsSoundPlayingOrInPlayingState(const EventSource* sound) const { return sound && !sound->IsIdle(); }

bool CAudioRelay::IsAnyNonLoopingSoundPlaying() const {
    for (const EventSource* sound : m_soundCache) {
        if (sound->IsPlaying() && !sound->IsLooping()) return true;
    }
    return false;
}

bool CAudioRelay::CanWiiMoteRestart() const {
    for (const EventSource* sound : m_soundCache) {
        if (PlaysOnRemote(*sound)) return false;
    }
    return true;
}

void CAudioRelay::WiiMoteOptionChanged() {
    // Gives a remote sound the channel type it already has, then puts its mixer group under the
    // category for that type again.
    for (EventSource* sound : m_soundCache) {
        if (!PlaysOnRemote(*sound)) continue;
        sound->ChangeChannel(sound->GetChannelType(), true);
        SetupSoundMixerGroup(sound, sound->GetChannelType());
    }
}

// Gives 1, full volume, when the sound has no category.
float CAudioRelay::GetMixerVolumeForSound(EventSource* sound, Channel::Type channel) {
    float volume = 1;
    if (FMOD::ChannelGroup* category = Manager::Instance()->GetGroupForSound(sound, channel, nullptr))
        category->getVolume(&volume);
    return volume;
}

int CAudioRelay::SetupSoundMixerGroup(EventSource* sound, Channel::Type channel) {
    FMOD::ChannelGroup* category = Manager::Instance()->GetGroupForSound(sound, channel, nullptr);
    RWS_ASSERT(category, "Unable to get category group for sound");
    FMOD::ChannelGroup* own = nullptr;
    if (FMOD::Event* event = sound->GetFMODEvent()) event->getChannelGroup(&own);
    // A sound whose event isn't there yet has no group of its own; nothing is attached then and
    // the result is still Ok.
    return category && own ? category->addGroup(own) : Ok;
}

}  // namespace Audio
