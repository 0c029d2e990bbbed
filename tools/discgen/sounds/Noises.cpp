/*
 * Builds the Score of one take of a sound. ReadNoise gives each line to one of three readers,
 * which append notes, and then lets Loosen bend all of them by the take. The Chance is seeded with
 * the name and the take, so a take comes out the same each time, as long as the order of draws
 * stays. Notes point at instruments in the band, which must outlive the score.
 */
#include "tools/discgen/sounds/Noises.h"

#include <algorithm>
#include <cmath>

namespace discgen {

namespace {

// The calm music reaches the ear at -32 dB on each side, and a wave with one channel loses 3 dB on its way there.
constexpr float kLoudZero = -21, kMonoLoss = 3;
constexpr float kNoiseCeiling = 0.5f;  // a blow, a cry and the band must fit together
constexpr float kLongestNoise = 120, kShortBlow = 0.09f;

// What runs and scatterings have in common.
struct Span {
    // Fields are initialised in the order of their declaration, which is therefore the order of
    // the words; end takes begin as its lower limit.
    Span(Words& words, const Statement& line, const Band& band)
        : instrument(band.Find(words.Text("a maker"), line)),
          pitches(ReadPitches(words.Text("notes"), line)),
          begin(words.Real(0, kLongestNoise)),
          end(words.Real(begin, kLongestNoise)),
          firstStrength(words.Real(0.01f, 1)),
          lastStrength(words.Real(0.01f, 1)) {}

    Note At(float share, int pitch) const {
        const float strength = firstStrength + (lastStrength - firstStrength) * share;
        return {&instrument, {static_cast<float>(pitch), strength, kShortBlow}, begin + (end - begin) * share, 1};
    }

    const Instrument& instrument;
    std::vector<int> pitches;
    float begin, end, firstStrength, lastStrength;
};

void AddRun(Words& words, const Statement& line, const Band& band, Score& score) {
    const Span span(words, line, band);
    // Lean stays between -1 and 1, so time never runs backwards. With hurry 0.5 it is 1/3, and
    // four notes stand at shares 0, 0.41, 0.74 and 1.
    const float hurry = words.Takes("hurry") ? words.Real(0.05f, 20) : 1, lean = (1 - hurry) / (1 + hurry);
    for (size_t i = 0; i < span.pitches.size(); ++i) {
        // A lone note lands on share 0 instead of dividing by 0.
        const float even = static_cast<float>(i) / static_cast<float>(std::max<size_t>(span.pitches.size() - 1, 1));
        score.notes.push_back(span.At(even + lean * even * (1 - even), span.pitches[i]));
    }
}

// Each falls into a stretch of its own, so that there are neither heaps nor holes.
void AddScattering(Words& words, const Statement& line, const Band& band, Score& score) {
    const int count = words.Int(1, 1000);
    const Span span(words, line, band);
    for (int i = 0; i < count; ++i) {
        const float share = (static_cast<float>(i) + score.chance.Between(0, 1)) / static_cast<float>(count);
        Note note = span.At(share, span.pitches[score.chance.Below(span.pitches.size())]);
        note.stroke.stray = score.chance.Between(0.85f, 1.15f);
        note.volume = score.chance.Between(0.5f, 1);
        score.notes.push_back(note);
    }
}

void AddStroke(Words& words, const Statement& line, const Band& band, Score& score) {
    Note note{&band.Find(line.Head(), line), {}, words.Real(0, kLongestNoise), 1};
    note.stroke.pitch = static_cast<float>(ReadPitch(words.Text("a note"), line));
    note.stroke.strength = words.Real(0.01f, 1);
    note.stroke.heldSeconds = words.IsNumber() ? words.Real(0, 10) : kShortBlow;
    score.notes.push_back(note);
}

// Takes share out the range of pitches evenly: by chance two of them would be alike.
void Loosen(Score& score, const Playing& playing, int take) {
    // Four takes get -1, -1/3, 1/3 and 1; a single one stays in the middle.
    const float side = playing.takes > 1 ? 2 * static_cast<float>(take) / static_cast<float>(playing.takes - 1) - 1 : 0;
    // On "c5 d5 e5", take 2 is 76 - 72 = 4 semitones above the written notes.
    const int shift = playing.key + (playing.on.empty() ? 0 : playing.on[take % playing.on.size()] - playing.on[0]);
    for (Note& note : score.notes) {
        note.stroke.pitch += static_cast<float>(shift);
        note.stroke.stray *= 1 + playing.loose * side;
        // A factor, so that strokes at 0 seconds stay there.
        note.seconds *= 1 + playing.loose * score.chance.Around();
        note.volume *= 1 + 2 * playing.loose * score.chance.Around();
        if (playing.wide) note.pan = 0.8f * score.chance.Around();
    }
    // Downwards only: with loose 0.1, by up to 2 dB.
    score.decibels += 20 * playing.loose * score.chance.Between(-1, 0);
}

}  // namespace

Score ReadNoise(const Statement& sound, const Playing& playing, int take, const Band& band) {
    Score score{.chance = Chance(sound.words[1], take),
                .channels = playing.wide ? 2 : 1,
                .frames = FramesOf(playing.loopSeconds),
                .loops = playing.loopSeconds > 0,
                .decibels = kLoudZero + playing.loud - (playing.wide ? kMonoLoss : 0),
                .ceiling = kNoiseCeiling};
    for (const Statement& line : sound.block) {
        Words words(line);
        // Whatever is neither run nor scatter counts as a maker's name; Find complains if there is
        // none.
        const auto add = line.Head() == "run" ? AddRun : line.Head() == "scatter" ? AddScattering : AddStroke;
        add(words, line, band, score);
        words.End();
    }
    Loosen(score, playing, take);
    return score;
}

}  // namespace discgen
