// Laser: turning its owner's bones after the beam, on top of his pose. All but the target is in the model's space.
#include <algorithm>
#include <cmath>
#include <span>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Effects/Instances/FaceAlong.h"
#include "game/Objects/Generic/Laser.h"
#include "game/System/Core/Debug.h"
#include "platform/rw/anim/RpHAnim.h"

namespace {

// One angle, handed down a chain: what a bone doesn't take is left for the next ones.
struct SharedAngle {
    // Returns the bone's new angle in radians. Its share is its weight against the sum of its own
    // and those still to come: with 0.9 to turn and weights of 1 and 2, the first bone is offered
    // 0.3. Held to a MaxAngle of 0.2, it leaves 0.7, and the second, with a share of 2/2, is
    // offered all of that.
    float Take(const Animation::SIKBoneModeData::Limits& limits, float last, float seconds) {
        const float share = weights > 0 ? limits.Weight / weights : 0;
        const float taken = RWS::Clamp(limits.PreOffsetAngle + share * left, limits.MinAngle, limits.MaxAngle);
        weights -= limits.Weight;
        // Only the clamped share counts as done for the next bones; the offset behind it and the
        // lag of the speed limit aren't handed on.
        left -= taken;
        const float angle = taken + limits.PostOffsetAngle, step = limits.MaxAngleDelta * seconds;
        return limits.MaxAngleDelta > 0 ? RWS::Clamp(angle, last - step, last + step) : angle;
    }

    float left, weights = 0;
};

}  // namespace

// One bone with the whole weight, free within half a turn either way and without a speed limit, so
// it takes the full angle at once. UpdateOwnerBoneRotation fills in which bone it is.
void Laser::InitBoneChains() {
    Animation::SIKBoneChain& chain = mIKBoneChains[0];
    chain.Apply = 1;
    chain.NumModes = 1;
    chain.Mode = 0;
    chain.NumBones = 1;
    Animation::SIKBoneModeData& mode = chain.Bones[0].ModeData[0] = {};
    mode.SetWeightVH(1, 1);
    mode.SetConstraintsVH(-180, 180, -180, 180);
}

void Laser::UpdateOwnerBoneRotation(float seconds, uint32_t boneTag, const RwV3d& boneVector) {
    RWS_ASSERT(m_pOwner, "Laser Owner must be set before UpdateOwnerBoneRotation is called");
    if (!m_pOwner || mStatus != eStatus_Shooting || boneTag == 0) return;
    const int bone = m_pOwner->GetBoneReference(boneTag);
    RWS_ASSERT(bone >= 0, m_pOwner->GetDebugName() << " has no bone " << boneTag << " to aim with");
    if (bone < 0) return;
    Animation::SIKBoneChain& chain = mIKBoneChains[0];
    chain.RefBoneIndex = chain.AimSourceBoneIndex = chain.Bones[0].BoneIndex = bone;
    mIKBoneVector = boneVector;
    IKAnimNodeUpdate(0, seconds, 1, 1);
    // The turn only went into the pose's quaternions; without this second pass the matrices would
    // still show the bone unturned.
    RpHAnimHierarchyUpdateMatrices(m_pOwner->GetAnimHierarchy());
}

void Laser::IKAnimNodeUpdate(uint32_t, float seconds, float weightA, float weightB) {
    if (!(weightA * weightB > 0)) return;
    RpHAnimHierarchy* skeleton = m_pOwner->GetAnimHierarchy();
    RpHAnimHierarchyUpdateMatrices(skeleton);
    for (Animation::SIKBoneChain& chain : mIKBoneChains) {
        IKAnimNodeUpdateBoneChain(chain, RpHAnimHierarchyGetMatrixArray(skeleton), seconds);
    }
}

// Picks the bone axis nearest to the vector by its largest part: (0, -2, 1) gives eUp and
// eBackward. On a tie x wins, then z.
Animation::IKDirection Laser::ClassifyVector(const RwV3d& vector) {
    const float x = std::fabs(vector.x), y = std::fabs(vector.y), z = std::fabs(vector.z);
    const Animation::Axis axis = !(std::max(y, z) > x) ? Animation::eRight : y > z ? Animation::eUp : Animation::eAt;
    const float along[] = {vector.z, vector.x, vector.y};
    return {axis, along[axis] > 0 ? Animation::eForward : Animation::eBackward};
}

void Laser::IKAnimNodeUpdateBoneChain(Animation::SIKBoneChain& chain, const RwMatrix* matrices, float seconds) {
    constexpr float kNearlyVertical = 0.9999f;
    RWS_ASSERT(matrices && chain.RefBoneIndex >= 0 && chain.AimSourceBoneIndex >= 0, "Bone Chain has no bone to aim");
    const bool wasOff = chain.LastApply <= 0;
    chain.LastApply = std::max(chain.Apply, 0.0f);
    if (chain.Apply <= 0) return;
    // A chain that comes back on starts its speed limit from the plain pose, not from the angles
    // of its last use.
    if (wasOff) {
        for (Animation::SIKBone& bone : chain.Bones) bone.LastAngleV = bone.LastAngleH = 0;
    }
    const RwMatrix& aiming = matrices[chain.RefBoneIndex];
    const auto [axis, direction] = ClassifyVector(mIKBoneVector);
    const NVec3 rows[] = {aiming.at, aiming.right, aiming.up};
    RwMatrix reference{.pos = aiming.pos};
    Effects::FaceAlong(reference, direction == Animation::eForward ? rows[axis] : -rows[axis], kNearlyVertical);

    RwMatrix axes[Animation::SIKBoneChain::kMaxBones];  // the reference, as each bone sees it
    for (int i = 0; i < chain.NumBones; ++i) {
        RWS_ASSERT(chain.Bones[i].BoneIndex >= 0, "Bone Chain has no bone at place " << i);
        // The inverse takes the reference into the bone's own space, where its pose is rotated.
        // NumBones must stay within kMaxBones, the size of axes.
        RwMatrixInvert(&axes[i], &matrices[chain.Bones[i].BoneIndex]);
        RwMatrixMultiply(&axes[i], &reference, &axes[i]);
    }
    NVec3 source = matrices[chain.AimSourceBoneIndex].pos;
    // The height is that of the aimed bone, so a source above or below it doesn't change the
    // pitch.
    source.y = reference.pos.y;
    IKAnimNodeApplyRotations(chain, axes, IKAnimNodeGetTargetAngles(chain, reference, source), seconds);
}

Laser::Angles Laser::IKAnimNodeGetTargetAngles(const Animation::SIKBoneChain& chain, const RwMatrix& reference,
                                               const NVec3& source) const {
    RwMatrix toModel;
    RwMatrixInvert(&toModel, m_pOwner->GetMatrix());
    RwV3d target = chain.AimTarget;
    RwV3dTransformPoint(&target, &target, &toModel);
    NVec3 way = target - source;
    way.Normalize();
    const NVec3 local{way.DotProduct(reference.right), way.DotProduct(reference.up), way.DotProduct(reference.at)};
    const bool isVertical = local.x == 0 && local.z == 0;
    // Pitch is negative towards the reference's up, yaw positive towards its right: (0.707, 0,
    // 0.707) gives 0 and 0.785. Rounding can push a part past 1, where asin gives NaN, hence the
    // clamp. Straight up or down there is no yaw, and atan2 could return pi for a z of -0.
    return {-std::asin(std::clamp(local.y, -1.0f, 1.0f)), isVertical ? 0 : std::atan2(local.x, local.z)};
}

void Laser::IKAnimNodeApplyRotations(Animation::SIKBoneChain& chain, const RwMatrix* axes, Angles angles,
                                     float seconds) {
    RWS_ASSERT(chain.Mode < chain.NumModes, "Bone Chain has invalid mode in CIKAnimNode::ApplyRotations()");
    if (angles.v == 0 && angles.h == 0) return;
    const std::span bones(chain.Bones, chain.NumBones);
    // RtQuatRotate wants degrees. Apply scales the turn only here, so the last angles stay whole
    // for the speed limit: at 0.5, an angle of 0.4 is stored and about 11.5 degrees are turned.
    const float toDegrees = chain.Apply / RWS::Utils::DegToRad(1);
    SharedAngle pitch{angles.v}, yaw{angles.h};
    for (const Animation::SIKBone& bone : bones) {
        pitch.weights += bone.ModeData[chain.Mode].V.Weight;
        yaw.weights += bone.ModeData[chain.Mode].H.Weight;
    }
    for (Animation::SIKBone& bone : bones) {
        const RwMatrix& own = *axes++;
        bone.LastAngleV = pitch.Take(bone.ModeData[chain.Mode].V, bone.LastAngleV, seconds);
        bone.LastAngleH = yaw.Take(bone.ModeData[chain.Mode].H, bone.LastAngleH, seconds);
        auto* pose = static_cast<RpHAnimInterpFrame*>(
            RtAnimInterpolatorGetFrame(m_pOwner->GetAnimHierarchy()->currentAnim, bone.BoneIndex));
        RWS_ASSERT(pose, "Could not find InterpFrame for bone index " << bone.BoneIndex);
        // The axes are in the bone's own space, so both turns go in front of the pose. Their order
        // is part of the result, as rotations don't commute.
        RtQuatRotate(&pose->q, &own.up, bone.LastAngleH * toDegrees, rwCOMBINEPRECONCAT);
        RtQuatRotate(&pose->q, &own.right, bone.LastAngleV * toDegrees, rwCOMBINEPRECONCAT);
    }
}
