// A place in a wave or in a user stream, and the frames that follow it at some speed.
//
// Places and steps are frames in fixed point (32.32), and reading doesn't move: a block that is skipped ends exactly
// where one that is mixed does.
#pragma once

#include <vector>

#include "platform/sound/Common.h"
#include "platform/sound/Wave.h"

namespace sound {

struct UserStream {
    FMOD::Sound* sound = nullptr;
    FMOD_SOUND_PCMREADCALLBACK read = nullptr;
    int rate = kRate, channels = 1;
};

class Playhead {
public:
    Playhead() = default;
    Playhead(Wave& wave, bool loops) : m_wave(&wave), m_loops(loops), m_rate(wave.rate), m_channels(wave.channels) {}
    explicit Playhead(const UserStream& stream);

    Wave* wave() const { return m_wave; }  // null for a stream
    int channels() const { return m_channels; }
    int64_t stepFor(float pitch) const;
    bool isStarving(int64_t step) const;  // the next block isn't read yet
    bool hasEnded() const { return m_wave && !m_loops && frame() >= m_wave->frames; }
    unsigned milliseconds() const;
    int64_t frameAt(unsigned milliseconds) const { return int64_t(milliseconds) * m_rate / 1000; }

    void readBlock(int64_t step, float (&sides)[2][kBlock]);
    void skipBlock(int64_t step);
    void seek(int64_t frame);  // waves only

private:
    static constexpr int kMaxSpeed = 16;  // frames read for one that is played
    static constexpr int kMaxSpan = kBlock * kMaxSpeed + 4;

    int64_t frame() const { return m_position >> 32; }
    int spanOf(int64_t step) const;
    int64_t intoLoop(int64_t frame) const;
    void copyFromWave(int frames, float* samples) const;
    void pull(int frames);

    Wave* m_wave = nullptr;
    bool m_loops = false, m_hasLooped = false;
    int m_rate = kRate, m_channels = 1;
    int64_t m_position = 0;

    UserStream m_stream;
    std::vector<int16_t> m_window;  // what was pulled, from the frame before the position on
    int64_t m_framesPulled = 0;
};

}  // namespace sound
