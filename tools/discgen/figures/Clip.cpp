/*
 * Reads one animation from its source and writes it as keys for bones and forms. The constructor
 * gives each channel of each bone a curve that starts at the rest pose, then hands every line to a
 * reader that changes those curves. PoseAt samples the bones' curves, WriteForms those of the
 * forms. Right bones are stored as if they were left ones and mirrored in PoseAt, so equal numbers
 * on both sides give a symmetrical pose. The order of lines counts, since "plant" reads what the
 * curves hold by then.
 */
#include "tools/discgen/figures/Clip.h"

#include <algorithm>

#include "platform/rw/anim/RpDMorph.h"
#include "platform/rw/math/RwV3d.h"
#include "tools/assets/EngineObject.h"
#include "tools/assets/motion/ClipWriter.h"

namespace discgen {

// The index into kNames is cast to Channel, so both must keep the same order.
static Channel TakeChannel(Words& words) {
    constexpr const char* kNames[kNumChannels] = {"x", "y", "z", "tilt", "turn", "lean"};
    for (int channel = 0; channel < kNumChannels; ++channel) {
        if (words.Takes(kNames[channel])) return static_cast<Channel>(channel);
    }
    words.Refuse();
}

static Ease TakeEase(Words& words) {
    if (words.Takes("even")) return Ease::kEven;
    if (words.Takes("clack")) return Ease::kClack;
    return words.Takes("brake") ? Ease::kBrake : Ease::kSmooth;
}

// A reflection across x = 0: x 0.2, turn 30, tilt 10 becomes x -0.2, turn -30, tilt 10.
static void MirrorBone(BonePose& pose) {
    for (const Channel channel : {kMoveX, kTurn, kLean}) pose[channel] = -pose[channel];
}

Clip::Clip(const Statement& source, const Skeleton& skeleton)
    : m_skeleton(skeleton), m_rest(skeleton.GetBones().size()), m_tracks(m_rest.size()) {
    static constexpr struct {
        const char* name;
        void (Clip::*read)(const Statement&, Words&);
    } kReaders[] = {{"at", &Clip::ReadKey},    {"plant", &Clip::ReadPlant},   {"late", &Clip::ReadLate},
                    {"wave", &Clip::ReadWave}, {"rattle", &Clip::ReadRattle}, {"spin", &Clip::ReadSpin},
                    {"form", &Clip::ReadForm}};
    // Options come first: the curves need the length and whether they loop, and CheckMove asks
    // about "free".
    Words options(source, 3);
    ReadOptions(options);
    m_forms.assign(skeleton.GetForms().size(), Curve(0, static_cast<float>(m_length), m_loops));
    // While the rest pose is read, m_rest still has its starting values, and bones that the pose
    // leaves out keep them. Afterwards m_rest is what other poses start from.
    Pose rest;
    if (const Statement* pose = skeleton.FindPose("rest")) ReadPose(pose->block, rest);
    for (const auto& [bone, pose] : rest) m_rest[bone] = pose;
    for (size_t bone = 0; bone < m_rest.size(); ++bone) {
        for (const float value : m_rest[bone]) m_tracks[bone].curves.emplace_back(value, m_length, m_loops);
    }
    for (const Statement& statement : source.block) {
        const auto reader =
            std::ranges::find_if(kReaders, [&](const auto& row) { return statement.Head() == row.name; });
        if (reader == std::end(kReaders)) statement.Fail("a clip has no \"" + statement.Head() + "\"");
        Words words(statement);
        (this->*reader->read)(statement, words);
        words.End();
    }
    // Comes after all lines, as several kinds of them can move the root. Looks at whole frames and
    // stops at the first where it is moved.
    for (int frame = 0; frame <= m_length && !m_movesRoot; ++frame) {
        const BonePose root = PoseAt(static_cast<float>(frame))[Skeleton::kRoot];
        m_movesRoot = root[kMoveX] != 0 || root[kMoveY] != 0 || root[kMoveZ] != 0;
    }
}

// The order of the options is fixed. "alternates" is looked for just behind "loops"; elsewhere it
// is left over for End.
void Clip::ReadOptions(Words& words) {
    m_length = words.Int(1, 3000);
    m_loops = words.Takes("loops");
    m_alternates = m_loops && words.Takes("alternates");
    if (words.Takes("speed")) m_speed = words.Real();
    m_legsAreFree = words.Takes("free");
    words.End();
}

float Clip::TakeFrame(const Statement& statement, Words& words) const {
    const float frame = words.Real();
    if (frame < 0 || frame > static_cast<float>(m_length)) statement.Fail("the frame lies outside the clip");
    return frame;
}

// Poses and TakeCurves both ask here, so keys, waves, rattles and spins obey the same rules. The
// centre bone may still move in y, while thighs and knees are closed to all channels.
void Clip::CheckMove(int bone, Channel channel, const Statement& user) const {
    if (m_skeleton.GetBones()[bone].tag == Skeleton::kCentreTag && (channel == kMoveX || channel == kMoveZ)) {
        user.Fail("the game takes x and z out of the bone with the tag 0: move one above it");
    }
    for (const Skeleton::Leg& leg : m_skeleton.GetLegs()) {
        if (m_legsAreFree || (bone != leg.thigh && bone != leg.knee)) continue;
        user.Fail("thighs and knees follow the feet unless the clip is \"free\"");
    }
}

void Clip::ReadBonePose(const Statement& line, Pose& pose) const {
    for (const int bone : m_skeleton.FindBones(line.Head(), line)) {
        // A bone already in the pose keeps its values, so a line below a named pose changes just
        // the channels it gives. A new bone starts from rest.
        BonePose& values = pose.try_emplace(bone, m_rest[bone]).first->second;
        for (Words words(line); !words.IsFinished();) {
            const Channel channel = TakeChannel(words);
            CheckMove(bone, channel, line);
            values[channel] = words.Real();
        }
    }
}

// Lines are laid over each other from top to bottom. A named pose replaces all channels of its
// bones, so small changes belong below it. It is read into `named` first, so that "mirror" flips
// that pose and not what `pose` already holds.
void Clip::ReadPose(const std::vector<Statement>& lines, Pose& pose, int depth) const {
    constexpr int kDeepest = 16;
    for (const Statement& line : lines) {
        Words words(line, 0);
        const bool mirrors = words.Takes("mirror");
        const std::string& name = words.Text("a pose");
        Pose named;
        if (name == "rest") {
            for (int bone = Skeleton::kRoot + 1; bone < std::ssize(m_rest); ++bone) named[bone] = m_rest[bone];
        } else if (const Statement* source = m_skeleton.FindPose(name)) {
            // A circle is caught by its depth alone, so a plain chain of poses that goes this deep
            // is refused as well.
            if (depth == kDeepest) line.Fail("poses use each other in a circle");
            ReadPose(source->block, named, depth + 1);
        } else {
            if (mirrors) line.Fail("the skeleton has no pose \"" + name + "\"");
            ReadBonePose(line, pose);
            continue;
        }
        words.End();
        for (const auto& [bone, values] : mirrors ? Mirrored(named) : named) pose[bone] = values;
    }
}

// Twins swap their values unchanged, because the right side is stored mirrored already. A bone
// that is its own twin has to be flipped itself.
Clip::Pose Clip::Mirrored(const Pose& pose) const {
    Pose mirrored;
    for (const auto& [bone, values] : pose) {
        const int twin = m_skeleton.GetBones()[bone].twin;
        mirrored[twin] = values;
        if (twin == bone) MirrorBone(mirrored[twin]);
    }
    return mirrored;
}

// All channels of a bone get a key, even those that its line didn't name. Bones outside the pose
// get none.
void Clip::SetKeys(const Pose& pose, float frame, Ease ease) {
    for (const auto& [bone, values] : pose) {
        for (int channel = 0; channel < kNumChannels; ++channel) {
            m_tracks[bone].curves[channel].Set({frame, values[channel], ease});
        }
    }
}

// "at 10 20" sets the pose at frame 10 and again at 20. In an alternating clip the mirrored pose
// follows GetHalf() frames after each, so one step describes two.
void Clip::ReadKey(const Statement& statement, Words& words) {
    std::vector<float> frames{TakeFrame(statement, words)};
    if (words.IsNumber()) frames.push_back(TakeFrame(statement, words));
    const Ease ease = TakeEase(words);
    Pose pose;
    ReadPose(statement.block, pose);
    for (const float frame : frames) {
        SetKeys(pose, frame, ease);
        if (m_alternates) SetKeys(Mirrored(pose), frame + GetHalf(), ease);
    }
}

// A planted foot has to slide back as fast as the speed carries the body ahead: at speed 2, half a
// second takes z from 0.4 to -0.6. y is held at 0, x and turn at what the curve gives at `from`;
// tilt and lean stay free, so the foot can roll.
void Clip::Plant(int foot, float from, float to) {
    for (const Channel channel : {kMoveX, kMoveY, kMoveZ, kTurn}) {
        Curve& curve = m_tracks[foot].curves[channel];
        const float start = channel == kMoveY ? 0 : curve.At(from);
        const float passed = channel == kMoveZ ? m_speed * (to - from) / kFramesPerSecond : 0;
        curve.Hold(from, to, start, start - passed);
    }
}

void Clip::ReadPlant(const Statement& statement, Words& words) {
    const std::vector<int> feet = m_skeleton.FindBones(words.Text("a foot"), statement);
    const float from = TakeFrame(statement, words), to = TakeFrame(statement, words);
    if (to <= from) statement.Fail("a foot is planted from one frame to a later one");
    for (const int foot : feet) {
        if (m_legsAreFree || !std::ranges::count(m_skeleton.GetLegs(), foot, &Skeleton::Leg::foot)) {
            statement.Fail("only the foot of a leg that isn't free can be planted");
        }
        Plant(foot, from, to);
        if (m_alternates) Plant(m_skeleton.GetBones()[foot].twin, from + GetHalf(), to + GetHalf());
    }
}

void Clip::ReadLate(const Statement& statement, Words& words) {
    const std::vector<int> bones = m_skeleton.FindBones(words.Text("a bone"), statement);
    const float frames = TakeFrame(statement, words);
    // Just noted here and applied in PoseAt: with 3, frame 10 shows what the curves hold at 7.
    for (const int bone : bones) m_tracks[bone].late = frames;
}

// The pointers lead into m_tracks, whose vectors don't grow after the constructor has set them up.
std::vector<Curve*> Clip::TakeCurves(const Statement& statement, Words& words) {
    const std::vector<int> bones = m_skeleton.FindBones(words.Text("a bone"), statement);
    const Channel channel = TakeChannel(words);
    std::vector<Curve*> curves;
    for (const int bone : bones) {
        CheckMove(bone, channel, statement);
        curves.push_back(&m_tracks[bone].curves[channel]);
    }
    return curves;
}

void Clip::ReadWave(const Statement& statement, Words& words) {
    const std::vector<Curve*> curves = TakeCurves(statement, words);
    Curve::Wave wave{words.Real(), words.Real(), 0, 0};
    if (wave.period <= 0) statement.Fail("a wave takes some frames");
    if (words.Takes("from")) wave.from = TakeFrame(statement, words);
    if (words.Takes("to")) wave.to = TakeFrame(statement, words);
    for (Curve* curve : curves) curve->Add(wave);
}

void Clip::ReadRattle(const Statement& statement, Words& words) {
    // Slow enough that frames show it; by its first peak the wave has lost a fifth.
    constexpr float kPeriod = 3.5f, kFrames = 5, kGain = 1.25f;
    const float frame = TakeFrame(statement, words);
    const std::vector<Curve*> curves = TakeCurves(statement, words);
    // A size of 4 is passed on as 5, which is 4 again after the loss of a fifth.
    const float size = words.Real() * kGain;
    for (Curve* curve : curves) curve->Add({size, kPeriod, frame, frame + kFrames});
}

void Clip::ReadSpin(const Statement& statement, Words& words) {
    const std::vector<Curve*> curves = TakeCurves(statement, words);
    const float whole = words.Real();
    for (Curve* curve : curves) curve->AddSlope(whole);
}

// Takes pairs of frame and value up to the end of the line. Braces keep the two reads in that
// order, which the arguments of a plain call wouldn't.
void Clip::ReadForm(const Statement& statement, Words& words) {
    Curve& curve = m_forms[m_skeleton.FindForm(words.Text("a form"), statement)];
    while (!words.IsFinished()) curve.Set({TakeFrame(statement, words), words.Real(), Ease::kSmooth});
}

std::vector<BonePose> Clip::PoseAt(float frame) const {
    std::vector<BonePose> pose(m_tracks.size());
    for (size_t bone = 0; bone < pose.size(); ++bone) {
        const Track& track = m_tracks[bone];
        for (int channel = 0; channel < kNumChannels; ++channel) {
            pose[bone][channel] = track.curves[channel].At(frame - track.late);
        }
        // Comes after sampling: x 0.2 stored for both hands gives 0.2 on the left and -0.2 on the
        // right.
        if (m_skeleton.GetBones()[bone].isRight) MirrorBone(pose[bone]);
    }
    return pose;
}

std::vector<uint8_t> Clip::Write() const {
    // The game turns each bone by itself from key to key, and a foot stands still only as well as the keys are close.
    constexpr int kKeysPerFrame = 4;
    std::vector<std::vector<assets::ClipKey>> nodes(m_tracks.size());
    // Counts the end in: 30 frames give 121 keys, the last at frame 30.
    for (int key = 0; key <= m_length * kKeysPerFrame; ++key) {
        const float frame = static_cast<float>(key) / kKeysPerFrame;
        const std::vector<RwMatrix> bones = BonesAt(frame);
        for (size_t bone = 0; bone < bones.size(); ++bone) {
            nodes[bone].push_back(assets::KeyOf(frame / kFramesPerSecond, bones[bone]));
        }
    }
    return assets::WriteClip(nodes);
}

// Writes one target per form, in the skeleton's order, with a key on each whole frame. The last
// key falls on the duration given to the animation.
std::vector<uint8_t> Clip::WriteForms() const {
    RpDMorphAnimation animation{static_cast<float>(m_length) / kFramesPerSecond, {}};
    for (const Curve& curve : m_forms) {
        std::vector<RpDMorphAnimation::Key>& keys = animation.targets.emplace_back();
        for (int key = 0; key <= m_length; ++key) {
            const auto frame = static_cast<float>(key);
            keys.push_back({frame / kFramesPerSecond, curve.At(frame)});
        }
    }
    return assets::WriteObject([&](RwStream* stream) { return RpDMorphAnimationStreamWrite(&animation, stream); });
}

}  // namespace discgen
