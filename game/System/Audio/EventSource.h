// One playable instance of an event of a sound project. Entities play them through their CAudioRelay.
//
// A source belongs to its group, a clone to the source that it was made from. It dies with its bank, and one from the
// disc when it has played: who keeps one keeps a WeakPtr, and the name if he plays it again. Volume, pause and place
// outlast a stop. Without an event everything answers InvalidHandle or does nothing. Main thread only.
#pragma once

#include <utility>
#include <vector>

#include "game/QuorveFrameWork/Containers/STLList.h"
#include "game/System/Audio/ISource.h"
#include "platform/sound/types.h"

namespace FMOD {
class EventParameter;
}

namespace Audio {

class EventGroup;
class EventSource;

// How an event is fetched.
struct ESLoadParams {
    FMOD_EVENT_RESOURCE resource = FMOD_EVENT_RESOURCE_STREAMS_AND_SAMPLES;
    FMOD_EVENT_MODE mode = FMOD_EVENT_DEFAULT;
};
inline constexpr ESLoadParams kStreamedLoad = {FMOD_EVENT_RESOURCE_STREAMS, FMOD_EVENT_NONBLOCKING};

struct EventSourceCallbackInfo {
    EventSource* eventSource;
    FMOD_EVENT_CALLBACKTYPE fmodCBType;
    void *param1, *param2;
};

struct SubChannelSetup {
    int subChannel;  // the side of a stereo event: 0 or 1
    Channel::Type channelType;
    float volume;
};

class EventSource : public ISource {
public:
    static inline bool s_enableWiiMoteAudio = true, s_playWiiMoteThroughTV = false;
    static inline EventSource* s_currWiiMoteEvent = nullptr;  // the last one started on a remote

    EventSource() = default;
    EventSource(FMOD::Event* event, const ESLoadParams* params);
    EventSource(const char* fullName, const ESLoadParams* params, EventGroup* group);
    ~EventSource() override;

    // Playing.
    int Play(Channel::Type channel, bool paused) override;
    int Stop(bool fadeOut) override;  // a remote's speaker is always cut at once
    int Pause(bool paused) override;
    bool IsPlaying() const override;
    bool IsPlayingOrInPlayingState() const override { return EventSource::IsPlaying(); }
    bool IsPaused() const override;
    bool IsIdle() const { return !IsPlayingOrInPlayingState() && !IsPaused(); }
    virtual int IsReady();
    virtual bool IsLoading() const { return false; }
    int SetVolume(float volume) override;
    float GetVolume() override;
    int SetPriority(int priority) override;
    int SetFadeOutTime(float seconds);

    // Place.
    virtual bool Is3D() const;
    int SetPosition(const float* xyz) override;
    int SetVelocity(const float* xyz) override;
    int GetPosition(float* xyz) override;
    int GetVelocity(float* xyz) override;

    // Time, in milliseconds.
    float GetPlayTime() override;
    float GetTimeLength();
    float GetTimeLeftInPlayback();
    int SetPlayTime(float time);
    bool IsLooping() const;

    // Parameters and properties. The one "position" from 0 to 1 goes to all parameters, whatever their range.
    int SetPosition(float value);
    float GetPosition() const;
    bool GetParameter(const char* name, float& value);
    bool SetParameter(const char* name, float value);
    bool SetParameterPercentage(const char* name, float fraction);
    bool GetProperty(const char* name, int* value);
    bool GetProperty(const char* name, const char** value);

    // Television or remote.
    Channel::Type GetChannelType() const { return m_channelType; }
    int GetPlaybackChannelType() const;
    int SetChannel(Channel::Type type);
    int ChangeChannel(Channel::Type type, bool);                                 // goes on there where it was
    int SetSpeakerSubChannel(int subChannel, Channel::Type type, float volume);  // as soon as it plays
    int UpdateSubChannelSetup(int subChannel, Channel::Type type, float volume);
    int Update();

    // More instances of the event. With reuseIfIdle never null: itself while it is idle, and when no more may play.
    EventSource* Clone(bool reuseIfIdle) override;
    EventSource* GetIdleClone() const;
    void RemoveClone(EventSource* clone) { m_clones.Remove(clone); }
    EventSource* GetOriginal() { return m_cloneParent ? m_cloneParent->GetOriginal() : this; }
    void SetCloneParent(EventSource* parent) { m_cloneParent = parent; }
    const ListUtils::STLList<EventSource*>& GetClones() const { return m_clones; }

    // The end. While a sound from the disc plays it is put off (false), and Play calls it off.
    bool Delete();
    int AutoDelete();
    bool IsAutoDelete() { return m_clones.GetSize() == 0 && IsMarkedAutoDelete(); }
    bool IsMarkedAutoDelete();  // whether it has clones or not
    bool CanAutoDelete() const { return m_playbackCount >= m_autoDeletePlaybackCount; }
    void SetAutoDeletePlaybackCount(unsigned count) { m_autoDeletePlaybackCount = count; }
    void Lock() { m_locked = true; }  // while it waits for the disc
    void Unlock() { m_locked = false; }
    bool IsLocked() const { return m_locked; }

    int SetCallback(FMOD_EVENT_CALLBACKTYPE, ICallbackSink* sink);
    ICallbackSink* GetCallback() const { return m_callback; }
    static FMOD_RESULT FMODEventCallback(FMOD_EVENT*, FMOD_EVENT_CALLBACKTYPE type, void* param1, void* param2,
                                         void* source);

    virtual const char* GetName() const;
    void GetName(const char** name) const { *name = GetName(); }
    unsigned GetNameHash() const { return m_nameHash; }  // of the name that it was asked for by
    void SetNameHash(unsigned hash) { m_nameHash = hash; }
    const void* GetOwner() const { return m_owner; }  // the relay that played it last; only to compare
    void SetOwner(const void* owner) { m_owner = owner; }
    float ExchangeRelayShare(float share) { return std::exchange(m_relayShare, share); }  // in its volume
    EventGroup* GetParent() const { return m_parent; }
    void SetParent(EventGroup* group) { m_parent = group; }
    FMOD::Event* GetFMODEvent() const { return m_fmodEvent; }
    SoundType GetSoundType() override { return SoundTypeEvent; }
    int GetStats(StatsType, Stats*) override { return UnSupported; }
    int UpdateFMODHandle();

protected:
    virtual void TakeEvent(FMOD::Event* event);
    bool FetchStreamedEvent();  // by its name, from its group
    FMOD_EVENT_STATE GetState() const;
    void LocalFMODEventCallback(FMOD_EVENT_CALLBACKTYPE type, void* param1, void* param2);

    FMOD::Event* m_fmodEvent = nullptr;
    unsigned m_playbackCount = 0;
    Channel::Type m_channelType = Channel::Free;

private:
    int FetchPlayableEvent();
    EventSource* MakeClone();
    FMOD::EventParameter* FindParameter(const char* name) const;
    FMOD_EVENT_INFO GetTimes() const;
    int GetEventProperty(FMOD_EVENT_PROPERTY property, int otherwise) const;
    FMOD::ChannelGroup* GetChannelGroup() const;
    static int GetSpeakerMask(Channel::Type type);  // 0: the television

    std::vector<FMOD::EventParameter*> m_eventParams;
    EventGroup* m_parent = nullptr;
    ListUtils::STLList<EventSource*> m_clones;
    EventSource* m_cloneParent = nullptr;
    bool m_locked = false, m_isInfoOnly = false;
    unsigned m_nameHash = 0, m_autoDeletePlaybackCount = 0;
    ICallbackSink* m_callback = nullptr;
    const void* m_owner = nullptr;
    float m_relayShare = 1;
    std::vector<SubChannelSetup> m_subChannelSetup;
};

}  // namespace Audio
