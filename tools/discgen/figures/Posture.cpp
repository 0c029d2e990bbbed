/*
 * Turns a pose into one matrix per bone, relative to its parent. SolvePosture sets up all bones as
 * posed, lowers or raises the body, then bends the legs, whose hips must have their final height
 * by then. Two matrices are kept per bone, m_local from the parent and m_world from the origin;
 * heights and reach are measured in m_world, and m_local is the result.
 */
#include "tools/discgen/figures/Posture.h"

#include <algorithm>

#include "platform/rw/math/RwV3d.h"
#include "tools/discgen/entities/Placement.h"

namespace discgen {

namespace {

class Posture {
public:
    Posture(const Skeleton& skeleton, const std::vector<BonePose>& pose)
        : m_bones(skeleton.GetBones()), m_pose(pose), m_local(pose.size()), m_world(pose.size()) {
        for (size_t i = 0; i < pose.size(); ++i) m_local[i] = Moved(m_bones[i].offset, pose[i]);
        FollowParents();
    }

    void ComeDownTo(const std::vector<Skeleton::Leg>& legs) {
        constexpr float kLetGoAt = 0.08f;  // metres above the floor; up to there a foot pulls ever less
        float drop = 0;
        for (const Skeleton::Leg& leg : legs) {
            const RwV3d way = m_world[leg.thigh].pos - PlaceFoot(leg).pos;
            const float reach = LengthOf(leg.knee) + LengthOf(leg.foot);
            // How high the hip can be above the foot's joint with the leg stretched, by
            // Pythagoras: a leg of 0.5 with the foot 0.3 aside allows 0.4, so a hip at 0.45 has to
            // drop by 0.05.
            const float highest = std::sqrt(std::max(reach * reach - way.x * way.x - way.z * way.z, 0.0f));
            const float pull = std::clamp(1 - m_pose[leg.foot][kMoveY] / kLetGoAt, 0.0f, 1.0f);
            drop = std::max(drop, (way.y - highest) * pull);
        }
        Raise(-drop);
    }

    void StayAboveFloor() {
        float lowest = 0;
        for (size_t i = 0; i < m_bones.size(); ++i) {
            const RwMatrix& bone = m_world[i];
            for (const Skeleton::Rim& rim : m_bones[i].rims) {
                const float middle = bone.pos.y + bone.up.y * rim.height;
                // The lowest point of a tilted circle: under an upright bone the rim lies level
                // and nothing is taken off, while one tilted by 90 degrees reaches down by the
                // whole radius.
                lowest = std::min(lowest, middle - rim.radius * std::hypot(bone.up.x, bone.up.z));
            }
        }
        Raise(-lowest);
    }

    // The knee bends towards where the foot points. A foot out of reach stays on its leg.
    void Bend(const Skeleton::Leg& leg) {
        RwMatrix foot = PlaceFoot(leg);
        const RwV3d hip = m_world[leg.thigh].pos, down = RwV3dNormalize(foot.pos - hip);
        const float upper = LengthOf(leg.knee), lower = LengthOf(leg.foot);
        // At least half the longer bone, so that the division by span stays away from 0; at most
        // the stretched leg, to which a foot too far away is pulled back.
        const float span = std::clamp(RwV3dLength(foot.pos - hip), std::max(upper, lower) / 2, upper + lower);
        const RwV3d ahead = RwV3dNormalize(RwV3dCrossProduct(down, foot.right)), hinge = RwV3dCrossProduct(ahead, down);
        // The law of cosines gives how far along the line from hip to foot the knee lies: two
        // bones of 0.25 and a span of 0.4 give 0.2, and the knee stands out by 0.15.
        const float along = (span * span + upper * upper - lower * lower) / (2 * span);
        const RwV3d knee = hip + down * along + ahead * std::sqrt(std::max(upper * upper - along * along, 0.0f));
        foot.pos = hip + down * span;
        // From the top down, as Put needs the final world matrix of the parent.
        Put(leg.thigh, Hanging(hip, knee, hinge));
        Put(leg.knee, Hanging(knee, foot.pos, hinge));
        Put(leg.foot, foot);
    }

    std::vector<RwMatrix> Take() { return std::move(m_local); }

private:
    static RwMatrix Moved(const RwV3d& rest, const BonePose& pose) {
        const RwV3d move{pose[kMoveX], pose[kMoveY], pose[kMoveZ]};
        return Placement(rest + move, pose[kTurn], pose[kTilt], pose[kLean]).GetMatrix();
    }

    static RwMatrix Hanging(const RwV3d& from, const RwV3d& to, const RwV3d& hinge) {
        RwMatrix bone;
        bone.right = hinge;
        bone.up = RwV3dNormalize(from - to);
        bone.at = RwV3dCrossProduct(hinge, bone.up);
        bone.pos = from;
        return bone;
    }

    // Skeleton::ReadLeg refuses knees and feet that don't hang straight down, so the drop is the
    // whole length.
    float LengthOf(int bone) const { return -m_bones[bone].offset.y; }

    // The end of the sole that it rolls over stays where it is when the foot lies flat.
    RwMatrix PlaceFoot(const Skeleton::Leg& leg) const {
        const RwV3d& rest = m_bones[leg.foot].place;
        BonePose flat = m_pose[leg.foot];
        const RwV3d edge{0, -rest.y, flat[kTilt] > 0 ? -leg.heel : leg.toe};
        RwMatrix foot = Moved(rest, flat);
        // Turn and moves remain: where the edge of this level foot is, that of the rolled one gets
        // shifted to.
        flat[kTilt] = flat[kLean] = 0;
        const RwMatrix lying = Moved(rest, flat);
        RwV3d wanted, rolled;
        RwV3dTransformPoint(&wanted, &edge, &lying);
        RwV3dTransformPoint(&rolled, &edge, &foot);
        foot.pos = foot.pos + wanted - rolled;
        return foot;
    }

    // The m_world of bones below this one goes stale, but their m_local still counts from it.
    void Put(int bone, const RwMatrix& world) {
        RwMatrix fromParent;
        RwMatrixInvert(&fromParent, &m_world[m_bones[bone].parent]);
        RwMatrixMultiply(&m_local[bone], &world, &fromParent);
        m_world[bone] = world;
    }

    // Not the root, whose moves are the character's.
    void Raise(float metres) {
        for (size_t i = 0; i < m_bones.size(); ++i) {
            if (m_bones[i].parent == Skeleton::kRoot) m_local[i].pos.y += metres;
        }
        FollowParents();
    }

    // One pass is enough because parents stand before their children in the list.
    void FollowParents() {
        m_world[Skeleton::kRoot] = m_local[Skeleton::kRoot];
        for (size_t i = 1; i < m_bones.size(); ++i) {
            RwMatrixMultiply(&m_world[i], &m_local[i], &m_world[m_bones[i].parent]);
        }
    }

    const std::vector<Skeleton::Bone>& m_bones;
    const std::vector<BonePose>& m_pose;
    std::vector<RwMatrix> m_local, m_world;
};

}  // namespace

std::vector<RwMatrix> SolvePosture(const Skeleton& skeleton, const std::vector<BonePose>& pose, bool legsAreFree) {
    const std::vector<Skeleton::Leg> legs = legsAreFree ? std::vector<Skeleton::Leg>() : skeleton.GetLegs();
    Posture posture(skeleton, pose);
    posture.ComeDownTo(legs);
    if (!legsAreFree) posture.StayAboveFloor();  // in the air and in water there is none
    for (const Skeleton::Leg& leg : legs) posture.Bend(leg);
    return posture.Take();
}

}  // namespace discgen
