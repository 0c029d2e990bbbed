// The mix-in by which an object plays sounds, by name: "group/event", or "event" for whichever loaded group has it.
//
// A relay remembers the sounds that it has loaded, keeps their banks in memory, and stops them when it dies. It owns
// none: who keeps one keeps an RWS::WeakPtr<Audio::EventSource>. A group that isn't loaded is read from "group.snd";
// then the sound is there at once, and is heard three ticks later. Without a manager all is silent. Main thread only.
#pragma once

#include "game/QuorveFrameWork/Containers/STLList.h"
#include "game/System/Audio/Types.h"

class CZone;
struct RwMatrixTag;
struct RwV3d;

namespace Audio {

class EventGroup;
class EventSource;

class CAudioRelay {
public:
    CAudioRelay();
    virtual ~CAudioRelay();

    // Null when it doesn't play. The name is also the key of its subtitles.
    EventSource* PlaySound(const char* name, const RwV3d* position = nullptr, Channel::Type channel = Channel::Free,
                           bool paused = false, bool subtitles = true);
    // Starts it anew if it plays.
    virtual EventSource* PlaySound(EventSource* sound, const RwV3d* position, Channel::Type channel, bool paused,
                                   const char* subtitleKey);
    // Null also for a missing or empty name. While the sound is busy, a clone of it.
    EventSource* LoadSound(const char* name, bool alwaysClone = false);
    EventSource* IsSoundLoaded(const char* name) const;
    static EventSource* CloneSound(EventSource* sound, bool alwaysClone);

    // All these bear a null sound.
    void StopSound(EventSource* sound);  // it fades out, and stays loaded
    void SetSoundPosition(EventSource* sound, const RwV3d& position);
    void SetVolume(EventSource* sound, float volume, bool relative);
    bool IsSoundPlaying(const EventSource* sound) const;  // or paused
    bool IsSoundPlayingOrInPlayingState(const EventSource* sound) const;
    bool IsValid(const EventSource* sound) const { return m_soundCache.Find(sound); }

    virtual void StopAllSounds();  // at once, and forgets them
    bool IsAnyNonLoopingSoundPlaying() const;
    void SetRelayMasterVolume(float volume);
    void ScaleSoundVolume(EventSource* sound, float oldMaster, float newMaster);
    bool RetransformSound(EventSource* sound, CZone*, CZone*, bool activeOnly, const RwMatrixTag& outer,
                          const RwMatrixTag& inner);

    // For the manager.
    virtual void StreamingSoundPlaying(EventSource* sound, const char* subtitleKey, int state);
    static constexpr int kStreamStarted = 0, kStreamDropped = 2;
    virtual void AudioRelay_PlayerZoneChanged() {}
    virtual bool RemoveAutoDeleteSound(EventSource* sound, bool endStream);
    void ForgetSound(EventSource* sound);
    void PrepareEventGroupBeingForceDeleted(EventGroup* group);
    bool CanWiiMoteRestart() const;
    void WiiMoteOptionChanged();
    const ListUtils::STLList<EventSource*>& GetSoundCache() const { return m_soundCache; }
    static float GetMixerVolumeForSound(EventSource* sound, Channel::Type channel);
    static int SetupSoundMixerGroup(EventSource* sound, Channel::Type channel);

protected:
    CAudioRelay* m_audioZone = nullptr;  // when set, the zone loads the names with a "*" for this relay

private:
    void KeepSound(EventSource* sound);
    CAudioRelay* GetZoneRelay() const;
    bool MayChange(const EventSource& sound) const;

    ListUtils::STLList<EventSource*> m_soundCache;
    float m_relayMasterVolume = 1;
};

}  // namespace Audio
