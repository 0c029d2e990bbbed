// A sound from the disc. Until its event is there it remembers volume, place and pause, answers EventLoading to Play,
// and counts as playing from that first attempt on; the manager tries again for it.
#pragma once

#include <optional>
#include <string>

#include "game/System/Audio/EventSource.h"

namespace Audio {

class AsyncEventSource : public EventSource {
public:
    AsyncEventSource() { m_channelType = Channel::Previous; }
    ~AsyncEventSource() override;

    using EventSource::GetName, EventSource::GetPosition, EventSource::SetPosition;
    void SetName(const char* name);
    const char* GetName() const override { return m_asyncName.c_str(); }
    bool IsAsync() override { return true; }
    void SetEventErrorCode(Error error) { m_errCode = error; }

    int Play(Channel::Type channel, bool paused) override { return Play(channel, paused, false); }
    // A retry plays as it was last told to, and not at all after Stop.
    int Play(Channel::Type channel, bool paused, bool retry);
    int Stop(bool fadeOut) override;
    int Pause(bool paused) override;
    bool IsPlaying() const override;
    bool IsPlayingOrInPlayingState() const override { return !m_stopped && IsPlaying(); }
    bool IsPaused() const override { return HasSound() ? EventSource::IsPaused() : m_paused; }
    bool IsLoading() const override { return !m_fmodEvent || (GetState() & FMOD_EVENT_STATE_LOADING); }
    int IsReady() override { return m_stopped ? EventStopped : EventSource::IsReady(); }

    int SetVolume(float volume) override;
    float GetVolume() override { return m_fmodEvent ? EventSource::GetVolume() : m_volume; }
    bool Is3D() const override { return !m_fmodEvent || EventSource::Is3D(); }
    int SetPosition(const float* xyz) override;
    int GetPosition(float* xyz) override;
    EventSource* Clone(bool reuseIfIdle) override { return m_fmodEvent ? EventSource::Clone(reuseIfIdle) : this; }

private:
    void TakeEvent(FMOD::Event* event) override;
    bool HasSound() const { return !IsLoading() && !(GetState() & FMOD_EVENT_STATE_ERROR); }

    std::string m_asyncName = "not loaded!";
    bool m_paused = false, m_stopped = false;
    Error m_errCode = Ok;
    std::optional<FMOD_VECTOR> m_position;
    float m_volume = 1;
};

}  // namespace Audio
