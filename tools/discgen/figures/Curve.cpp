/*
 * Keeps the keys of one number sorted by frame and works out its value at a frame between them.
 * Set and Hold build the list; At has BetweenKeys find the two keys around the frame, then adds
 * the slope and the waves. In a loop KeyAt hands out keys of neighbouring laps, so the way over
 * the seam needs no case of its own.
 */
#include "tools/discgen/figures/Curve.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace discgen {

// Works for frames before 0 too: -3 in a clip of 12 becomes -3 + 12 = 9, and 12 itself becomes 0.
static float WrapFrame(float frame, float length) { return frame - std::floor(frame / length) * length; }

void Curve::Set(Key key) {
    if (m_loops) key.frame = WrapFrame(key.frame, m_length);
    // The rest key goes in before the new one, which replaces it if it is at 0 as well.
    if (!m_loops && m_keys.empty()) m_keys.push_back({0, m_rest, Ease::kSmooth});
    std::erase_if(m_keys, [&](const Key& other) { return other.frame == key.frame; });
    m_keys.insert(std::ranges::lower_bound(m_keys, key.frame, {}, &Key::frame), key);
}

void Curve::Hold(float from, float to, float first, float last) {
    Ease arrival = Ease::kSmooth;
    std::erase_if(m_keys, [&](const Key& key) {
        // Counted from the start of the hold, so that one across the seam works: held from 10 to
        // 14 of 12, a key at 1 has since 3 and goes.
        const float since = m_loops ? WrapFrame(key.frame - from, m_length) : key.frame - from;
        if (since == 0) arrival = key.ease;
        return since > 0 && since < to - from;
    });
    Set({from, first, arrival});
    Set({to, last, Ease::kEven});
}

Curve::Key Curve::KeyAt(int index) const {
    const int count = static_cast<int>(m_keys.size());
    // Two laps are added first because integer division rounds towards 0: of three keys, index -1
    // gives 5 / 3 - 2 = -1, the last key one lap earlier.
    const int laps = (index + 2 * count) / count - 2;  // asked for are at most two before the first
    Key key = m_keys[index - laps * count];
    key.frame += static_cast<float>(laps) * m_length;
    return key;
}

// A smooth way takes over the speed of an even one beside it, and rests where the other eases do.
float Curve::SlopeAt(int index) const {
    if (!m_loops && (index == 0 || index + 1 == static_cast<int>(m_keys.size()))) return 0;
    const Key before = KeyAt(index - 1), key = KeyAt(index), after = KeyAt(index + 1);
    const float arriving = (key.value - before.value) / (key.frame - before.frame);
    const float leaving = (after.value - key.value) / (after.frame - key.frame);
    if (key.ease == Ease::kEven) return arriving;
    if (after.ease == Ease::kEven) return leaving;
    if (key.ease != Ease::kSmooth || after.ease != Ease::kSmooth || arriving * leaving <= 0) return 0;
    // The harmonic mean stays below twice the flatter side, which keeps the curve from
    // overshooting: 1 and 3 give 1.5.
    return 2 * arriving * leaving / (arriving + leaving);
}

float Curve::BetweenKeys(float frame) const {
    if (m_keys.empty()) return m_rest;
    frame = m_loops ? WrapFrame(frame, m_length) : std::max(frame, 0.0f);
    if (!m_loops && frame >= m_keys.back().frame) return m_keys.back().value;
    const int next = static_cast<int>(std::ranges::upper_bound(m_keys, frame, {}, &Key::frame) - m_keys.begin());
    const Key from = KeyAt(next - 1), to = KeyAt(next);
    const float frames = to.frame - from.frame, way = to.value - from.value;
    const float done = (frame - from.frame) / frames, left = 1 - done;
    switch (to.ease) {
        case Ease::kEven:
            return from.value + way * done;
        case Ease::kClack:
            return from.value + way * done * done;
        case Ease::kBrake:
            return to.value - way * left * left;
        default:
            return from.value + way * done * done * (3 - 2 * done) +
                   frames * done * left * (SlopeAt(next - 1) * left - SlopeAt(next) * done);
    }
}

float Curve::At(float frame) const {
    // The slope takes the frame unwrapped, so a loop ends a whole spin further than it began.
    float value = BetweenKeys(frame) + m_slope * frame;
    for (const Wave& wave : m_waves) {
        float since = frame - wave.from, size = wave.size;
        if (wave.to > wave.from) {
            if (m_loops) since = WrapFrame(since, m_length);
            size *= since < 0 ? 0 : std::max(1 - since / (wave.to - wave.from), 0.0f);
        }
        value += size * std::sin(2 * std::numbers::pi_v<float> * since / wave.period);
    }
    return value;
}

}  // namespace discgen
