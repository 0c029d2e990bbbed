/*
 * Mixes the notes of a Score into a finished recording. PlayNotes has the instruments play and
 * AddNote lays the results down in time, AddRoom adds the echo, Level sets the loudness, and Loop
 * or End finishes the edges. The echo comes before Level, so that it counts towards the loudness
 * and stays under the ceiling too. With two channels, left and right samples alternate. If frames
 * is 0, the recording grows with its notes.
 */
#include "tools/discgen/sounds/Score.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <map>
#include <span>
#include <tuple>

#include "tools/discgen/sounds/Room.h"

namespace discgen {

namespace {

constexpr double kLoopMargin = 0.05;  // seconds
constexpr float kWidth = 1.8f;        // where players sit is pulled apart, or loudspeakers would put all in the middle

void AddNote(const Note& note, std::span<const float> played, const Score& score, Samples& out) {
    const size_t channels = score.channels;
    const float volume = note.volume * note.stroke.strength;
    // Beyond 1, a root below would get a negative number. At 1, the left is silent and the right
    // gets 1.41 times the volume, which keeps the power.
    const float pan = std::clamp(kWidth * note.pan, -1.f, 1.f);
    const float left = volume * std::sqrt(1 - pan), right = volume * std::sqrt(1 + pan);
    size_t start = FramesOf(note.seconds);
    if (!score.frames) out.resize(std::max(out.size(), (start + played.size()) * channels));
    const size_t frames = out.size() / channels;
    // What sticks out behind a loop's end goes on at its beginning: of 10,000 frames from 60,000
    // in a loop of 64,000, 4,000 stand at the end and 6,000 at the start. A loop therefore needs
    // frames above 0.
    while (!played.empty() && (score.loops || start < frames)) {
        start %= frames;
        const size_t count = std::min(played.size(), frames - start);
        float* to = &out[start * channels];
        if (channels == 1) {
            for (size_t i = 0; i < count; ++i) to[i] += volume * played[i];
        } else {
            for (size_t i = 0; i < count; ++i) to[2 * i] += left * played[i], to[2 * i + 1] += right * played[i];
        }
        played = played.subspan(count);
        start += count;
    }
}

// Tunes strike the same note hundreds of times: two takes of it are enough.
Samples PlayNotes(const Score& score) {
    constexpr size_t kTakes = 2;
    Chance chance = score.chance;
    // Volume and pan aren't in the key, as AddNote applies them afterwards.
    std::map<std::tuple<const Instrument*, Stroke, uint32_t>, Samples> played;
    Samples out;
    // The margins are for what Loop appends, so that the wave needn't move for it.
    out.reserve((score.frames + 2 * FramesOf(kLoopMargin)) * score.channels);
    out.resize(score.frames * score.channels);
    for (const Note& note : score.notes) {
        Samples& samples = played[{note.instrument, note.stroke, chance.Below(kTakes)}];
        if (samples.empty()) samples = note.instrument->Play(note.stroke, chance);
        AddNote(note, samples, score, out);
    }
    return out;
}

void AddRoom(const Score& score, Samples& stereo) {
    Room room(score.roomSeconds);
    // A loop's first sample has the echo of its last ones.
    const size_t echoing = score.loops ? std::min(2 * FramesOf(score.roomSeconds), stereo.size()) : 0;
    // Fills the room with the end while that is still dry, and drops the answers; so it must run
    // before the echo is added below.
    for (size_t i = stereo.size() - echoing; i < stereo.size(); i += 2) room.Answer(stereo[i] + stereo[i + 1]);
    for (size_t i = 0; i < stereo.size(); i += 2) {
        const Room::Echo echo = room.Answer(stereo[i] + stereo[i + 1]);
        stereo[i] += score.roomShare * echo.left;
        stereo[i + 1] += score.roomShare * echo.right;
    }
}

float PressBelow(float ceiling, float sample) {
    // With a ceiling of 0.5, samples up to 0.25 stay as they are, and 0.5 becomes 0.43.
    const float knee = ceiling / 2;
    if (std::abs(sample) <= knee) return sample;
    const float over = std::abs(sample) / knee - 1;
    return std::copysign(knee * (1 + over / std::sqrt(1 + over * over)), sample);
}

// The root of the mean square, over the loudest stretch of so many samples.
float MeasureLevel(const Samples& samples, size_t stretch, const auto& shape) {
    const auto power = [&](size_t i) { return shape(samples[i]) * shape(samples[i]); };
    double sum = 0, most = 0;
    for (size_t i = 0; i < samples.size(); ++i) {
        // A running sum: the newest comes in, and the one that leaves the stretch goes out.
        sum += power(i) - (i < stretch ? 0 : power(i - stretch));
        most = std::max(most, sum);
    }
    return static_cast<float>(std::sqrt(most / static_cast<double>(stretch)));
}

// Pressing takes loudness away from short knocks, so their gain is found in rounds.
void Level(const Score& score, Samples& samples) {
    const size_t stretch = score.onAverage ? samples.size() : FramesOf(0.1) * score.channels;
    const float wanted = std::exp2(score.decibels / 6.0206f);
    const float raw = MeasureLevel(samples, stretch, std::identity());
    // Silence stays as it is; the gain would divide by 0.
    if (raw == 0) return;
    float gain = wanted / raw;
    const auto press = [&](float sample) { return PressBelow(score.ceiling, gain * sample); };
    for (int rounds = score.onAverage ? 0 : 4; rounds > 0; --rounds) {
        // press holds the gain by reference, so each round measures with the latest one.
        gain *= wanted / MeasureLevel(samples, stretch, press);
    }
    for (float& sample : samples) sample = press(sample);
}

template <class Iterator>
void FadeFromSilence(Iterator sample, size_t count) {
    for (size_t i = 0; i < count; ++i) *sample++ *= static_cast<float>(i) / static_cast<float>(count);
}

// What nobody hears isn't kept in memory.
void End(Recording& recording, bool trims) {
    constexpr float kUnheard = 0.001f;
    Samples& samples = recording.samples;
    const auto isHeard = [](float sample) { return std::abs(sample) > kUnheard; };
    const auto heard = std::find_if(samples.rbegin(), samples.rend(), isHeard).base() - samples.begin();
    // Cut to whole frames, so that both channels end together. A silent recording keeps one frame.
    if (trims) samples.resize(std::min<size_t>(samples.size(), (heard / recording.channels + 1) * recording.channels));
    // Running backwards makes it a fade to silence; it takes at most a quarter, to leave something
    // of short knocks.
    FadeFromSilence(samples.rbegin(), std::min(FramesOf(0.05) * recording.channels, samples.size() / 4));
}

// The loop lies inside the wave: so the first start can be soft, and a packed wave's rough edges aren't at the seam.
void Loop(Recording& recording) {
    Samples& samples = recording.samples;
    const size_t channels = recording.channels, length = samples.size(), margin = FramesOf(kLoopMargin);
    // A loop of 64,000 frames becomes a wave of 67,200 that loops from 1,600 to 65,600; the same
    // samples follow either point, so the jump isn't heard. The copy must come before the fade, or
    // it would be faded too.
    for (size_t i = 0; i < 2 * margin * channels; ++i) samples.push_back(samples[i]);
    FadeFromSilence(samples.begin(), FramesOf(0.002) * channels);
    recording.loopStart = static_cast<uint32_t>(margin);
    recording.loopEnd = static_cast<uint32_t>(margin + length / channels);
}

}  // namespace

Recording Score::Record() const {
    Recording recording{PlayNotes(*this), channels};
    if (roomShare > 0 && channels == 2) AddRoom(*this, recording.samples);
    Level(*this, recording.samples);
    loops ? Loop(recording) : End(recording, frames == 0);
    return recording;
}

}  // namespace discgen
