/*
 * Plays voices from a sound bank into a queue of samples for each remote's speaker. A timer runs
 * mixAudioFrame every 5 ms: it takes up to 30 samples from each running voice, adds them up by the
 * voice's gains, appends the sums to the queues and then calls the registered callback, which can
 * already fetch them with AXRmtGetSamples and pack them with WENCGetEncodeData. AXInitSpecifyMem
 * clears all of s_voices, so the callback and the bank must be set after it.
 */
#include "platform/sound/speakers/voices.h"

#include <cmath>
#include <numeric>
#include <vector>

#include "platform/host/host.h"
#include "platform/sound/Common.h"

namespace {

constexpr int64_t kAudioFrameNanoseconds = 5'000'000;
constexpr int kAudioFrameSamples = sound::kSpeakerRate / 200;

struct Voices {
    std::vector<AXVPB> all;
    std::vector<int16_t> mixed[AX_REMOTES];  // equally long
    void (*callback)() = nullptr;
    int alarm = 0;
    const uint8_t* bankSamples = nullptr;
} s_voices;

// The mean of all that falls into one of the speaker's samples: most sounds are far finer than it.
float nextSample(AXVPB& voice) {
    // Both ends are worked out from the count played, so rounding never adds up. At a rate of
    // 32,000 the first three results are the means of samples 0 to 4, 5 to 9 and 10 to 15; below
    // 6,000 samples repeat, as a part holds at least one.
    const uint64_t first = voice.played * voice.rate / sound::kSpeakerRate;
    if (first >= voice.samples.size()) {
        voice.state = AX_PB_STATE_STOP;
        return 0;
    }
    const uint64_t end = ++voice.played * voice.rate / sound::kSpeakerRate;
    const auto part = voice.samples.subspan(first, std::clamp<uint64_t>(end, first + 1, voice.samples.size()) - first);
    return std::accumulate(part.begin(), part.end(), 0.f) / float(part.size());
}

void mixAudioFrame() {
    float sums[AX_REMOTES][kAudioFrameSamples] = {};
    for (AXVPB& voice : s_voices.all) {
        for (int i = 0; i < kAudioFrameSamples && voice.state == AX_PB_STATE_RUN; ++i) {
            const float sample = nextSample(voice);
            // The voice has moved on all the same, so an unheard one still ends in time.
            if (!voice.remotesOn) continue;
            for (int remote = 0; remote < AX_REMOTES; ++remote) sums[remote][i] += sample * voice.gains[remote];
        }
    }
    // Above a second's worth, the oldest 30 go from all queues alike, which keeps them equally
    // long.
    if (s_voices.mixed[0].size() > sound::kSpeakerRate) AXRmtAdvancePtr(kAudioFrameSamples);  // nobody fetches them
    for (int remote = 0; remote < AX_REMOTES; ++remote) {
        for (const float sum : sums[remote])
            s_voices.mixed[remote].push_back(int16_t(sound::limit(sum, INT16_MIN, INT16_MAX)));
    }
    if (s_voices.callback) s_voices.callback();
}

}  // namespace

void AXInitSpecifyMem(int voices, void*) {
    AXQuit();
    // AXAcquireVoice hands out pointers into this vector, so it keeps its size until AXQuit.
    s_voices.all.resize(size_t(voices));
    s_voices.alarm = host::every(kAudioFrameNanoseconds, mixAudioFrame);
}

void AXQuit() {
    host::cancel(s_voices.alarm);
    s_voices = {};
}

void AXRegisterCallback(void (*callback)()) { s_voices.callback = callback; }

AXVPB* AXAcquireVoice(int priority, void (*dropped)(void*), uint32_t) {
    const auto voice = std::ranges::min_element(s_voices.all, {}, &AXVPB::priority);
    // Only a voice of lower priority is taken: with voices at 3 and 5, a request of 3 fails and
    // one of 4 takes the first.
    if (voice == s_voices.all.end() || voice->priority >= priority) return nullptr;
    if (voice->dropped) voice->dropped(&*voice);
    *voice = {};
    voice->priority = priority;
    voice->dropped = dropped;
    return &*voice;
}

int AXRmtGetSamples(int channel, int16_t* samples, int count) {
    // All or nothing, and what is copied stays in the queue until AXRmtAdvancePtr.
    if (std::ssize(s_voices.mixed[channel]) < count) return 0;
    std::copy_n(s_voices.mixed[channel].begin(), count, samples);
    return count;
}

void AXRmtAdvancePtr(int count) {
    for (std::vector<int16_t>& mixed : s_voices.mixed) {
        mixed.erase(mixed.begin(), mixed.begin() + std::min<std::ptrdiff_t>(count, std::ssize(mixed)));
    }
}

void MIXInitChannel(AXVPB* voice, int, int, int, int, int, int, int, int) { MIXReleaseChannel(voice); }

void MIXReleaseChannel(AXVPB* voice) {
    std::ranges::fill(voice->gains, 0.f);
    std::ranges::fill(voice->wantedGains, 0.f);
}

void MIXRmtSetVolumes(AXVPB* voice, int, int main0, int main1, int main2, int main3, int, int, int, int) {
    // Levels are tenths of a decibel: -60 gives 10 to the power of -0.3, about half. They wait
    // here for MIXUpdateSettings.
    float* gain = voice->wantedGains;
    for (const int level : {main0, main1, main2, main3})
        *gain++ = level > MIX_SILENT ? std::pow(10.f, float(level) / 200) : 0;
    if (voice->played == 0) std::ranges::copy(voice->wantedGains, voice->gains);  // or its first frame would be lost
}

void MIXUpdateSettings() {
    for (AXVPB& voice : s_voices.all) std::ranges::copy(voice.wantedGains, voice.gains);
}

void SPInitSoundTable(SPSoundTable* table, uint32_t tableBytes, const uint8_t* samples, uint32_t sampleBytes) {
    s_voices.bankSamples = samples;
    if (!table) return;
    const auto fits = [&](const SPSoundEntry& entry) {
        return entry.offset % sizeof(int16_t) == 0 && entry.offset + entry.frames * sizeof(int16_t) <= sampleBytes &&
               entry.sampleRate > 0 && entry.sampleRate <= sound::kMaxWaveRate;
    };
    if (sizeof *table + table->entries * sizeof(SPSoundEntry) > tableBytes ||
        !std::ranges::all_of(std::span(SPGetSoundEntry(table, 0), table->entries), fits)) {
        // One bad entry empties the whole table, and SPGetSoundEntry then gives null for every
        // index.
        table->entries = 0;
    }
}

const SPSoundEntry* SPGetSoundEntry(const SPSoundTable* table, uint32_t index) {
    return table && index < table->entries ? reinterpret_cast<const SPSoundEntry*>(table + 1) + index : nullptr;
}

void SPPrepareSound(const SPSoundEntry* entry, AXVPB* voice, uint32_t sampleRate) {
    // This points into the bank without a copy, so the bank must outlast the playing.
    voice->samples = {reinterpret_cast<const int16_t*>(s_voices.bankSamples + entry->offset), entry->frames};
    voice->rate = sampleRate;
    voice->played = 0;
}

void WENCGetEncodeData(WENCInfo* encoder, WENCFlag flag, const int16_t* samples, int count, uint8_t* packed) {
    if (flag == WENC_FLAG_FIRST) *encoder = {};
    // The earlier sample goes into the high half, as Speakers::receive unpacks it. An odd last one
    // is left out: 5 samples give two bytes.
    for (int i = 0; i + 1 < count; i += 2) {
        const uint8_t first = encoder->encode(samples[i]);
        *packed++ = uint8_t(first << 4 | encoder->encode(samples[i + 1]));
    }
}
