/*
 * Plays a clip on one part of the skeleton, or lets the part follow the main graph when there is
 * no clip to play. Entry settles which of the two applies in bNullAnim and makes the part's poses
 * once. Each tick starts from the part as it is shown, lays the clip over it if there is one, and
 * blends the result with the last state's pose.
 */
#include "game/KeskTransition/Nodes/CNode_SubAnimState.h"

#include "game/KeskTransition/Nodes/CNode_Animation.h"
#include "game/KeskTransition/Pose.h"
#include "game/System/Core/Debug.h"

namespace StateTransition {

bool CNode_SubAnimState::CanPlay(const CSMNode& animation) const {
    const bool isClip = animation.GetNodeType() == eNodeType_SubAnim;
    RWS_ASSERT(isClip, "Can only currently call this when there is no blending");
    return isClip;
}

// The cast relies on CanPlay, which admits nothing but eNodeType_SubAnim. The result is null for a
// state without animation.
CNode_AnimationBase* CNode_SubAnimState::GetClip() const { return static_cast<CNode_AnimationBase*>(mAnimationIn); }

RtAnimInterpolator* CNode_SubAnimState::CreateSubInterpolator() const {
    const RpHAnimHierarchy* skeleton = mStateMachine->GetSkeleton();
    return skeleton ? mStateMachine->CreatePartPose(*mpStateInfo, skeleton->currentAnim) : nullptr;
}

void CNode_SubAnimState::SetFinished(bool finished) {
    mpStateInfo->bAnimFinished = finished;
    mStateMachine->SetData(mStateMachine->mSubAnimFinishedSDO, finished);
}

void CNode_SubAnimState::OnEnterState() {
    // Has to run before SetFinished, which writes to the mpStateInfo that it sets.
    CNode_StateBase::OnEnterState();
    SetFinished(false);
    if (!GetOwner()) return;
    mpStateInfo->bNullAnim = !GetClip() || !GetClip()->FindClip();
    if (!GetClip()) return;
    GetClip()->ResetAnimTime();
    if (mpStateInfo->pCurrentAnimInterp) return;
    // Both start as the part is shown now, so the first blend begins there. Without a skeleton
    // they stay null, and the next entry tries again.
    mpStateInfo->pLastAnimInterp = CreateSubInterpolator();
    mpStateInfo->pCurrentAnimInterp = CreateSubInterpolator();
}

void CNode_SubAnimState::OnExitState() {
    // The main graph has moved the part meanwhile: the next state must not begin where the last clip ended.
    if (mpStateInfo->bNullAnim && mpStateInfo->pCurrentAnimInterp) {
        // Must come before the base's exit, which copies the current pose to the last one.
        CopyPose(mpStateInfo->pCurrentAnimInterp, BorrowedPose(CreateSubInterpolator()));
    }
    CNode_StateBase::OnExitState();
}

void CNode_SubAnimState::TickState(float step) {
    if (GetClip() && mpStateInfo->pCurrentAnimInterp && !TickClip(*GetClip(), step)) return;
    CNode_StateBase::TickState(step);
}

bool CNode_SubAnimState::TickClip(CNode_AnimationBase& clip, float step) {
    if (!clip.EvaluateTimedEvents()) return false;
    // Once the clip is missing it isn't looked for again until the state is entered anew, so the
    // part doesn't snap back in mid-state.
    RtAnimAnimation* animation = mpStateInfo->bNullAnim ? nullptr : clip.FindClip();
    mpStateInfo->bNullAnim = !animation;  // the clip may have been unloaded

    // Without a clip the state counts as finished from its first tick, so what waits for the end
    // isn't held up.
    const auto progress = animation ? clip.Advance(step, animation->duration) : CNode_AnimationBase::kFinished;
    if (progress == CNode_AnimationBase::kLeft) return false;
    if (progress == CNode_AnimationBase::kFinished) SetFinished(true);

    const BorrowedPose pose = CreateSubInterpolator();
    // When this is skipped, the pose remains the part as shown, and ShowPose eases the part back
    // to the main graph.
    if (animation) clip.TakePose(pose, animation);
    PrintTimes(step);
    ShowPose(pose);
    return true;
}

}  // namespace StateTransition
