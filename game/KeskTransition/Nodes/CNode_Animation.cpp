/*
 * Turns the motion of one bone in the sampled clip into a displacement for each tick, and zeroes
 * that bone in the pose so that the figure doesn't also move by it.
 */
#include "game/KeskTransition/Nodes/CNode_Animation.h"

#include "game/KeskTransition/Pose.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"

namespace StateTransition {

void CNode_Animation::ResetAnimDisplacement() {
    mCurrentAnimDisplacement = mPrevAnimDisplacement = {};
    mPrevExtractVelTime = 0;
}

void CNode_Animation::ExtractRootMotion(RtAnimInterpolator* pose, float duration, bool extract) {
    Characters::CCharacterBehaviour* owner = GetOwner();
    if (!owner) return;
    if (!owner->IsAnimPlaying()) return ResetAnimDisplacement();

    RwV3d* motion = GetTranslation(pose, owner->mVEBoneIndex);
    if (motion && extract) {
        const float time = pose->currentTime;
        NVec3 beforeWrap;
        // A time below the last one means that the clip has wrapped. With the bone at 1.9 before,
        // 2 at the end and 0.1 now, beforeWrap is 0.1 and the displacement 0.2.
        if (time < mPrevExtractVelTime) {
            RtAnimInterpolatorSetCurrentTime(pose, duration);
            beforeWrap = NVec3(*motion) - std::exchange(mPrevAnimDisplacement, {});
            RtAnimInterpolatorSetCurrentTime(pose, time);
        }
        mCurrentAnimDisplacement = NVec3(*motion) - mPrevAnimDisplacement + beforeWrap;
        // Has to be kept before the bone is zeroed below, or the next tick would measure from
        // zero.
        mPrevAnimDisplacement = *motion;
        mPrevExtractVelTime = time;
    }
    if (motion) *motion = {};
    if (extract) return;
    // The figure stays over its place, but may bob.
    if (RwV3d* root = GetTranslation(pose, owner->GetBoneReference(0))) root->x = root->z = 0;
}

}  // namespace StateTransition
