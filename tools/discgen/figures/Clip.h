// A movement of a skeleton, as ".pose" files describe it. Times are frames, 30 a second.
//
//     clip hero_run hero 12 loops alternates speed 5 {      name, skeleton, length
//         at 0 { chest turn 20; left_foot z 0.2 tilt 15 }   a key for each bone that it names; the others pass through
//         at 4 5 clack { crouch; mirror point }             held from 4 to 5; poses of the skeleton, one mirrored
//         plant left_foot 0 3                               it stays on its spot of the floor; behind the foot's keys
//         late cap 2                                        all that the bone does comes so much later
//         wave hip y 0.02 6 from 1 to 9                     on top of the keys: size and period; with "to" it dies down
//         rattle 5 chest turn 4                             what wood does when it stops: over, half of it back, still
//         spin wheel lean 180                               on top, evenly over the whole clip
//         form smile 0 0 6 1                                frames, each with how far the model has that form
//     }
//
// Bones move by x, y, z, tilt, turn and lean (Posture.h, also for feet). What a key doesn't say of its bones is as in
// the pose "rest", and "rest" itself names all bones. Right bones are mirror images: x, turn and lean count outwards on
// both sides, and a pair's name means both.
//
// Keys are reached smoothly, or "even", "clack" or "brake" (Curve.h). With "alternates" the second half mirrors the
// keys and planted feet of the first. "speed" is how fast the floor passes under a clip that runs on the spot, in
// metres a second. With "free" the legs are turned like other bones, for what happens in the air.
#pragma once

#include "tools/discgen/figures/Curve.h"
#include "tools/discgen/figures/Posture.h"

namespace discgen {

inline constexpr float kFramesPerSecond = 30;

class Clip {
public:
    Clip(const Statement& source, const Skeleton& skeleton);

    const Skeleton& GetSkeleton() const { return m_skeleton; }
    int GetLength() const { return m_length; }
    bool Loops() const { return m_loops; }
    bool MovesRoot() const { return m_movesRoot; }
    float GetSpeed() const { return m_speed; }
    std::vector<RwMatrix> BonesAt(float frame) const { return SolvePosture(m_skeleton, PoseAt(frame), m_legsAreFree); }

    std::vector<uint8_t> Write() const;       // "rwID_HANIMANIMATION"
    std::vector<uint8_t> WriteForms() const;  // "rwID_DMORPHANIMATION"

private:
    using Pose = std::map<int, BonePose>;  // of the bones that it names
    struct Track {
        std::vector<Curve> curves;  // by channel
        float late = 0;
    };

    void ReadOptions(Words& words);
    void ReadKey(const Statement& statement, Words& words);
    void ReadPlant(const Statement& statement, Words& words);
    void ReadLate(const Statement& statement, Words& words);
    void ReadWave(const Statement& statement, Words& words);
    void ReadRattle(const Statement& statement, Words& words);
    void ReadForm(const Statement& statement, Words& words);
    void ReadSpin(const Statement& statement, Words& words);

    void ReadPose(const std::vector<Statement>& lines, Pose& pose, int depth = 0) const;
    void ReadBonePose(const Statement& line, Pose& pose) const;
    Pose Mirrored(const Pose& pose) const;
    void SetKeys(const Pose& pose, float frame, Ease ease);
    void Plant(int foot, float from, float to);

    float TakeFrame(const Statement& statement, Words& words) const;
    std::vector<Curve*> TakeCurves(const Statement& statement, Words& words);  // BONE CHANNEL
    void CheckMove(int bone, Channel channel, const Statement& user) const;
    float GetHalf() const { return static_cast<float>(m_length) / 2; }
    std::vector<BonePose> PoseAt(float frame) const;

    const Skeleton& m_skeleton;
    int m_length = 0;
    bool m_loops = false, m_alternates = false, m_legsAreFree = false, m_movesRoot = false;
    float m_speed = 0;
    std::vector<BonePose> m_rest;
    std::vector<Track> m_tracks;  // by bone
    std::vector<Curve> m_forms;
};

}  // namespace discgen
