/*
 * Turns the block of a tune into the timed notes of a score. The chords come first, because they
 * fix the number of bars; each part is then gathered as one flat list of steps over all bars, and
 * played only when its length fits. PlayStep gives each step its time, strength and pitches, with
 * the chord that lies under it. Chance is drawn from the score as notes are made, so a change in
 * the order of parts or draws changes all that follows. The notes point to the band's instruments,
 * so the band must outlive the score.
 */
#include "tools/discgen/sounds/Tunes.h"

#include <algorithm>
#include <array>

namespace discgen {

namespace {

constexpr float kTuneCeiling = 0.85f;  // packing overshoots a little

class TuneReader {
public:
    // Steps are whole frames, or a layer of half the length would drift away from the others.
    TuneReader(const Playing& playing, int take, const Band& band, Score& score)
        : m_playing(playing), m_take(take), m_band(band), m_score(score), m_stepFrames(FramesOf(30 / playing.speed)) {}

    void Read(const Statement& tune) {
        for (const Statement& line : tune.block) {
            // Only one line of chords is taken, since a second would change the number of bars
            // under parts that have been played.
            if (line.Head() == "chords" && m_chords.empty()) {
                ReadChords(line);
            } else if (line.Head() == "part" && !m_chords.empty()) {
                ReadPart(line);
            } else {
                line.Fail("a tune has its chords, and then parts");
            }
        }
        // A looping tune ends exactly with its last bar, so that the beginning follows in time.
        // "once" adds its seconds for the end to ring: 8 bars of 8 steps at speed 120 take 16
        // seconds, and 17 with "once 1".
        m_score.frames = CountSteps() * m_stepFrames + FramesOf(m_playing.once.value_or(0));
    }

private:
    // The third is counted in semitones above the root: 4 in major, 3 in minor.
    struct Chord {
        int root, third;
    };
    // The line is kept for the errors that show only when the step is played.
    struct Step {
        std::string text;
        int up;
        const Statement* line;
    };
    struct Part {
        const Instrument& instrument;
        float volume, pan = 0;
        int up = 0, octave = 5;
        bool close = false;  // chords needn't stand on their roots
        std::vector<Step> steps{};
    };

    // "C-Am G-C F G" is stored as 8 chords, which are 4 bars, or 32 steps at 8 to the bar.
    size_t CountSteps() const { return m_chords.size() / 2 * m_playing.steps; }

    // A text that is the name of a phrase stands for the phrase, even if it could be read as
    // steps.
    std::vector<std::string> Spell(const std::string& text) const {
        return m_band.phrases.contains(text) ? m_band.phrases.at(text) : SplitBars(text);
    }

    static Chord ReadChord(std::string_view text, const Statement& line) {
        std::string_view kind = text;
        // Takes the note off the front of `kind`, so that "Am" leaves "m".
        const int root = TakeNoteName(kind, line);
        if (!kind.empty() && kind != "m") line.Fail("\"" + std::string(text) + "\" is no chord");
        return {root, kind.empty() ? 4 : 3};
    }

    void ReadChords(const Statement& line) {
        for (Words words(line); !words.IsFinished();) {
            for (const std::string& bar : Spell(words.Text("chords"))) {
                const size_t dash = bar.find('-');
                m_chords.push_back(ReadChord(bar.substr(0, dash), line));
                // A bar with one chord stores it twice, as FindPitch counts in half bars.
                m_chords.push_back(dash == bar.npos ? m_chords.back() : ReadChord(bar.substr(dash + 1), line));
            }
        }
    }

    void ReadPart(const Statement& statement) {
        Words words(statement);
        Part part{m_band.Find(words.Text("a maker"), statement), words.Real(0, 2)};
        // The options are looked for once each, in this order only.
        if (words.Takes("left")) part.pan = -words.Real(0, 1);
        if (words.Takes("right")) part.pan = words.Real(0, 1);
        if (words.Takes("up")) part.up = words.Int(-48, 48);
        if (words.Takes("low")) part.octave = words.Int(1, 7);
        if (words.Takes("close")) part.octave = words.Int(1, 7), part.close = true;
        words.End();
        for (const Statement& line : statement.block) ReadBars(line, part);
        // Must come before playing: FindPitch finds the chord by the number of the step, and with
        // a step too many it would reach behind the end of m_chords.
        if (part.steps.size() != CountSteps()) {
            statement.Fail("the part has " + std::to_string(part.steps.size()) + " steps, and the tune " +
                           std::to_string(CountSteps()));
        }
        for (size_t step = 0; step < part.steps.size(); ++step) PlayStep(part, step);
    }

    void ReadBars(const Statement& line, Part& part) const {
        Words words(line);
        const auto add = [&](const std::string& text, int up = 0) {
            for (const std::string& step : Spell(text)) part.steps.push_back({step, up, &line});
        };
        if (line.Head() == "play") {
            while (!words.IsFinished()) {
                const std::string& text = words.Text("steps");
                add(text, words.Takes("up") ? words.Int(-48, 48) : 0);
            }
        } else if (line.Head() == "rest") {
            // Rests are "." and not "-", so they also end a blown note.
            part.steps.resize(part.steps.size() + words.Int(1, 100) * m_playing.steps, {".", 0, &line});
        } else if (line.Head() == "each") {
            const std::string& bar = words.Text("a bar");
            if (std::ssize(Spell(bar)) != m_playing.steps) line.Fail("\"each\" wants the steps of one bar");
            // Without a number the bar is repeated to the end of the tune. If the steps before it
            // don't fill whole bars, this overshoots, and the count in ReadPart reports it.
            const size_t end =
                words.IsNumber() ? part.steps.size() + words.Int(1, 100) * m_playing.steps : CountSteps();
            while (part.steps.size() < end) add(bar);
        } else if (line.Head() == "either") {
            // The texts of the other takes are read too, so that none is left over at the end and
            // a missing one is noticed in any take.
            for (int take = 0; take < m_playing.takes; ++take) {
                const std::string& text = words.Text("steps for each take");
                if (take == m_take) add(text);
            }
        } else {
            line.Fail("a part has no \"" + line.Head() + "\"");
        }
        words.End();
    }

    std::array<int, 3> FindChord(const Chord& chord, const Part& part) const {
        constexpr int kLowestClose = 7;  // g
        // The 48 keeps the sum from being negative, for which % would give a negative rest: C with
        // key -3 gives 9, an a.
        const int root = (chord.root + m_playing.key + 48) % 12;
        std::array<int, 3> notes = {root, root + chord.third, root + 7};
        if (part.close) {
            // Moves each note into the twelve semitones from g on. C major, 0 4 7, becomes 12 16 7
            // and sorted 7 12 16; "close 3" adds 48, which gives g3 c4 e4. "1" is then the lowest
            // note and not the root.
            for (int& note : notes) note = kLowestClose + (note + 12 - kLowestClose) % 12;
            std::ranges::sort(notes);
        }
        for (int& note : notes) note += 12 * (part.octave + 1);
        return notes;
    }

    int FindPitch(const std::string& note, const Part& part, size_t step) const {
        constexpr int kHighStroke = 72, kLowStroke = 67;
        // Strokes have fixed pitches, which neither key nor "up" moves.
        if (note == "x" || note == "o") return note == "x" ? kHighStroke : kLowStroke;
        const int up = part.up + part.steps[step].up;
        // Each chord covers half a bar: of 8 steps, 0 to 3 take the bar's first chord and 4 to 7
        // its second.
        const auto [first, second, third] = FindChord(m_chords[2 * step / m_playing.steps], part);
        const std::pair<const char*, int> degrees[] = {
            {"1", first}, {"3", second}, {"5", third}, {"8", first + 12}, {"10", second + 12}};
        for (const auto& [name, pitch] : degrees) {
            if (note == name) return pitch + up;
        }
        // Written notes get the key here; the steps of a chord have it from FindChord already.
        return ReadPitch(note, *part.steps[step].line) + m_playing.key + up;
    }

    // Counts the "-" behind the step, up to the end of the part at most. "g5 - -" at speed 120 is
    // held for 2.85 steps of 0.25 seconds, about 0.71; the gap parts it from the next note.
    float FindHeldSeconds(const Part& part, size_t step) const {
        constexpr float kBreath = 0.15f;  // of a step
        size_t held = 1;
        while (step + held < part.steps.size() && part.steps[step + held].text == "-") ++held;
        return (static_cast<float>(held) - kBreath) * static_cast<float>(m_stepFrames) / kSoundRate;
    }

    void PlayStep(const Part& part, size_t step) {
        constexpr double kStrum = 0.009, kSloppy = 0.004;  // seconds
        std::string notes = part.steps[step].text;
        if (notes == "." || notes == "-") return;
        // The sign stands behind the whole step and counts for all its joined notes; it must go
        // before they are looked up.
        const float strength = notes.ends_with(',') ? 0.55f : notes.ends_with('!') ? 1.3f : 1;
        if (strength != 1) notes.pop_back();
        const float heldSeconds = part.instrument.IsBlown() ? FindHeldSeconds(part, step) : 0;
        const double stepSeconds = static_cast<double>(m_stepFrames) / kSoundRate;
        // Six steps make two beats of three, other bars have beats of two. Eight steps are thus
        // stressed 1, 0.8, 0.9, 0.8, 0.9 and so on.
        const size_t inBar = step % m_playing.steps, beat = m_playing.steps == 6 ? 3 : 2;
        const float stress = inBar == 0 ? 1 : inBar % beat == 0 ? 0.9f : 0.8f;
        // Swing delays every second step by a share of a step.
        double seconds = (static_cast<double>(step) + (inBar % 2 ? m_playing.swing : 0)) * stepSeconds;
        // Drawn once for the step, so that joined notes stay together. At the very beginning it
        // could fall before 0, hence the limit.
        seconds = std::max(seconds + kSloppy * m_score.chance.Around(), 0.0);
        std::ranges::replace(notes, '+', ' ');
        for (const std::string& note : SplitBars(notes)) {
            const Stroke stroke{static_cast<float>(FindPitch(note, part, step)), strength, heldSeconds};
            const float volume = part.volume * stress * m_score.chance.Between(0.92f, 1.08f);
            m_score.notes.push_back({&part.instrument, stroke, seconds, volume, part.pan});
            // Joined notes start one after another: the third of "1+3+5" comes 18 milliseconds
            // after the first.
            seconds += kStrum;
        }
    }

    const Playing& m_playing;
    int m_take;
    const Band& m_band;
    Score& m_score;
    // A step lasts 30 / speed seconds, a quarter of a second at speed 120.
    size_t m_stepFrames;
    std::vector<Chord> m_chords;  // two for each bar
};

}  // namespace

Score ReadTune(const Statement& tune, const Playing& playing, int take, const Band& band) {
    // Chance starts from the name and the take, so each take of a tune has its own start. For a
    // layer the name is the layer's own.
    Score score{.chance = Chance(tune.words[1], take),
                .channels = 2,
                .loops = !playing.once,
                .roomShare = playing.roomShare,
                .roomSeconds = playing.roomSeconds,
                .decibels = playing.level,
                .onAverage = true,
                .ceiling = kTuneCeiling};
    TuneReader(playing, take, band, score).Read(tune);
    return score;
}

}  // namespace discgen
