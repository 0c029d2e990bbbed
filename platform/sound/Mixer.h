// The voices that play, and their sum. It owns none of them. Whoever calls it holds the lock.
#pragma once

#include "platform/sound/Reverb.h"
#include "platform/sound/Voice.h"

namespace sound {

class Mixer {
public:
    void start(Voice& voice);
    void stop(Voice& voice);
    void seek(Voice& voice, int64_t frame);
    const std::vector<Voice*>& voices() const { return m_voices; }  // the oldest first
    void mix(float* stereo, int frames);                            // with null only time passes

    Surroundings surroundings;
    Reverb reverb;
    size_t maxHeard = 0;

private:
    void nextBlock(bool heard);
    void muteSurplus();
    Buses& endAt(int block) { return m_ends[(m_nextEnd + block) % kMostBlocksToDie]; }

    std::vector<Voice*> m_voices;
    std::vector<size_t> m_ranking;
    Buses m_block{};
    static constexpr int kMostBlocksToDie = 64;
    std::array<Buses, kMostBlocksToDie> m_ends{};  // of the voices that were cut, a ring from the next block on
    int m_nextEnd = 0;
    int m_framesUsed = kBlock;
};

}  // namespace sound
