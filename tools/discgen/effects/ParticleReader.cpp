/*
 * Turns "emitter" statements into a flat list of particle objects that refer to each other by
 * their place in it. Reading goes downwards: an emitter reads its properties and then its
 * containers, which read their fields and further emitters. An object joins the list after
 * everything below it, so children have lower numbers than their parents. Most values land in
 * arrays of reals picked by number, and curves get one value for each key frame of the emitter's
 * longest life.
 */
#include "tools/discgen/effects/ParticleReader.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "platform/rw/math/RwV3d.h"
#include "tools/discgen/entities/Placement.h"
#include "tools/discgen/figures/Clip.h"
#include "tools/discgen/source/Palette.h"

namespace discgen {

namespace {

namespace Array = BravelP1Array;
using assets::ParticleObject;

constexpr float kKeysPerFrame = kParticleKeysPerSecond / kFramesPerSecond;
// Bounds the frames that TakeKey reads and also the longest life, which is counted in key frames
// there. A curve thus has at most 3001 values.
constexpr int kLastFrame = 3000;

// Ties a word of the source to the array that it fills; the factor turns the source's unit into
// the array's.
struct Property {
    const char* word;
    RwInt32 array;
    float factor = 1;
};
// The array behind each holds its variance.
constexpr Property kSpans[] = {{"speed", Array::InitVel},
                               {"size", Array::Size},
                               {"life", Array::Life, kKeysPerFrame},
                               {"turn", Array::Rotation},
                               {"picture", Array::FirstTexFrame}};
// "size" stands in both tables: in kSpans it is the emitter's own, here a factor that changes over
// the life.
constexpr Property kCurves[] = {{"size", Array::SizeFactor},
                                {"width", Array::PercentSizeX},
                                {"height", Array::PercentSizeY},
                                {"gravity", Array::Gravity},
                                {"pictures", Array::TexFrame}};

template <size_t N>
const Property* FindProperty(const Property (&table)[N], const std::string& word) {
    // A const char* is compared with a std::string here, so by its letters and not by its address.
    const Property* found = std::ranges::find(table, word, &Property::word);
    return found != std::end(table) ? found : nullptr;
}

// Reads to the end of the line, so a shape or a field has to take its numbers first. Without any
// words the placement stays as it was constructed.
RwMatrix TakePlace(Words& words) {
    Placement placement;
    while (!words.IsFinished()) {
        if (!placement.Take(words)) words.Refuse();
    }
    return placement.GetMatrix();
}

size_t TakeKey(Words& words) { return std::lround(static_cast<float>(words.Int(0, kLastFrame)) * kKeysPerFrame); }

// One for each key frame, on straight lines through the values.
std::vector<float> SpreadOver(int keys, const std::vector<float>& values) {
    // A single value stays a single value. More of them need at least two keys, or the division
    // below is by zero; AddContainer sees to that, as a life is above 0.
    if (values.size() == 1) return {values.front()};
    std::vector<float> curve;
    for (int key = 0; key < keys; ++key) {
        // Five keys over the values 0 1 0 give the places 0, 0.5, 1, 1.5 and 2. Key 3 thus lies
        // half way between the last two values and becomes 0.5.
        const float place =
            static_cast<float>(key) * static_cast<float>(values.size() - 1) / static_cast<float>(keys - 1);
        // The last key's place is the last value itself; held back by one, it is reached with a
        // weight of 1 and nothing is read past the end.
        const size_t before = std::min(static_cast<size_t>(place), values.size() - 2);
        curve.push_back(std::lerp(values[before], values[before + 1], place - static_cast<float>(before)));
    }
    return curve;
}

std::vector<float> TakeCurve(Words& words, int keys) {
    // SpreadOver can't work on an empty list.
    if (!words.IsNumber()) words.Refuse();
    return SpreadOver(keys, words.Reals());
}

// Positions and normals run in parallel, three numbers for each point. The normals have length 1:
// 0 degrees points level outwards, 90 straight up, and 45 gives about 0.71 of each.
void MakeRim(ParticleObject& emitter, float radius, float degreesUp) {
    constexpr int kPoints = 32;
    constexpr float kPi = std::numbers::pi_v<float>;
    const float level = std::cos(degreesUp * kPi / 180), up = std::sin(degreesUp * kPi / 180);
    std::vector<float>&positions = emitter.reals[Array::Positions], &normals = emitter.reals[Array::Normals];
    for (int i = 0; i < kPoints; ++i) {
        const float angle = 2 * kPi * static_cast<float>(i) / kPoints, x = std::cos(angle), z = std::sin(angle);
        positions.insert(positions.end(), {x * radius, 0, z * radius});
        normals.insert(normals.end(), {x * level, up, z * level});
    }
    emitter.integers[Array::NumVertex] = kPoints;
}

ParticleObject ReadEmitterShape(const Statement& statement) {
    Words words(statement);
    // The life is in key frames already, unlike the one in a "life" line. AddEmitter reads both
    // life arrays, so they have to exist even without such a line.
    ParticleObject emitter{EMITTER_BASIC, {{Array::Size, {0.2f}}, {Array::Life, {12}}, {Array::LifeVariance, {0}}}};
    if (words.Takes("ball")) {
        emitter.type = EMITTER_SPHERE;
        emitter.reals[Array::Min_Radius] = {words.Real()};
        emitter.reals[Array::Max_Radius] = {words.Real()};
        // Only a start: a "cone" line is read later and replaces it.
        emitter.reals[Array::ConeAngle] = {360};
    } else if (words.Takes("ring")) {
        emitter.type = EMITTER_TORUS;
        emitter.reals[Array::Radius] = {words.Real()};
        // The source gives the thickness from side to side, the array takes a radius: 0.4 becomes
        // 0.2.
        emitter.reals[Array::Max_Cross_Section_Radius] = {words.Real() / 2};
    } else if (words.Takes("rim")) {
        emitter.type = EMITTER_VERTEX;
        // Read on its own, since the order in which a call's arguments are evaluated isn't fixed,
        // and the radius comes first in the line.
        const float radius = words.Real();
        MakeRim(emitter, radius, words.Real());
    } else if (words.Takes("each")) {
        emitter.type = EMITTER_CONTAINER;
    } else if (!words.Takes("point")) {
        words.Refuse();
    }
    const RwMatrix place = emitter.place = TakePlace(words);
    if (emitter.type == EMITTER_BASIC) {  // it emits along its x axis
        // A quarter turn about the up axis. The minus keeps it a rotation, where a plain swap
        // would mirror the place.
        emitter.place.right = place.at;
        emitter.place.at = -place.right;
    }
    return emitter;
}

// In a frame, a rate from 1 on gives twice its number; a smaller one is how often in a key frame two come.
void ReadRate(const Statement& statement, Words& words, std::vector<float>& rates) {
    const float number = words.Real();
    const bool isBurst = statement.Head() == "burst";
    if (number < (isBurst ? 2 : 0.1f)) statement.Fail("that is too few");
    // "burst 12" becomes 6 and "rate 90" 1.5, which is three in a frame. Slower rates are held
    // below 1, because from 1 on the number would be taken as an amount for each frame.
    const float rate = isBurst                          ? number / 2
                       : number >= 2 * kFramesPerSecond ? number / (2 * kFramesPerSecond)
                                                        : std::min(number / (2 * kParticleKeysPerSecond), 0.99f);
    const size_t first = words.Takes(isBurst ? "at" : "from") ? TakeKey(words) : 0;
    const bool ends = isBurst || words.Takes("to");
    // At least one key is filled, even if "to" names a frame before "from".
    const size_t end = std::max(ends && !isBurst ? TakeKey(words) : 0, first + 1);
    // A line that ends leaves one key behind its end, which goes on with what was there before:
    // "burst 12" alone gives 6, 0. New keys repeat the last rate, so a burst can lie on top of a
    // rate from an earlier line.
    rates.resize(std::max(rates.size(), ends ? end + 1 : end), rates.empty() ? 0 : rates.back());
    // Without an end this also overwrites the later keys of earlier lines, so the order of the
    // lines counts.
    std::fill(rates.begin() + first, ends ? rates.begin() + end : rates.end(), rate);
}

void ReadEmitterProperty(const Statement& statement, ParticleObject& emitter) {
    Words words(statement);
    if (const Property* span = FindProperty(kSpans, statement.Head())) {
        const float least = words.Real(), most = words.IsFinished() ? least : words.Real();
        // "speed 2 4" is stored as 2 with a variance of 2, and "speed 3" as 3 with 0. "picture 0
        // 3" gets 3.99, so that picture 3 comes up as well.
        emitter.reals[span->array] = {least * span->factor};
        // Pictures are counted down to whole ones.
        emitter.reals[span->array + 1] = {(most - least + (span->array == Array::FirstTexFrame ? 0.99f : 0)) *
                                          span->factor};
    } else if (statement.Head() == "burst" || statement.Head() == "rate") {
        // The array comes into being here and further lines work on the same one. AddEmitter tells
        // by its presence whether there was a burst or a rate.
        ReadRate(statement, words, emitter.reals[Array::Rate]);
    } else if (statement.Head() == "cone") {
        emitter.reals[Array::ConeAngle] = {words.Real()};
    } else {
        statement.Fail("an emitter has no \"" + statement.Head() + "\"");
    }
    words.End();
}

ParticleObject ReadContainerLook(const Statement& statement) {
    Words words(statement);
    ParticleObject container{CONTAINER};
    container.texture = words.Text("a texture");
    if (words.IsNumber()) {
        container.integers[Array::Columns] = words.Int(1, 64);
        container.integers[Array::Rows] = words.Int(1, 64);
    }
    container.blend = words.Takes("adds")        ? BravelP1Adds
                      : words.Takes("subtracts") ? BravelP1Subtracts
                                                 : BravelP1Covers;
    container.integers[Array::InheritTransform] = words.Takes("follows");
    words.End();
    // Factors of 1 change nothing and a Conserve of 1 loses no speed, so a block may leave all of
    // these out. AddContainer also needs PercentSizeX here to turn its sign when there is no
    // "width".
    for (const RwInt32 array : {Array::SizeFactor, Array::PercentSizeX, Array::PercentSizeY, Array::Speed,
                                Array::Conserve, Array::Red, Array::Green, Array::Blue}) {
        container.reals[array] = {1};
    }
    return container;
}

void ReadContainerCurve(const Statement& statement, ParticleObject& container, int keys) {
    Words words(statement);
    if (const Property* curve = FindProperty(kCurves, statement.Head())) {
        container.reals[curve->array] = TakeCurve(words, keys);
    } else if (statement.Head() == "drag") {
        // The assignment yields the stored array, so the loop changes it in place, from the part
        // lost in a second to the part kept in one key frame. No drag gives 1.
        for (float& drag : container.reals[Array::Conserve] = TakeCurve(words, keys))
            drag = 1 - drag / kParticleKeysPerSecond;
    } else if (statement.Head() == "spin") {
        const float whole = words.Real() * static_cast<float>(keys - 1) / kParticleKeysPerSecond;
        // Whole turns are put in front: -450 degrees run from 720 down to 270, which looks the
        // same and never falls below 0.
        const float start = whole < 0 ? 360 * std::ceil(-whole / 360) : 0;  // the game turns negative angles round
        container.reals[Array::Angle] = SpreadOver(keys, {start, start + whole});
    } else {
        statement.Fail("particles have no \"" + statement.Head() + "\"");
    }
    words.End();
}

}  // namespace

RwInt32 ParticleReader::Add(ParticleObject object) {
    // The numbers handed out are places in this list, so objects may only be appended.
    m_objects.push_back(std::move(object));
    return static_cast<RwInt32>(m_objects.size()) - 1;
}

RwInt32 ParticleReader::AddEmitter(const Statement& statement, bool isBelowParticles) {
    ParticleObject emitter = ReadEmitterShape(statement);
    if ((emitter.type == EMITTER_CONTAINER) != isBelowParticles) {
        statement.Fail("emitters within particles have the shape \"each\", and only they");
    }
    // The properties come first, wherever they stand in the block, since the containers' curves
    // need the longest life.
    for (const Statement& line : statement.block) {
        if (line.Head() != "particles") ReadEmitterProperty(line, emitter);
    }
    // "life 14 10" has a negative variance, and its longest life is the 14.
    const float longestLife = emitter.reals[Array::Life][0] + std::max(emitter.reals[Array::LifeVariance][0], 0.0f);
    // Written with "not", so that a NaN fails too.
    if (!(longestLife > 0 && longestLife <= kLastFrame)) statement.Fail("particles can't have such a life");
    for (const Statement& line : statement.block) {
        // The emitter is still a local here: adding children can move the objects in m_objects,
        // and a reference into it wouldn't last.
        if (line.Head() == "particles") emitter.children.push_back(AddContainer(line, longestLife));
    }
    if (!emitter.reals.contains(Array::Rate) || emitter.children.empty()) {
        statement.Fail("an emitter needs a burst or a rate, and particles");
    }
    return Add(std::move(emitter));
}

RwInt32 ParticleReader::AddContainer(const Statement& statement, float longestLife) {
    ParticleObject container = ReadContainerLook(statement);
    // One key for each step and one for the start: a life of 12 key frames has 13 keys, one of
    // 12.5 has 14. The last key is never before the longest life ends.
    const int keys = static_cast<int>(std::ceil(longestLife)) + 1;
    for (const Statement& line : statement.block) {
        if (line.Head() == "emitter") {
            container.children.push_back(AddEmitter(line, true));
        } else if (line.Head() == "pull" || line.Head() == "swirl") {
            container.children.push_back(AddField(line));
        } else if (line.Head() == "colour") {
            ReadColours(line, container, keys);
        } else {
            ReadContainerCurve(line, container, keys);
        }
    }
    // A camera's right points to the left of its picture.
    for (float& width : container.reals[Array::PercentSizeX]) width = -width;
    return Add(std::move(container));
}

void ParticleReader::ReadColours(const Statement& statement, ParticleObject& container, int keys) const {
    std::map<RwInt32, std::vector<float>> channels;
    Words words(statement);
    do {
        const RwRGBAReal colour = words.Takes("plain") ? RwRGBAReal{1, 1, 1, 1} : m_palette.Take(words, statement);
        channels[Array::Red].push_back(colour.red);
        channels[Array::Green].push_back(colour.green);
        channels[Array::Blue].push_back(colour.blue);
        // The array holds the opposite of alpha: an alpha of 0.25 is stored as 0.75.
        channels[Array::Transparency].push_back(1 - colour.alpha);
    } while (!words.IsFinished());
    for (const auto& [array, values] : channels) container.reals[array] = SpreadOver(keys, values);
}

// Range 2 is stored along with its square, 4, and the inverse of its cube, 0.125. A strongest
// acceleration of 5 becomes a power of about 0.13. The place comes last because TakePlace uses up
// the line.
RwInt32 ParticleReader::AddField(const Statement& statement) {
    constexpr float kStrongestPerPower = 38.5f;  // a little more than half way out
    Words words(statement);
    const float range = words.Real(), strongest = words.Real();
    if (!(range > 0)) statement.Fail("a field needs a range");
    return Add({.type = statement.Head() == "pull" ? NEWTON_FIELD : TYPE_VORTEX_FIELD,
                .reals = {{Array::Range, {range}},
                          {Array::Range2, {range * range}},
                          {Array::Range3I, {1 / (range * range * range)}},
                          {Array::Power, {strongest / kStrongestPerPower}}},
                .place = TakePlace(words)});
}

}  // namespace discgen
