// What a thing sounds like: the sum of the ways in which it shakes.
//
//     maker xylophone { ring 1 1 1.1; ring 3.96 0.28 0.28; hit 0.35 0.012 1700 0.004 }
//
//     ring PITCH LOUDNESS SECONDS                 a tone at so many times the note's pitch, which dies away. Wood is
//     some
//                                                 of them, out of tune with one another, the high ones short
//     ring … drop AMOUNT SECONDS                  it begins that much higher (below 0: lower) and slides home
//     string LOUDNESS SECONDS BRIGHTNESS PLACE    plucked at this share of its length
//     pipe LOUDNESS RISE BREATH TREMBLE           blown, for as long as the note is held
//     hit LOUDNESS SECONDS HERTZ WIDTH            the stick: a short noise, the broader the smaller the width (seconds)
//     whoosh LOUDNESS SECONDS FROM TO WIDTH       air that swells and fades between two pitches; a small width whistles
//     rattle SECONDS PAUSE                        what stands before it comes again and again: wood that sticks and
//     slips
//
// Hits and whooshes don't follow the note. Softly struck, the high tones are weaker.
#pragma once

#include "tools/discgen/sounds/Chance.h"
#include "tools/discgen/source/Statement.h"

namespace discgen {

// Toys have nothing to say above 16,000 Hz, and writing the music takes its time by the sample.
inline constexpr int kSoundRate = 32000;
using Samples = std::vector<float>;

size_t FramesOf(double seconds);

struct Stroke {
    float pitch = 72;  // in semitones; 69 is a4
    float strength = 1;
    float heldSeconds = 0;
    float stray = 1;  // multiplies all pitches, those of noises too

    auto operator<=>(const Stroke&) const = default;
};

class Instrument {
public:
    explicit Instrument(const Statement& source);

    bool IsBlown() const;  // only then it counts how long a note is held
    Samples Play(const Stroke& stroke, Chance& chance) const;

private:
    struct Shake {
        void (*add)(const std::vector<float>& numbers, const Stroke& stroke, Chance& chance, Samples& out);
        std::vector<float> numbers;
    };
    static Shake ReadShake(const Statement& statement);

    std::vector<Shake> m_shakes;
};

}  // namespace discgen
