// The calls on channels and channel groups.
#include <algorithm>

#include "platform/sound/Engine.h"

namespace FMOD {
namespace {

using sound::engine, sound::give, sound::limit, sound::Lock, sound::setLocked;

// The cast is unchecked, so the pointer must be one that this layer gave out, as playSound does
// with its voices.
sound::Voice& voiceOf(Channel* channel) { return static_cast<sound::Voice&>(*channel); }
sound::Group& groupOf(ChannelGroup* group) { return static_cast<sound::Group&>(*group); }

// Levels beyond the second are ignored, and sides without a level keep what they had: a count of 1
// changes only the first side, a count of 0 or less changes nothing.
FMOD_RESULT setSides(float (&sides)[2], const float* levels, int count) {
    if (!levels) return FMOD_ERR_INVALID_PARAM;
    const Lock lock;
    for (int side = 0; side < std::min(count, 2); ++side) sides[side] = limit(levels[side], 0, 1);
    return FMOD_OK;
}

}  // namespace

FMOD_RESULT Channel::stop() {
    const Lock lock;
    engine().mixer.stop(voiceOf(this));
    return FMOD_OK;
}

FMOD_RESULT Channel::isPlaying(bool* playing) {
    const Lock lock;
    return give(playing, voiceOf(this).playing);
}

FMOD_RESULT Channel::setPaused(bool paused) { return setLocked(voiceOf(this).paused, paused); }
FMOD_RESULT Channel::getPaused(bool* paused) { return give(paused, voiceOf(this).paused); }
FMOD_RESULT Channel::setVolume(float volume) { return setLocked(voiceOf(this).volume, limit(volume, 0, 1)); }
FMOD_RESULT Channel::getVolume(float* volume) { return give(volume, voiceOf(this).volume); }
FMOD_RESULT Channel::setPriority(int priority) { return setLocked(voiceOf(this).priority, priority); }
FMOD_RESULT Channel::setMode(FMOD_MODE mode) {
    // Only the choice between 3D and 2D is kept. The other bits of the mode are dropped, and a
    // mode without the 3D bit counts as 2D.
    return setLocked(voiceOf(this).mode, mode & FMOD_3D ? FMOD_3D : FMOD_2D);
}
FMOD_RESULT Channel::getMode(FMOD_MODE* mode) { return give(mode, voiceOf(this).mode); }

FMOD_RESULT Channel::setChannelGroup(ChannelGroup* group) {
    // An event's own group takes no channels from outside. Null puts the channel back into the
    // master group.
    if (group && groupOf(group).isOfEvent) return FMOD_ERR_INVALID_PARAM;
    return setLocked(voiceOf(this).group, group ? &groupOf(group) : &engine().mixer.surroundings.master);
}

FMOD_RESULT Channel::set3DAttributes(const FMOD_VECTOR* position, const FMOD_VECTOR* velocity) {
    const Lock lock;
    sound::takeVector(voiceOf(this).position, position);
    sound::takeVector(voiceOf(this).velocity, velocity);
    return FMOD_OK;
}

FMOD_RESULT Channel::get3DAttributes(FMOD_VECTOR* position, FMOD_VECTOR* velocity) {
    give(position, voiceOf(this).position);
    return give(velocity, voiceOf(this).velocity);
}

FMOD_RESULT Channel::setPosition(unsigned position, FMOD_TIMEUNIT) {
    sound::Voice& voice = voiceOf(this);
    if (!voice.playhead.wave()) return FMOD_ERR_UNSUPPORTED;
    const int64_t frame = voice.playhead.frameAt(position);
    // This comes before the lock, so that a slow file doesn't hold up the mix. The voice can end
    // in the meantime, which is why playing is looked at only under the lock.
    voice.playhead.wave()->readAhead(frame);
    const Lock lock;
    if (voice.playing) engine().mixer.seek(voice, frame);
    return FMOD_OK;
}

FMOD_RESULT Channel::getPosition(unsigned* position, FMOD_TIMEUNIT) {
    const Lock lock;
    return give(position, voiceOf(this).playhead.milliseconds());
}

FMOD_RESULT Channel::setInputChannelMix(const float* levels, int count) {
    return setSides(voiceOf(this).inputMix, levels, count);
}

FMOD_RESULT Channel::setSpeakerLevels(FMOD_SPEAKER speaker, const float* levels, int count) {
    return setSides(voiceOf(this).speakerLevels[speaker], levels, count);
}

FMOD_RESULT Channel::getMemoryInfo(unsigned, unsigned, unsigned* total, unsigned* details) {
    if (details) std::fill_n(details, FMOD_MEMORY_DETAILS, 0);
    return give(total, sizeof(sound::Voice));
}

FMOD_RESULT ChannelGroup::setVolume(float volume) { return setLocked(groupOf(this).volume, limit(volume, 0, 1)); }
FMOD_RESULT ChannelGroup::getVolume(float* volume) { return give(volume, groupOf(this).volume); }
FMOD_RESULT ChannelGroup::setPaused(bool paused) { return setLocked(groupOf(this).paused, paused); }
FMOD_RESULT ChannelGroup::setPitch(float pitch) { return setLocked(groupOf(this).pitch, limit(pitch, 0, 16)); }

FMOD_RESULT ChannelGroup::stop() {
    const Lock lock;
    const std::vector<sound::Voice*>& voices = engine().mixer.voices();
    // Goes backwards by index, so that a voice leaving the list as it stops doesn't shift those
    // still to be visited. Voices in groups further down are stopped too.
    for (size_t i = voices.size(); i-- > 0;)
        if (voices[i]->group->isWithin(groupOf(this))) voices[i]->stop();
    return FMOD_OK;
}

FMOD_RESULT ChannelGroup::addGroup(ChannelGroup* child) {
    // A group can't take in one that it is itself within, or the chain of parents would close into
    // a ring and a walk up it would not end.
    if (!child || groupOf(this).isOfEvent || groupOf(this).isWithin(groupOf(child))) return FMOD_ERR_INVALID_PARAM;
    return setLocked(groupOf(child).parent, &groupOf(this));
}

FMOD_RESULT ChannelGroup::getNumChannels(int* count) {
    const Lock lock;
    // Counts only voices directly in this group, unlike stop, which also reaches the groups below.
    return give(count, int(std::ranges::count(engine().mixer.voices(), &groupOf(this), &sound::Voice::group)));
}

FMOD_RESULT ChannelGroup::getChannel(int index, Channel** channel) {
    const Lock lock;
    // The index goes down only at voices of this group. With voices in groups A, B, A and index 1,
    // the first A lowers it to 0, B is passed over and the second A is the answer. A negative
    // index finds nothing.
    for (sound::Voice* voice : engine().mixer.voices())
        if (voice->group == this && index-- == 0) return give(channel, voice);
    give(channel, nullptr);
    return FMOD_ERR_INVALID_PARAM;
}

}  // namespace FMOD

FMOD_RESULT FMOD_Channel_SetControllerSpeaker(FMOD::Channel* channel, int speaker) {
    if (speaker < 0 || speaker > sound::kRemotes) return FMOD_ERR_INVALID_PARAM;
    // Speaker 0 gives an empty mask, and speaker n gives bit n - 1: speaker 3 becomes 1 << 2 = 4.
    const int mask = speaker == 0 ? 0 : 1 << (speaker - 1);
    // Held over both calls, so that no mix runs with only one subchannel changed. Each call locks
    // again, which the recursive mutex allows.
    const sound::Lock lock;
    FMOD_Channel_SetControllerSpeakerSubchannel(channel, mask, 0);
    return FMOD_Channel_SetControllerSpeakerSubchannel(channel, mask, 1);
}

FMOD_RESULT FMOD_Channel_SetControllerSpeakerSubchannel(FMOD::Channel* channel, int mask, int subchannel) {
    if (!channel || mask < 0 || subchannel < 0 || subchannel > 1) return FMOD_ERR_INVALID_PARAM;
    return sound::setLocked(FMOD::voiceOf(channel).remotes[subchannel], mask);
}
