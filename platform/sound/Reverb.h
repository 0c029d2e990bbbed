// The room: eight early echoes, and a tail from eight delay lines that feed one another behind four all-passes.
//
// Its values may change at every tick without crackling: levels glide, the lines keep their lengths, and the two
// delays follow only when the values have come to rest. Values out of range count as the nearest in range.
#pragma once

#include <array>
#include <cstdint>

#include "platform/sound/Common.h"

namespace sound {

class Reverb {
public:
    void set(const FMOD_REVERB_PROPERTIES& properties);
    const FMOD_REVERB_PROPERTIES& properties() const { return m_properties; }
    void addBlock(const float* input, float* left, float* right);

private:
    static constexpr int kLines = 8, kAllPasses = 4;

    template <unsigned kSize>
    struct Delay {
        float& at(uint64_t time) { return samples[time % kSize]; }
        std::array<float, kSize> samples{};
    };
    struct Delays {
        unsigned early = 0, late = 0;  // frames
        bool operator==(const Delays&) const = default;
    };
    struct Memory {
        Delay<32768> input;
        Delay<1024> allPasses[kAllPasses];
        Delay<8192> lines[kLines];
        float belowHigh = 0, belowLow = 0, lineLows[kLines] = {};
    };
    struct Levels {
        float early = 0, late = 0, taps = 1;
        bool silent() const { return early == 0 && late == 0; }
    };

    void takeInput(const float* input);
    void addEarly(float* left, float* right);
    void diffuse(float* block);
    void readLine(int line, float* block);
    void addLate(float* left, float* right);

    FMOD_REVERB_PROPERTIES m_properties = [] {
        FMOD_REVERB_PROPERTIES off{};
        off.Room = -10000;
        return off;
    }();
    Levels m_levels, m_wantedLevels;
    Delays m_delays, m_wantedDelays;
    int m_blocksAtRest = 0;  // since the wanted delays changed
    float m_highPole = 0, m_lowPole = 0, m_highGain = 0, m_lowGain = 0, m_diffusion = 0;
    float m_lineGains[kLines] = {}, m_lineHighGains[kLines] = {};
    Memory m_memory;
    uint64_t m_time = 0;  // frames
};

}  // namespace sound
