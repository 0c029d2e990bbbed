// What stands behind a channel and a channel group. Nothing is pushed down the tree: each block, a voice works out its
// gains from itself up through its groups.
#pragma once

#include <array>

#include "platform/sound/Playhead.h"

namespace sound {

constexpr int kRemotes = 4;
enum Bus { kLeft, kRight, kRoom, kBuses };
using Buses = std::array<std::array<float, kBlock>, kBuses>;

struct Group : FMOD::ChannelGroup {
    bool isWithin(const Group& other) const { return this == &other || (parent && parent->isWithin(other)); }

    Group* parent = nullptr;
    float volume = 1, pitch = 1;
    bool paused = false;
    bool isOfEvent = false;  // it goes with its event, so nothing else may hang in it
};

struct Listener {
    FMOD_VECTOR position{}, velocity{}, forward{0, 0, 1}, up{0, 1, 0};
};

// What all voices have in common.
struct Surroundings {
    Group master;
    std::array<Listener, 4> listeners;
    bool speakerOn[kRemotes] = {};
};

// What a start sets anew.
struct VoiceSettings {
    Group* group = nullptr;
    float volume = 1, eventVolume = 1;
    bool paused = false, eventPaused = false;
    int priority = 128;
    float fade = 1, fadePerBlock = 0;
    int blocksToDie = 1;  // once it is cut off; else it would click

    FMOD_MODE mode = FMOD_2D;
    FMOD_VECTOR position{}, velocity{};
    float near = 1, far = 10000;

    // For each side of the wave.
    float inputMix[2] = {1, 1};
    int remotes[2] = {};                           // a mask; 0 is the television
    float speakerLevels[2][2] = {{1, 0}, {0, 1}};  // [speaker][side]
};

class Voice : public FMOD::Channel, public VoiceSettings {
public:
    void prepare(Playhead from, Group& into);

    // A block: plan; perhaps mute; render, if anybody listens; advance.
    void plan(const Surroundings& surroundings);
    float loudness() const { return m_loudness; }
    void mute() { m_wanted = {}; }
    void render(Buses& buses);
    void advance();

    void renderEnd(Buses& buses, int blocksLeft = 1);  // one of the blocks in which it dies away
    bool hasEnded() const { return fade <= 0 || playhead.hasEnded(); }
    bool isStarving() const { return playhead.isStarving(m_step); }

    Playhead playhead;
    bool playing = false;

private:
    using Gains = std::array<float, kBuses>;

    Gains gainsOfSide(int side, const Surroundings& surroundings) const;
    Gains gainsOfPlace(const Listener& listener) const;

    std::array<Gains, 2> m_gains{}, m_wanted{};  // at the block's beginning and end, for each side
    float m_loudness = 0;
    int64_t m_step = 0;
    bool m_moves = false;
    enum { kWaiting, kFirstBlock, kUnderWay } m_age = kWaiting;
};

}  // namespace sound
