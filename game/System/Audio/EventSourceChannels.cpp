// What a source does to the channels that play it: priority, seeking, and the way to the remotes' speakers.
#include "game/System/Audio/Core/System.h"
#include "game/System/Audio/EventSource.h"
#include "game/System/Audio/Events/EventGroup.h"
#include "game/System/Core/Debug.h"

namespace Audio {

// Returns how many there were. Backwards, and with a test for null: the mixer may end one meanwhile.
template <class Action>
static int ForEachChannel(FMOD::ChannelGroup* group, Action action) {
    int count = 0;
    if (group) group->getNumChannels(&count);
    for (int i = count - 1; i >= 0; --i) {
        FMOD::Channel* channel = nullptr;
        group->getChannel(i, &channel);
        if (channel) action(*channel);
    }
    return count;
}

FMOD::ChannelGroup* EventSource::GetChannelGroup() const {
    FMOD::ChannelGroup* group = nullptr;
    if (m_fmodEvent) m_fmodEvent->getChannelGroup(&group);
    return group;
}

int EventSource::GetSpeakerMask(Channel::Type type) {
    return Channel::IsWiiChannel(type) && !s_playWiiMoteThroughTV ? 1 << (type - Channel::WiiController0) : 0;
}

int EventSource::SetPriority(int priority) {
    int result = GetChannelGroup() ? Ok : InvalidHandle;
    ForEachChannel(GetChannelGroup(), [&](FMOD::Channel& channel) {
        if (channel.setPriority(priority) != FMOD_OK) result = GenericError;
    });
    return result;
}

int EventSource::SetPlayTime(float time) {
    const unsigned position = time > 0 ? static_cast<unsigned>(time) : 0;
    ForEachChannel(GetChannelGroup(), [&](FMOD::Channel& channel) { channel.setPosition(position, FMOD_TIMEUNIT_MS); });
    return GetChannelGroup() ? Ok : Fail;
}

int EventSource::GetPlaybackChannelType() const { return GetEventProperty(FMOD_EVENTPROPERTY_CONTROLLER_SPEAKER, -1); }

int EventSource::SetChannel(Channel::Type type) {
    RWS_ASSERT(m_fmodEvent, "Invalid FMOD event");
    if (!m_fmodEvent) return InvalidHandle;
    int remote = Channel::IsWiiChannel(type) ? type - Channel::WiiController0 : -1;
    m_fmodEvent->setPropertyByIndex(FMOD_EVENTPROPERTY_CONTROLLER_SPEAKER, &remote, true);
    ForEachChannel(GetChannelGroup(),
                   [&](FMOD::Channel& channel) { FMOD_Channel_SetControllerSpeaker(&channel, remote + 1); });
    return Ok;
}

int EventSource::ChangeChannel(Channel::Type type, bool) {
    if (!m_fmodEvent || IsAsync() || (m_parent && m_parent->IsStreaming()) || type == GetPlaybackChannelType())
        return Ok;
    const float time = GetPlayTime();
    const bool paused = IsPaused(), loops = IsLooping();
    Stop(false);
    Play(type, paused);
    if (time > 0 && !loops) SetPlayTime(time);
    return Ok;
}

int EventSource::SetSpeakerSubChannel(int subChannel, Channel::Type type, float volume) {
    m_subChannelSetup.push_back({subChannel, type, volume});
    System::GetInstance()->AddUpdateSound(this);
    return Ok;
}

int EventSource::Update() {
    for (auto i = std::ssize(m_subChannelSetup); i-- > 0;) {
        const auto setup = m_subChannelSetup.begin() + i;
        if (UpdateSubChannelSetup(setup->subChannel, setup->channelType, setup->volume) == Ok)
            m_subChannelSetup.erase(setup);
    }
    return m_subChannelSetup.empty() ? EventNoUpdateNeeded : EventNeedsUpdate;
}

int EventSource::UpdateSubChannelSetup(int subChannel, Channel::Type type, float volume) {
    if (!m_fmodEvent) return InvalidHandle;
    FMOD::ChannelGroup* group = nullptr;
    if (const int result = m_fmodEvent->getChannelGroup(&group); result != Ok || !group) return result;
    const float mix[2] = {subChannel == 0 ? volume : 1, subChannel == 1 ? volume : 1}, levels[2] = {0.5f, 0.5f};
    const int channels = ForEachChannel(group, [&](FMOD::Channel& channel) {
        channel.setInputChannelMix(mix, 2);
        channel.setSpeakerLevels(FMOD_SPEAKER_FRONT_LEFT, levels, 2);
        channel.setSpeakerLevels(FMOD_SPEAKER_FRONT_RIGHT, levels, 2);
        FMOD_Channel_SetControllerSpeakerSubchannel(&channel, GetSpeakerMask(type), subChannel);
    });
    return channels > 0 ? Ok : GenericError;
}

}  // namespace Audio
