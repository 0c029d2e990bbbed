/*
 * Decodes the bytes sent to each remote into a queue, which the mixer empties through a user
 * stream that is opened with the first data. receive fills the queue and read drains it on the
 * device's thread, both under the layer's lock. restart releases the stream before it resets the
 * speaker, since the stream points to it.
 */
#include "platform/sound/speakers/Speakers.h"

#include "platform/host/host.h"
#include "platform/sound/Engine.h"

namespace sound {

// Data comes from the main thread, all of a frame's at once when that was busy.
static constexpr size_t kSpeakerReserve = kSpeakerRate / 25, kSpeakerBacklog = kSpeakerRate / 2;

void Speakers::restart(int channel) {
    const Lock lock;
    engine().mixer.surroundings.speakerOn[channel] = host::remote(channel).speaker;
    Speaker& speaker = m_speakers[channel];
    if (speaker.stream) speaker.stream->release();
    speaker = {};
}

void Speakers::receive(int channel, std::span<const uint8_t> packed) {
    const Lock lock;
    Speaker& speaker = m_speakers[channel];
    if (!speaker.stream) speaker.open(channel);
    // Above 3,000 samples, half a second, all are dropped, but the decoder keeps its state, which
    // must go on matching the sender's.
    if (speaker.waiting.size() > kSpeakerBacklog) speaker.waiting.clear();
    for (const uint8_t pair : packed) {
        speaker.waiting.push_back(speaker.decoder.decode(pair >> 4));
        speaker.waiting.push_back(speaker.decoder.decode(pair & 0xF));
    }
}

void Speakers::Speaker::open(int channel) {
    FMOD_CREATESOUNDEXINFO info{};
    info.numchannels = 1;
    info.defaultfrequency = kSpeakerRate;
    info.format = FMOD_SOUND_FORMAT_PCM16;
    info.pcmreadcallback = read;
    info.userdata = this;
    FMOD::Channel* voice = nullptr;
    engine().system.createStream("Speaker", FMOD_OPENUSER | FMOD_2D, &info, &stream);
    engine().system.playSound(FMOD_CHANNEL_FREE, stream, false, &voice);
    FMOD_Channel_SetControllerSpeaker(voice, channel + 1);
}

FMOD_RESULT Speakers::Speaker::read(FMOD_SOUND* sound, void* buffer, unsigned bytes) {
    void* user = nullptr;
    sound->getUserData(&user);
    Speaker& speaker = *static_cast<Speaker*>(user);
    const size_t count = bytes / sizeof(int16_t);
    // A stream at rest waits for 240 samples, 40 ms; once it flows, it needs only what is asked
    // for, and rests again when there is less.
    speaker.flows = speaker.waiting.size() >= std::max(count, speaker.flows ? 0 : kSpeakerReserve);
    if (!speaker.flows) return FMOD_OK;
    std::copy_n(speaker.waiting.begin(), count, static_cast<int16_t*>(buffer));
    speaker.waiting.erase(speaker.waiting.begin(), speaker.waiting.begin() + std::ptrdiff_t(count));
    return FMOD_OK;
}

}  // namespace sound
