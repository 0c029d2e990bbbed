/*
 * Reads blocks of frames from a wave or a user stream at a chosen speed, turning 16-bit samples
 * into floats and interpolating between them. readBlock leaves the position alone, and skipBlock
 * then moves it on by the same step. A wave is read in place, with its loop unrolled. A stream is
 * pulled through its callback into a window, from which passed frames are dropped, so its position
 * stays below one frame.
 */
#include "platform/sound/Playhead.h"

#include <algorithm>

namespace sound {
namespace {

constexpr int64_t kOneFrame = int64_t(1) << 32;

// Catmull-Rom. The samples begin one frame before the position. Gathering apart lets the sums run side by side.
void resample(const float* samples, int stride, int64_t position, int64_t step, float* __restrict result) {
    // At normal speed on a whole frame the curve would give back the samples themselves, so they
    // are copied.
    if (step == kOneFrame && position == 0) {
        for (int i = 0; i < kBlock; ++i) result[i] = samples[(i + 1) * stride];
        return;
    }
    float before[kBlock], from[kBlock], to[kBlock], after[kBlock];
    int32_t fractions[kBlock];
    for (int i = 0; i < kBlock; ++i, position += step) {
        const float* four = samples + (position >> 32) * stride;
        before[i] = four[0];
        from[i] = four[stride];
        to[i] = four[2 * stride];
        after[i] = four[3 * stride];
        // Of the 32 fraction bits 24 are kept: they fit a positive int32_t and a float holds them
        // exactly. Half a frame is 0x800000, which becomes 0.5.
        fractions[i] = int32_t(uint32_t(position) >> 8);
    }
    for (int i = 0; i < kBlock; ++i) {
        const float part = float(fractions[i]) * 0x1p-24f;
        const float cubic = 3 * (from[i] - to[i]) + after[i] - before[i];
        const float square = 2 * before[i] - 5 * from[i] + 4 * to[i] - after[i];
        result[i] = from[i] + 0.5f * part * (to[i] - before[i] + part * (square + part * cubic));
    }
}

void toFloats(const int16_t* samples, int64_t count, float* result) {
    constexpr int kAtOnce = 8;  // a fixed count is what the compiler turns into vector code
    int64_t done = 0;
    for (; done + kAtOnce <= count; done += kAtOnce)
        for (int i = 0; i < kAtOnce; ++i) result[done + i] = float(samples[done + i]) * 0x1p-15f;
    for (; done < count; ++done) result[done] = float(samples[done]) * 0x1p-15f;
}

}  // namespace

Playhead::Playhead(const UserStream& stream) : m_rate(stream.rate), m_channels(stream.channels), m_stream(stream) {
    m_window.reserve(size_t(kMaxSpan * m_channels));  // the mix allocates nothing
    // One silent frame stands in for the one before the start.
    m_window.resize(size_t(m_channels));
}

int64_t Playhead::stepFor(float pitch) const {
    // The cap keeps spanOf within kMaxSpan, the size of the buffers. A wave at half of kRate with
    // pitch 1 steps by half a frame, 1 << 31.
    return int64_t(std::min<double>(double(pitch) * m_rate / kRate, kMaxSpeed) * kOneFrame);
}

// How many frames a block looks at, from the one before the position on.
int Playhead::spanOf(int64_t step) const { return int((m_position % kOneFrame + step * kBlock) >> 32) + 4; }

bool Playhead::isStarving(int64_t step) const {
    // Near the end of the wave only the frames that exist are waited for.
    return m_wave && std::min(frame() + spanOf(step), m_wave->frames) > m_wave->framesRead();
}

unsigned Playhead::milliseconds() const { return unsigned((m_wave ? frame() : m_framesPulled) * 1000 / m_rate); }

int64_t Playhead::intoLoop(int64_t frame) const {
    if (!m_loops || frame < m_wave->loopEnd) return frame;
    // With a loop from 100 to 300, frame 650 becomes 100 + 550 % 200 = 250.
    return m_wave->loopStart + (frame - m_wave->loopStart) % (m_wave->loopEnd - m_wave->loopStart);
}

void Playhead::copyFromWave(int frames, float* samples) const {
    const int64_t end = m_loops ? m_wave->loopEnd : m_wave->frames;
    // After a jump back, the frame before loopStart is the loop's last one, so the curve runs on
    // smoothly over the seam.
    int64_t next = m_hasLooped && frame() == m_wave->loopStart ? end - 1 : frame() - 1;
    for (int64_t left = frames; left > 0;) {
        // Each round takes one run: the single silent frame before the start, samples up to the
        // end, or silence for all that is left.
        const int64_t count = next < 0 ? 1 : next < end ? std::min(left, end - next) : left;
        if (next < 0 || next >= end)
            std::fill_n(samples, count * m_channels, 0.f);
        else
            toFloats(m_wave->samples() + next * m_channels, count * m_channels, samples);
        samples += count * m_channels;
        left -= count;
        next = intoLoop(next + count);
    }
}

void Playhead::pull(int frames) {
    const size_t there = m_window.size(), wanted = size_t(frames * m_channels);
    if (wanted <= there) return;
    m_window.resize(wanted);  // what the callback leaves alone is silence
    m_stream.read(m_stream.sound, &m_window[there], unsigned((wanted - there) * sizeof(int16_t)));
    m_framesPulled += int64_t(wanted - there) / m_channels;
}

void Playhead::readBlock(int64_t step, float (&sides)[2][kBlock]) {
    float samples[2 * kMaxSpan];
    const int span = spanOf(step);
    if (m_wave) {
        copyFromWave(span, samples);
    } else {
        pull(span);
        toFloats(m_window.data(), span * m_channels, samples);
    }
    for (int side = 0; side < m_channels; ++side)
        resample(samples + side, m_channels, m_position % kOneFrame, step, sides[side]);
}

void Playhead::skipBlock(int64_t step) {
    // After readBlock with the same step this pulls nothing. Without it the callback is still
    // called, so an unheard stream moves on too.
    if (!m_wave) pull(spanOf(step));
    m_position += step * kBlock;
    const int64_t reached = frame();
    m_position %= kOneFrame;
    if (!m_wave) {
        // The window again begins one frame before the position, and four frames stay for the next
        // block.
        m_window.erase(m_window.begin(), m_window.begin() + reached * m_channels);
        return;
    }
    const int64_t next = std::min(intoLoop(reached), m_wave->frames);
    m_hasLooped |= m_loops && next != reached;
    m_position += next * kOneFrame;
}

void Playhead::seek(int64_t frame) {
    m_position = std::min(intoLoop(frame), m_wave->frames) * kOneFrame;
    m_hasLooped = false;
}

}  // namespace sound
