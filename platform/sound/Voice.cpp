#include "platform/sound/Voice.h"

#include <algorithm>

namespace sound {
namespace {

constexpr float kMiddle = 0.70710678f;  // on both speakers as loud as 1 on one
constexpr float kWidest = 0.8f;         // what is heard in one ear only seems to sit in it
constexpr float kRemotePans[kRemotes] = {-0.4f, 0.4f, -0.8f, 0.8f};

float dot(const FMOD_VECTOR& a, const FMOD_VECTOR& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }

FMOD_VECTOR cross(const FMOD_VECTOR& a, const FMOD_VECTOR& b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

// pan: -1 is left, 1 right.
void addPanned(std::array<float, kBuses>& gains, float gain, float pan) {
    gains[kLeft] += gain * std::sqrt((1 - pan) / 2);
    gains[kRight] += gain * std::sqrt((1 + pan) / 2);
}

void addGliding(const float* __restrict samples, float from, float to, float* __restrict bus) {
    if (from == 0 && to == 0) return;
    const float slope = (to - from) / kBlock;
    for (int i = 0; i < kBlock; ++i) bus[i] += samples[i] * (from + slope * float(i + 1));
}

}  // namespace

void Voice::prepare(Playhead from, Group& into) {
    static_cast<VoiceSettings&>(*this) = {};
    group = &into;
    playhead = std::move(from);
    if (playhead.channels() == 1) speakerLevels[kLeft][0] = speakerLevels[kRight][0] = kMiddle;
    m_gains = {};
    m_step = 0;
    m_age = kWaiting;
}

// Inverse with distance, but brought to 0 at the far one: else many far loops would add up to a carpet.
Voice::Gains Voice::gainsOfPlace(const Listener& listener) const {
    const FMOD_VECTOR& ear = listener.position;
    const FMOD_VECTOR way{position.x - ear.x, position.y - ear.y, position.z - ear.z};
    const float distance = std::sqrt(dot(way, way));
    if (!(distance < far)) return {};
    const float gain = distance <= near ? 1 : near / distance * ((far - distance) / (far - near));
    const FMOD_VECTOR right = cross(listener.up, listener.forward);
    // Within a metre it moves to the middle, so that what passes through the listener doesn't jump.
    const float scale = std::sqrt(dot(right, right)) * std::max(distance, 1.f);
    Gains gains{0, 0, gain};
    addPanned(gains, gain, scale > 0 ? limit(dot(way, right) / scale, -kWidest, kWidest) : 0);
    return gains;
}

Voice::Gains Voice::gainsOfSide(int side, const Surroundings& surroundings) const {
    if (!remotes[side] && !(mode & FMOD_3D)) return {speakerLevels[kLeft][side], speakerLevels[kRight][side], 0};
    Gains gains = remotes[side] ? Gains{} : gainsOfPlace(surroundings.listeners[0]);
    for (int remote = 0; remote < kRemotes; ++remote)
        if (remotes[side] >> remote & 1 && surroundings.speakerOn[remote]) addPanned(gains, 1, kRemotePans[remote]);
    for (float& gain : gains) gain /= float(playhead.channels());  // both sides come from one spot
    return gains;
}

void Voice::plan(const Surroundings& surroundings) {
    float level = volume * eventVolume * std::max(fade - fadePerBlock, 0.f);
    float pitch = playhead.wave() ? surroundings.master.pitch : 1;
    bool held = paused || eventPaused || m_age == kWaiting;
    for (const Group* above = group; above; above = above->parent) {
        level *= above->volume;
        held |= above->paused;
        if (above != &surroundings.master) pitch *= above->pitch;
    }
    const int64_t step = playhead.stepFor(pitch);
    m_moves = !held && step > 0 && !playhead.isStarving(step);
    m_wanted = {};
    m_loudness = 0;
    if (!m_moves) return;  // it dies away at its last speed
    m_step = step;
    for (int side = 0; side < playhead.channels(); ++side) {
        m_wanted[side] = gainsOfSide(side, surroundings);
        for (float& gain : m_wanted[side]) gain *= level * inputMix[side];
        m_loudness += m_wanted[side][kLeft] + m_wanted[side][kRight];
    }
}

void Voice::render(Buses& buses) {
    if (m_age == kFirstBlock) m_gains = m_wanted;  // a glide would blunt the attack
    constexpr std::array<Gains, 2> kSilent{};
    if ((m_gains == kSilent && m_wanted == kSilent) || isStarving()) return;
    float sides[2][kBlock];
    playhead.readBlock(m_step, sides);
    for (int side = 0; side < playhead.channels(); ++side)
        for (int bus = 0; bus < kBuses; ++bus)
            addGliding(sides[side], m_gains[side][bus], m_wanted[side][bus], buses[bus].data());
}

void Voice::advance() {
    m_gains = m_wanted;
    fade -= fadePerBlock;  // also while it is paused, or it would never end
    if (m_moves) playhead.skipBlock(m_step);
    if (m_moves)
        m_age = kUnderWay;
    else if (m_age == kWaiting)
        m_age = kFirstBlock;
}

void Voice::renderEnd(Buses& buses, int blocksLeft) {
    for (int side = 0; side < 2; ++side)
        for (int bus = 0; bus < kBuses; ++bus)
            m_wanted[side][bus] = m_gains[side][bus] * float(blocksLeft - 1) / float(blocksLeft);
    if (playhead.wave()) render(buses);  // a stream's owner expects no more calls
    if (blocksLeft > 1) playhead.skipBlock(m_step);
    m_gains = m_wanted;
}

}  // namespace sound
