#include "game/System/Audio/Events/AsyncEventSource.h"

#include "game/System/Audio/Core/System.h"
#include "game/System/Core/Debug.h"

namespace Audio {

AsyncEventSource::~AsyncEventSource() { System::GetInstance()->RemoveAsyncPlayback(this); }

void AsyncEventSource::SetName(const char* name) {
    constexpr size_t kLongestName = 126;
    m_asyncName = name;
    RWS_ASSERT(m_asyncName.size() <= kLongestName, "Audio name buffer overflow!");
}

void AsyncEventSource::TakeEvent(FMOD::Event* event) {
    EventSource::TakeEvent(event);
    event->setVolume(m_volume);
    if (m_position) event->set3DAttributes(&*m_position, nullptr);
}

int AsyncEventSource::Play(Channel::Type channel, bool paused, bool retry) {
    if (!retry) {
        System::GetInstance()->CancelDeleteEventSource(this);
        m_channelType = channel;
        m_paused = paused;
        m_stopped = false;
        m_errCode = Ok;
    }
    if (!m_fmodEvent) FetchStreamedEvent();
    if (IsLoading()) {
        ++m_playbackCount;
        return EventLoading;
    }
    if (m_stopped) return Ok;
    const float share = ExchangeRelayShare(1);  // it comes back with the volume
    const int result = EventSource::Play(m_channelType, m_paused);
    ExchangeRelayShare(share);
    m_errCode = static_cast<Error>(result);
    // A start on a remote has set the volume to full, or to nothing where its speaker is off.
    if (EventSource::GetVolume() > 0) EventSource::SetVolume(m_volume);
    return result;
}

int AsyncEventSource::Stop(bool fadeOut) {
    if (m_playbackCount > 0) {
        m_stopped = true;
        if (!m_fmodEvent) System::GetInstance()->CancelAsyncItemForEventSource(this);
    }
    const int result = m_fmodEvent ? EventSource::Stop(fadeOut) : Ok;
    if (m_stopped) LocalFMODEventCallback(FMOD_EVENT_CALLBACKTYPE_EVENTFINISHED, nullptr, nullptr);
    return result;
}

int AsyncEventSource::Pause(bool paused) {
    m_paused = paused;
    return HasSound() ? EventSource::Pause(paused) : EventLoading;
}

// The waves may arrive in the tick before the manager starts it: it is locked until then.
bool AsyncEventSource::IsPlaying() const {
    if (HasSound() && !IsLocked()) return EventSource::IsPlaying();
    return m_errCode == Ok && m_channelType != Channel::Previous;
}

int AsyncEventSource::SetVolume(float volume) {
    m_volume = volume;
    return m_fmodEvent ? EventSource::SetVolume(volume) : Ok;
}

int AsyncEventSource::SetPosition(const float* xyz) {
    m_position = ToVector(xyz);
    return EventSource::SetPosition(xyz);
}

int AsyncEventSource::GetPosition(float* xyz) {
    if (m_position) FromVector(*m_position, xyz);
    return EventSource::GetPosition(xyz);
}

}  // namespace Audio
