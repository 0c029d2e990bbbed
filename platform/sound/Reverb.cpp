/*
 * Adds the sound of a room to a stereo block, from a mono input. The input is filtered into a
 * ring, from which the early echoes are read directly, while the tail takes it later, through the
 * all-passes, into delay lines that are mixed and fed back. set only notes what is wanted;
 * addBlock glides the levels there within one block. All rings share the clock m_time, so the
 * input must be written before the echoes read it, and the clock moves on last.
 */
#include "platform/sound/Reverb.h"

#include <algorithm>
#include <memory>
#include <numbers>

namespace sound {
namespace {

// Primes, so that the repeats of different lines seldom fall together. The longest, with its sway
// and one more frame for interpolation, must fit the 8192 samples of a line.
constexpr unsigned kLineFrames[] = {1733, 2221, 2833, 3407, 4159, 4973, 5879, 6763};
constexpr unsigned kAllPassFrames[] = {225, 341, 557, 839};
constexpr unsigned kEchoFrames[] = {0, 149, 353, 509, 787, 1013, 1361, 1657};  // left and right in turn
constexpr float kEchoGains[] = {0.5f, 0.48f, -0.4f, 0.38f, 0.3f, -0.29f, -0.22f, 0.2f};
constexpr double kSwayFrames = 16, kSwayHertz = 0.7;  // keeps single tones from ringing
constexpr int kBlocksToRest = 20;
// Added to the input so that fading filters don't sink into denormal numbers, which are slow to
// compute with.
constexpr float kAgainstDenormals = 1e-18f;

float gainOfLevel(int level, int highest) {
    // Levels are hundredths of a decibel: -2000 gives 0.1. The lowest gives exactly 0, which
    // silent() tests for.
    return level <= -10000 ? 0 : std::pow(10.f, float(std::min(level, highest)) / 2000);
}

float poleAt(float hertz) { return 1 - std::exp(-2 * std::numbers::pi_v<float> * hertz / kRate); }

// The last frame of the block arrives at the new value, so the next block goes on from there
// without a step.
float glide(float from, float to, int frame) { return from + (to - from) * (float(frame + 1) * (1.f / kBlock)); }

void butterfly(float* __restrict first, float* __restrict second) {
    for (int i = 0; i < kBlock; ++i) {
        const float sum = first[i] + second[i];
        second[i] = first[i] - second[i];
        first[i] = sum;
    }
}

}  // namespace

void Reverb::set(const FMOD_REVERB_PROPERTIES& properties) {
    m_properties = properties;
    const float decay = limit(properties.DecayTime, 0.1f, 20),
                highDecay = decay * limit(properties.DecayHFRatio, 0.1f, 1);
    const float room = gainOfLevel(properties.Room, 0);
    m_wantedLevels.early = room * gainOfLevel(properties.Reflections, 1000);
    // A longer decay piles up more sound, so the tail is turned down for it: 4 seconds get half
    // the gain of 1 second.
    m_wantedLevels.late = room * gainOfLevel(properties.Reverb, 2000) * 0.35f / std::sqrt(decay);
    m_highGain = gainOfLevel(properties.RoomHF, 0);
    m_lowGain = gainOfLevel(properties.RoomLF, 0);
    m_highPole = poleAt(limit(properties.HFReference, 20, 20000));
    m_lowPole = poleAt(limit(properties.LFReference, 20, 1000));
    // Staying below 1 lets the feedback in the all-passes die away.
    m_diffusion = 0.62f * limit(properties.Diffusion, 0, 1);
    for (int line = 0; line < kLines; ++line) {
        const float seconds = float(kLineFrames[line]) / kRate;
        // A factor of 0.001 is 60 dB, lost over the decay time. A line of 0.1 seconds with a decay
        // of 1 second gets about 0.5 a pass, and ten passes make the 60 dB.
        m_lineGains[line] = std::pow(0.001f, seconds / decay);
        m_lineHighGains[line] = std::pow(0.001f, seconds / highDecay);
    }
    const auto early = unsigned(limit(properties.ReflectionsDelay, 0, 0.3f) * kRate);
    const Delays delays{early, early + unsigned(limit(properties.ReverbDelay, 0, 0.1f) * kRate)};
    // Only a real change starts the wait again; setting the same delays at every tick doesn't hold
    // it up.
    if (delays != m_wantedDelays) m_blocksAtRest = 0;
    m_wantedDelays = delays;
}

void Reverb::addBlock(const float* input, float* left, float* right) {
    if (m_levels.silent() && m_wantedLevels.silent()) return;
    // The delays jump while nothing is heard through them.
    if (m_levels.silent() || m_levels.taps == 0) m_delays = m_wantedDelays;
    // After 20 blocks of rest the next one fades the taps to 0. The block after that takes the new
    // delays and fades the taps in again.
    m_wantedLevels.taps = m_delays != m_wantedDelays && ++m_blocksAtRest > kBlocksToRest ? 0 : 1;
    takeInput(input);
    addEarly(left, right);
    addLate(left, right);
    m_time += kBlock;
    m_levels = m_wantedLevels;
    if (m_levels.silent()) std::construct_at(&m_memory);  // the next room doesn't begin with this one's tail
}

void Reverb::takeInput(const float* input) {
    float belowHigh = m_memory.belowHigh, belowLow = m_memory.belowLow;
    for (int i = 0; i < kBlock; ++i) {
        float sample = input[i] + kAgainstDenormals;
        // The low-pass splits the sample in two, and only the part above it is scaled by the high
        // gain. The low gain works the other way: 1 changes nothing, 0 takes the lows out.
        belowHigh += m_highPole * (sample - belowHigh);
        sample = belowHigh + m_highGain * (sample - belowHigh);
        belowLow += m_lowPole * (sample - belowLow);
        m_memory.input.at(m_time + i) = sample + (m_lowGain - 1) * belowLow + kAgainstDenormals;
    }
    m_memory.belowHigh = belowHigh;
    m_memory.belowLow = belowLow;
}

void Reverb::addEarly(float* left, float* right) {
    const float from = m_levels.early * m_levels.taps, to = m_wantedLevels.early * m_wantedLevels.taps;
    for (int i = 0; i < kBlock; ++i) {
        // Early on this wraps below zero. The ring's size is a power of two, so the index still
        // comes out right and finds silence.
        const uint64_t time = m_time + i - m_delays.early;
        float leftSum = 0, rightSum = 0;
        for (size_t echo = 0; echo < std::size(kEchoFrames); echo += 2) {
            leftSum += kEchoGains[echo] * m_memory.input.at(time - kEchoFrames[echo]);
            rightSum += kEchoGains[echo + 1] * m_memory.input.at(time - kEchoFrames[echo + 1]);
        }
        left[i] += glide(from, to, i) * leftSum;
        right[i] += glide(from, to, i) * rightSum;
    }
}

void Reverb::diffuse(float* block) {
    for (int i = 0; i < kBlock; ++i)
        block[i] = glide(m_levels.taps, m_wantedLevels.taps, i) * m_memory.input.at(m_time + i - m_delays.late);
    for (int pass = 0; pass < kAllPasses; ++pass) {
        auto& delay = m_memory.allPasses[pass];
        // Frame by frame, since a block longer than the delay reads back what this loop has just
        // written.
        for (int i = 0; i < kBlock; ++i) {
            const float delayed = delay.at(m_time + i - kAllPassFrames[pass]), fed = block[i] + m_diffusion * delayed;
            delay.at(m_time + i) = fed;
            block[i] = delayed - m_diffusion * fed;
        }
    }
}

// Every line is longer than a block, so all that a block reads has been written.
void Reverb::readLine(int line, float* block) {
    const auto lengthAt = [&](uint64_t time) {
        // Each line sways an eighth of a turn apart from the one before. The length at the end of
        // a block is the one at the start of the next, so it doesn't jump.
        const double turns = double(time) * kSwayHertz / kRate + double(line) / kLines;
        return float(kLineFrames[line] + kSwayFrames * std::sin(2 * std::numbers::pi * turns));
    };
    const float from = lengthAt(m_time), to = lengthAt(m_time + kBlock);
    const float gain = m_lineGains[line], highGain = m_lineHighGains[line], pole = m_highPole;
    auto& delay = m_memory.lines[line];
    float low = m_memory.lineLows[line];
    for (int i = 0; i < kBlock; ++i) {
        const float length = glide(from, to, i);
        const int whole = int(length);
        const float newer = delay.at(m_time + i - whole), older = delay.at(m_time + i - whole - 1);
        // A length of 1733.25 takes three quarters of the sample 1733 frames back and one quarter
        // of the one before it.
        const float sample = newer + (older - newer) * (length - float(whole));
        low = (1 - pole) * low + pole * sample;
        // The highs get the smaller or equal gain, so they die away no later than the lows.
        block[i] = gain * low + highGain * (sample - low);
    }
    m_memory.lineLows[line] = low;
}

void Reverb::addLate(float* left, float* right) {
    float input[kBlock], lines[kLines][kBlock];
    diffuse(input);
    // All lines are read before any is written, since each one is fed from all of them.
    for (int line = 0; line < kLines; ++line) readLine(line, lines[line]);
    for (int i = 0; i < kBlock; ++i) {
        const float level = glide(m_levels.late, m_wantedLevels.late, i);
        // The sides listen to different lines, with mixed signs, which makes the tail wide.
        left[i] += level * (lines[0][i] - lines[2][i] + lines[5][i] - lines[7][i]);
        right[i] += level * (lines[1][i] - lines[3][i] + lines[4][i] - lines[6][i]);
    }
    // A Hadamard matrix: each line feeds all, and no energy is won or lost.
    for (int span = 1; span < kLines; span *= 2)
        for (int line = 0; line < kLines; ++line)
            if (!(line & span)) butterfly(lines[line], lines[line + span]);
    // Three rounds of butterflies double the energy each time, eightfold in all, and this takes it
    // back. So the decay comes from the gains in readLine alone.
    const float scale = 1 / std::sqrt(float(kLines));
    for (int line = 0; line < kLines; ++line)
        for (int i = 0; i < kBlock; ++i) m_memory.lines[line].at(m_time + i) = scale * lines[line][i] + input[i];
}

}  // namespace sound
