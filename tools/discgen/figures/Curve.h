// One number of a clip over time: keys, the ways between them, and waves on top.
#pragma once

#include <vector>

namespace discgen {

// How a key is reached.
enum class Ease {
    kSmooth,  // without a jolt, and never beyond the key
    kEven,
    kClack,  // ever faster, and stops dead
    kBrake,  // sets off at once and comes to rest
};

class Curve {
public:
    struct Key {
        float frame, value;
        Ease ease;
    };
    struct Wave {
        float size, period;
        float from, to;  // it rises through 0 at `from` and dies down until `to`; with `to` not behind it, it goes on
    };

    Curve(float rest, float length, bool loops) : m_rest(rest), m_length(length), m_loops(loops) {}

    // In place of the key at that frame. A clip that doesn't loop begins at rest unless frame 0 has a key.
    void Set(Key key);
    void Hold(float from, float to, float first, float last);  // evenly, in place of the keys between these frames
    void Add(const Wave& wave) { m_waves.push_back(wave); }
    void AddSlope(float whole) { m_slope += whole / m_length; }  // that much more at the end than at the start

    float At(float frame) const;

private:
    Key KeyAt(int index) const;  // in a loop, those before the first and behind the last come round again
    float SlopeAt(int index) const;
    float BetweenKeys(float frame) const;

    float m_rest, m_length;
    bool m_loops;
    std::vector<Key> m_keys;  // in the order of time
    std::vector<Wave> m_waves;
    float m_slope = 0;
};

}  // namespace discgen
