/*
 * Turns the lines of a maker into sound. ReadShake pairs a line with the function that adds its
 * sound and with the numbers it wants; Play then runs them in the order of the lines, all adding
 * to one buffer of a single channel. A rattle repeats what is in the buffer already, so it matters
 * which lines stand before it. They share one Chance: a draw more or less in one function changes
 * the noises of those that follow.
 */
#include "tools/discgen/sounds/Instrument.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "tools/discgen/source/Words.h"

namespace discgen {

size_t FramesOf(double seconds) { return static_cast<size_t>(std::lround(seconds * kSoundRate)); }

namespace {

using Numbers = std::vector<float>;

constexpr double kPi = std::numbers::pi, kTurnPerHertz = 2 * kPi / kSoundRate;
// 14,400 Hz, well under the 16,000 at which the tangent in Tune would run off to infinity.
constexpr double kHighestHertz = 0.45 * kSoundRate;
constexpr double kDiedAway = -6.9;  // the logarithm of a thousandth: what "seconds" are counted to

double HertzOf(const Stroke& stroke) { return 440 * std::exp2((stroke.pitch - 69) / 12.0) * stroke.stray; }

// Makes room for so many seconds, and tells how many frames they are.
size_t Reserve(Samples& out, double seconds) {
    const size_t frames = FramesOf(seconds);
    // It only grows: a short shake must not cut off a longer one that was added before.
    out.resize(std::max(out.size(), frames));
    return frames;
}

// Lets through what is near a pitch, and stays calm while that slides. The width is a share of the pitch.
class Resonance {
public:
    // Call it before the first Pass, as a scale of 0 lets nothing through. m_band and m_low stay
    // as they are, so it can be tuned again while it sounds.
    void Tune(double hertz, double width) {
        m_speed = std::tan(std::min(hertz, kHighestHertz) * kTurnPerHertz / 2);
        m_width = width;
        m_scale = 1 / (1 + m_speed * (m_speed + width));
    }
    double Pass(double sample) {
        const double band = m_scale * (m_band + m_speed * (sample - m_low));
        m_band = 2 * band - m_band;
        m_low += 2 * m_speed * band;
        // Times the width, the peak comes out as loud as it went in, however narrow the band.
        return band * m_width;
    }

private:
    double m_speed = 0, m_width = 0, m_scale = 0, m_band = 0, m_low = 0;
};

void AddTone(double hertz, double loudness, double seconds, Samples& out) {
    // A loudness of 1 gets all of the seconds, one of 0.032 about half, since its logarithm of
    // -3.45 is halfway to -6.9. At 0 the logarithm is minus infinity, and the tone is left out.
    const double heardShare = 1 - std::log(std::abs(loudness)) / kDiedAway;  // a weak tone is gone sooner
    if (hertz > kHighestHertz || heardShare <= 0) return;
    const size_t frames = Reserve(out, seconds * heardShare);
    const double kept = std::exp(kDiedAway / (seconds * kSoundRate)), turn = hertz * kTurnPerHertz;
    // Each sample of a dying sine follows from the two before it, which spares a sine and an
    // exponential per frame.
    const double pull = 2 * kept * std::cos(turn);
    double before = 0, now = loudness * kept * std::sin(turn);
    for (size_t i = 1; i < frames; ++i) {
        out[i] += static_cast<float>(now);
        before = std::exchange(now, pull * now - kept * kept * before);
    }
}

double LoudnessOfOvertone(double ratio, const Stroke& stroke) {
    // At strength 1 nothing changes. At 0.5, a tone four times as high as the note keeps 2^(0.3 *
    // 2 * -1), or 0.66.
    return ratio <= 1 ? 1 : std::exp2(0.3 * std::log2(ratio) * std::log2(stroke.strength));
}

void AddRing(const Numbers& numbers, const Stroke& stroke, Chance&, Samples& out) {
    const double hertz = numbers[0] * HertzOf(stroke), seconds = numbers[2];
    const double loudness = numbers[1] * LoudnessOfOvertone(numbers[0], stroke);
    if (numbers.size() == 3) return AddTone(hertz, loudness, seconds, out);
    const double drop = numbers[3], dropSeconds = numbers[4];
    const size_t frames = Reserve(out, seconds);
    for (size_t i = 0; i < frames; ++i) {
        const double time = static_cast<double>(i) / kSoundRate;
        // The integral of a pitch that begins at 1 + drop times hertz and slides home: a drop of 1
        // starts an octave high.
        const double turns = hertz * (time + drop * dropSeconds * (1 - std::exp(-time / dropSeconds)));
        out[i] += static_cast<float>(loudness * std::exp(kDiedAway * time / seconds) * std::sin(2 * kPi * turns));
    }
}

// Overtones that have a node at the finger are missing; high ones die first, and stiffness makes them a little sharp.
void AddString(const Numbers& numbers, const Stroke& stroke, Chance& chance, Samples& out) {
    constexpr int kOvertones = 32;
    // A brightness of 0.5 makes dullFrom 14: there the divisor 1 + dull * dull reaches 2, and it
    // grows quickly above.
    const double place = numbers[3] * chance.Between(0.9f, 1.1f), dullFrom = 2 + 24 * numbers[2];
    for (int overtone = 1; overtone <= kOvertones; ++overtone) {
        const double dull = overtone / dullFrom, sign = overtone % 4 < 2 ? 1 : -1;  // signs keep the peaks apart
        const double share = sign * std::sin(overtone * kPi * place) / (std::sqrt(overtone) * (1 + dull * dull));
        const double hertz = HertzOf(stroke) * overtone * (1 + 0.00004 * (overtone * overtone - 1));
        const double loudness = 0.35 * numbers[0] * share * LoudnessOfOvertone(overtone, stroke);
        AddTone(hertz, loudness, numbers[1] / (0.85 + 0.15 * overtone), out);
    }
}

// It begins with a puff and a little flat, and trembles once it stands.
void AddPipe(const Numbers& numbers, const Stroke& stroke, Chance& chance, Samples& out) {
    constexpr double kRelease = 0.07, kPuff = 0.04, kTrembleSets = 0.35;
    const double hertz = HertzOf(stroke), rise = numbers[1], breath = numbers[2];
    const double held = std::max<double>(stroke.heldSeconds, rise), trembleHertz = chance.Between(4.6f, 5.6f);
    Resonance air;
    air.Tune(2 * hertz, 0.6);
    double angle = 0;
    const size_t frames = Reserve(out, held + kRelease);
    for (size_t i = 0; i < frames; ++i) {
        const double time = static_cast<double>(i) / kSoundRate, puff = std::exp(-time / kPuff);
        const double tremble = std::min(time / kTrembleSets, 1.0) * std::sin(2 * kPi * trembleHertz * time);
        // The angle is summed up frame by frame because the pitch keeps moving. It starts 2.5
        // percent flat, until the puff is over.
        angle += hertz * kTurnPerHertz * (1 + numbers[3] * tremble - 0.025 * puff);
        const double edge = std::min({time / rise, (held + kRelease - time) / kRelease, 1.0});
        const double swell = edge * edge * (3 - 2 * edge) * (1 - 0.25 * time / held + 0.07 * tremble);
        // Multiplied out, this is 0.99 of the note, 0.1 of its octave and 0.07 of the third
        // harmonic.
        const double sine = std::sin(angle), tone = sine * (1.2 + 0.2 * std::cos(angle) - 0.28 * sine * sine);
        const double noise = breath * (0.5 + 3 * puff) * air.Pass(chance.Around());
        out[i] += static_cast<float>(numbers[0] * swell * (tone + noise));
    }
}

void AddHit(const Numbers& numbers, const Stroke& stroke, Chance& chance, Samples& out) {
    constexpr double kTail = 1.5;  // the ear loses a noise before it has died away
    const double seconds = kTail * numbers[1], hertz = numbers[2] * stroke.stray;
    // A band this broad rings down to a thousandth in numbers[3] seconds, which is why Reserve
    // gets them on top. A width of 0.004 gives 549 Hz.
    const double bandHertz = -kDiedAway / (kPi * numbers[3]), kept = std::exp(kDiedAway / (seconds * kSoundRate));
    Resonance body;
    body.Tune(hertz, bandHertz / hertz);
    // The power of noise grows with the breadth of its band, hence the root.
    double loudness = 0.65 * numbers[0] * std::sqrt(kSoundRate / bandHertz);  // broad and narrow are equally loud
    const size_t frames = Reserve(out, seconds + numbers[3]);
    for (size_t i = 0; i < frames; ++i, loudness *= kept) {
        out[i] += static_cast<float>(body.Pass(loudness * chance.Around()));
    }
}

void AddWhoosh(const Numbers& numbers, const Stroke& stroke, Chance& chance, Samples& out) {
    constexpr size_t kTunedEvery = 16;
    // Counted in octaves, the slide is even to the ear: from 500 to 2000 Hz it passes 1000
    // halfway.
    const double octaves = std::log2(numbers[3] / numbers[2]);
    Resonance air, skirt;  // the second takes the hiss away
    const size_t frames = Reserve(out, numbers[1]);
    for (size_t i = 0; i < frames; ++i) {
        const double share = static_cast<double>(i) / static_cast<double>(frames), swell = 4 * share * (1 - share);
        // Tuning takes a tangent, so it is done every half millisecond. Frame 0 is among them, so
        // both are tuned before they are used.
        if (i % kTunedEvery == 0) {
            const double hertz = numbers[2] * stroke.stray * std::exp2(octaves * share);
            air.Tune(hertz, numbers[4]);
            skirt.Tune(hertz, 2);
        }
        out[i] += static_cast<float>(numbers[0] * swell * skirt.Pass(air.Pass(chance.Around())));
    }
}

void AddRattle(const Numbers& numbers, const Stroke&, Chance& chance, Samples& out) {
    // A copy, since the loop below adds to out and would otherwise repeat its own repeats.
    const Samples once = out;
    const size_t frames = FramesOf(numbers[0]);
    out.resize(once.size() + frames);
    // At least 1, or a tiny pause would round to no frames and the loop would stand still.
    const auto pause = [&] { return 1 + FramesOf(numbers[1] * chance.Between(0.8f, 1.2f)); };
    for (size_t start = pause(); start < frames; start += pause()) {
        const float volume =
            chance.Between(0.5f, 1) * (1 - 0.7f * static_cast<float>(start) / static_cast<float>(frames));
        for (size_t i = 0; i < once.size(); ++i) out[start + i] += volume * once[i];
    }
}

}  // namespace

Instrument::Shake Instrument::ReadShake(const Statement& statement) {
    static constexpr struct Kind {
        std::string_view word;
        decltype(Shake::add) add;
        int numbers;
    } kKinds[] = {{"ring", AddRing, 3}, {"string", AddString, 4}, {"pipe", AddPipe, 4},
                  {"hit", AddHit, 4},   {"whoosh", AddWhoosh, 5}, {"rattle", AddRattle, 2}};
    const auto kind = std::ranges::find(kKinds, statement.Head(), &Kind::word);
    if (kind == std::end(kKinds)) statement.Fail("a maker has no \"" + statement.Head() + "\"");
    Words words(statement);
    Shake shake{kind->add, {}};
    // The lower limit keeps 0 out of the divisions and logarithms that these numbers go into.
    for (int i = 0; i < kind->numbers; ++i) shake.numbers.push_back(words.Real(0.0001f, kHighestHertz));
    // AddRing knows a sliding ring by its five numbers instead of three.
    if (kind->add == AddRing && words.Takes("drop")) {
        shake.numbers.push_back(words.Real(-1, 10));
        shake.numbers.push_back(words.Real(0.001f, 10));
    }
    words.End();
    return shake;
}

Instrument::Instrument(const Statement& source) {
    for (const Statement& line : source.block) m_shakes.push_back(ReadShake(line));
}

bool Instrument::IsBlown() const { return std::ranges::count(m_shakes, &AddPipe, &Shake::add) > 0; }

Samples Instrument::Play(const Stroke& stroke, Chance& chance) const {
    Samples out;
    for (const Shake& shake : m_shakes) shake.add(shake.numbers, stroke, chance, out);
    return out;
}

}  // namespace discgen
