/*
 * Plays an actor's clips one after the other and writes a key for each bone and frame. The
 * constructor chains the steps: each begins at the frame and the stand where the one before it
 * ends. MakeKeys walks through the frames, asks the current step for its pose and blends in the
 * step before it for the first few frames. That is why PoseAt must also answer for frames after a
 * step's end.
 */
#include "tools/discgen/cutscenes/Role.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "platform/rw/math/RwV3d.h"

namespace discgen {

// From 0 to 1 within the first frames of a step.
static float Settled(int framesGone, int frames) {
    const float share = std::min(static_cast<float>(framesGone) / static_cast<float>(frames), 1.0f);
    // Starts and ends without a jerk: a quarter of the way gives 0.156, half gives 0.5. From the
    // last frame on it stays at 1.
    return share * share * (3 - 2 * share);
}

Role::Role(const Statement& actor, const PoseLibrary& poses, int frames) : m_frames(frames) {
    Words words(actor, 2);
    Stand stand;
    if (!words.Takes("at")) words.Refuse();
    stand.place = words.Vector();
    if (words.Takes("turn")) stand.turn = words.Real();
    words.End();
    for (const Statement& line : actor.block) {
        stand = m_steps.emplace_back(ReadStep(line, poses, stand)).to;
        // MakeKeys blends bone by bone and has one row of keys for each bone of the first clip, so
        // the bones must be the same throughout.
        if (&m_steps.back().clip->GetSkeleton() != &GetSkeleton()) line.Fail("the clip is of another skeleton");
    }
    if (m_steps.empty()) actor.Fail("an actor plays at least one clip");
}

Role::Step Role::ReadStep(const Statement& line, const PoseLibrary& poses, const Stand& from) const {
    const Clip& clip = poses.FindClip(line.Head(), line);
    const int first = m_steps.empty() ? 0 : m_steps.back().last;
    if (first >= m_frames) line.Fail("the cutscene is over before this begins, at frame " + std::to_string(first));
    Step step{&clip, first, first + clip.GetLength(), from, from};
    Words words(line);
    if (words.Takes("to")) step.to.place = words.Vector();
    if (words.Takes("arc")) step.arc = words.Real();
    const RwV3d way = step.to.place - from.place;
    // Going along z is 0 degrees, along x 90. A step straight up or on the spot keeps the old
    // turn, and a "turn" in the line overrules both.
    if (way.x != 0 || way.z != 0) step.to.turn = std::atan2(way.x, way.z) * 180 / std::numbers::pi_v<float>;
    if (words.Takes("turn")) step.to.turn = words.Real();

    // Six units at a speed of 1.5 take 4 seconds, so 120 frames. With "until" 60 frames after the
    // start, the pace becomes 2 and the clip runs twice as fast. Without "until" the pace only
    // evens out the rounding to whole frames.
    const float walkFrames = clip.GetSpeed() > 0 ? RwV3dLength(way) / clip.GetSpeed() * kFramesPerSecond : 0;
    if (walkFrames > 0) step.last = first + std::max(static_cast<int>(std::lround(walkFrames)), 1);
    if (words.Takes("until")) step.last = words.Int(first + 1, m_frames);
    words.End();
    if (walkFrames > 0) step.pace = walkFrames / static_cast<float>(step.last - first);  // the feet keep their hold
    return step;
}

std::vector<assets::ClipKey> Role::Step::PoseAt(int frame) const {
    constexpr int kTurnFrames = 8;
    const auto length = static_cast<float>(clip->GetLength());
    const float played = static_cast<float>(frame - first) * pace;
    // This isn't held at the step's end, while the share of the way below is. After its last frame
    // the figure stands at its goal and the clip plays on, or keeps its last pose if it doesn't
    // loop.
    std::vector<RwMatrix> bones = clip->BonesAt(clip->Loops() ? std::fmod(played, length) : std::min(played, length));

    const float share = std::min(static_cast<float>(frame - first) / static_cast<float>(last - first), 1.0f);
    const float turned = Settled(frame - first, std::min(kTurnFrames, last - first));
    const RwV3d up{0, 1, 0};
    RwMatrix stand;
    // The remainder picks the shorter way round: from 350 to 10 degrees it turns by 20, not by
    // -340. The rotation replaces the whole matrix, so the place must be set after it.
    RwMatrixRotate(&stand, &up, from.turn + std::remainder(to.turn - from.turn, 360.0f) * turned, rwCOMBINEREPLACE);
    // The bow is highest halfway: an arc of 0.8 lifts the figure by 0.6 at a quarter of the way
    // and by 0.8 at half.
    stand.pos = from.place + (to.place - from.place) * share + up * (4 * arc * share * (1 - share));
    RwMatrixTransform(&bones[Skeleton::kRoot], &stand, rwCOMBINEPOSTCONCAT);

    std::vector<assets::ClipKey> pose;
    for (const RwMatrix& bone : bones)
        pose.push_back(assets::KeyOf(static_cast<float>(frame) / kFramesPerSecond, bone));
    return pose;
}

std::vector<std::vector<assets::ClipKey>> Role::MakeKeys() const {
    constexpr int kBlendFrames = 4;
    // A character begins his clip anew when it is over: that must not happen before the camera has ended the cutscene.
    constexpr int kSpareFrames = 15;
    std::vector<std::vector<assets::ClipKey>> nodes(GetSkeleton().GetBones().size());
    auto step = m_steps.begin();
    for (int frame = 0; frame <= m_frames + kSpareFrames; ++frame) {
        // Moves on by one step at most, and only at the exact frame, so a step must last at least
        // one frame or the walk through them would stick.
        if (frame == step->last && step + 1 != m_steps.end()) ++step;
        std::vector<assets::ClipKey> pose = step->PoseAt(frame);
        if (const float own = Settled(frame - step->first, kBlendFrames); own < 1 && step != m_steps.begin()) {
            const std::vector<assets::ClipKey> before = step[-1].PoseAt(frame);
            // At its first frame a new step shows just the old pose, after two frames half of
            // each, after four its own. The root is left out, because the stands already join and
            // the new step alone says where the figure is.
            for (size_t bone = Skeleton::kRoot + 1; bone < pose.size(); ++bone) {
                pose[bone].rotation = RtQuatSlerp(before[bone].rotation, pose[bone].rotation, own);
                pose[bone].position = before[bone].position + (pose[bone].position - before[bone].position) * own;
            }
        }
        for (size_t bone = 0; bone < pose.size(); ++bone) nodes[bone].push_back(pose[bone]);
    }
    return nodes;
}

}  // namespace discgen
