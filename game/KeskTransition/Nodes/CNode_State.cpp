/*
 * Plays the animation of a main state and hands the character's body over to it while the state
 * lasts. Entry publishes the state's settings to the machine, restarts the animation and makes the
 * poses; each tick then samples a clip or a blend and shows it mixed with the pose that the last
 * state left. The poses and the state's time live in mpStateInfo, which passes from state to
 * state. So a tick that finds its state left must stop at once, or it would write into what is
 * already the next state's.
 */
#include "game/KeskTransition/Nodes/CNode_State.h"

#include "game/KeskTransition/Nodes/CNode_AnimBlend.h"
#include "game/KeskTransition/Nodes/CNode_Animation.h"
#include "game/KeskTransition/Workspace/PropertyTable.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/System/Core/DebugUtils/DebugLib.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"

namespace StateTransition {

CNode_State::CNode_State(const KeskNode& node, CStateMachine& machine) : CNode_StateBase(node, machine, kMainGraph) {
    for (const KeskPropertyGroup& group : node.GetPropertyGroups()) {
        if (group.IsType("State Properties")) ReadSettings(group);
    }
}

void CNode_State::ReadSettings(const KeskPropertyGroup& group) {
    const auto isSet = [&](const char* name) {
        const KeskProperty* flag = group.GetProperty(name);
        return flag && flag->ValueAsBool();
    };
    const KeskProperty* flinchType = group.GetProperty("Flinch Type");
    // A flag that is missing counts as off. Of the flinch type the lowest two bits are kept, so a
    // 5 would be stored as 1.
    mProperties = {
        .rootMotionExtraction = isSet("Root Motion Extraction"),
        .movementDisabled = isSet("Disable Movement"),
        .turningDisabled = isSet("Disable Turning"),
        .flinchType = flinchType ? flinchType->ValueAsEnum() & 3u : 0,
        .flinchDisabled = isSet("Disable Flinching"),
        .knockbackDisabled = isSet("Disable Knockback"),
        .gravityDisabled = isSet("Disable Gravity"),
        .fullAnimControl = isSet("Full Anim Control"),
        .ignoreGlobalTransitions = isSet("Ignore Global Transitions"),
    };
    ReadProperties(group, {
                              {"Strafe Movement Speed", mStateVelocity.x},
                              {"Vertical Movement Speed", mStateVelocity.y},
                              {"Forward Movement Speed", mStateVelocity.z},
                          });
}

bool CNode_State::CanPlay(const CSMNode& animation) const {
    // StartAnimation and TickState take whatever isn't a clip for a blend and cast it unchecked. A
    // further type admitted here needs a branch in both.
    return animation.GetNodeType() == eNodeType_Animation || animation.GetNodeType() == eNodeType_AnimBlend;
}

void CNode_State::OnEnterState() {
    // Has to come first, since it sets mpStateInfo, which CreatePoses uses.
    CNode_StateBase::OnEnterState();
    CStateMachine& machine = *mStateMachine;
    machine.ResetAnimDisplacement();
    // Clears what the last state's clip left, so that its end isn't taken for the end of this one.
    machine.SetData(machine.mAnimFinishedSDO, false);
    machine.SetData(machine.mAnimTimeSDO, 0.0f);
    machine.mProperties = mProperties;
    machine.mStateVelocity = mStateVelocity;
    if (!GetOwner()) return;
    if (mAnimationIn) StartAnimation();
    GetOwner()->EndOwnPlay();
}

void CNode_State::StartAnimation() {
    Characters::CCharacterBehaviour& owner = *GetOwner();
    mAnimationIn->ResetAnimTime();
    const CNode_AnimationBase* clip = nullptr;
    if (mAnimationIn->GetNodeType() == eNodeType_Animation) {
        clip = static_cast<CNode_AnimationBase*>(mAnimationIn);
    } else if (const auto inputs = static_cast<CNode_AnimBlend*>(mAnimationIn)->GetInputs(); !inputs.empty()) {
        // A blend goes by the name of its first input's clip.
        clip = inputs.front().clip;
    }
    const char* clipName = clip ? clip->GetAnimName(&owner) : nullptr;

    // So that the very first state doesn't blend out of the model's rest pose.
    if (owner.GetCurrentAnim() == Animation::kNoAnim) {
        // Must precede CreatePoses, which makes the poses to blend from out of the skeleton.
        owner.SetAnim(owner.GetAnimationID(clipName), Animation::E_PlayForever, false, false, false, false);
    }
    CreatePoses();
    HandBodyToAnimation(true);
    owner.OnEnterState(GetName(), clipName);
}

void CNode_State::CreatePoses() {
    const RpHAnimHierarchy* skeleton = mStateMachine->GetSkeleton();
    // The poses are made once and then kept: the last one must survive the change of state,
    // because the next state blends out of it.
    if (!skeleton || mpStateInfo->pCurrentAnimInterp) return;
    mpStateInfo->pLastAnimInterp = CreateInterpolatorFromHierarchy(skeleton);
    mpStateInfo->pCurrentAnimInterp = CreateInterpolatorFromHierarchy(skeleton);
}

void CNode_State::HandBodyToAnimation(bool handOver) {
    Physics::CPhysicsCharacterController* body = GetOwner()->GetPhysicsController();
    // mProperties stays as the constructor read it, so the exit passes the same tests as the entry
    // and takes back what the entry set. Both callers have checked that there is an owner.
    if (!body || !(mProperties.gravityDisabled || mProperties.fullAnimControl)) return;
    // The default is negated on the way back: a value of 10 is set as -10.
    body->SetGravity(handOver ? 0 : -GetOwner()->GetDefaultGravityValue());
    if (!mProperties.fullAnimControl) return;
    body->SetAllowUpwardMovement(handOver);
    body->SetNoContactResponse(handOver);
    body->SetFullAnimControl(handOver);
}

void CNode_State::OnExitState() {
    CNode_StateBase::OnExitState();
    if (!GetOwner()) return;
    // Has to follow the base's exit, which overwrites this pose with the current one. Motion left
    // in the bone would be blended into the next state's pose.
    if (RwV3d* rootMotion = GetTranslation(mpStateInfo->pLastAnimInterp, GetOwner()->mVEBoneIndex)) *rootMotion = {};
    HandBodyToAnimation(false);
}

void CNode_State::TickState(float step) {
    if (GetOwner()) {
        if (!mAnimationIn) {
            FollowOwnPlayer(step);
        } else if (mAnimationIn->GetNodeType() == eNodeType_AnimBlend) {
            // After a false the base's tick is skipped too: it would add the step to a time that
            // may belong to the next state by now.
            if (!TickBlend(static_cast<CNode_AnimBlend&>(*mAnimationIn), step)) return;
        } else if (!TickClip(static_cast<CNode_AnimationBase&>(*mAnimationIn), step)) {
            return;
        }
    }
    CNode_StateBase::TickState(step);
}

// Cutscenes play their clips past the graph, which waits in a state without animation.
void CNode_State::FollowOwnPlayer(float step) {
    if (!mStateMachine->GetSkeleton() || !GetOwner()->AdvanceOwnPlay(step)) return;
    // A state without animation doesn't pass through StartAnimation, so the poses may not exist
    // yet.
    CreatePoses();
    // Keeps the current pose in line with the player's, so that the exit hands on what was last
    // shown.
    CopyPose(mpStateInfo->pCurrentAnimInterp, mStateMachine->GetSkeleton()->currentAnim);
}

// A clip without a name.
bool CNode_State::EndsAtOnce(CNode_AnimationBase& clip) {
    const char* name = clip.GetAnimName(GetOwner());
    if (name && *name) return false;
    // A false from ReachEnd means that an end event has left the state. The flag would then tell
    // the new state that its animation is over.
    if (clip.ReachEnd(0)) mStateMachine->SetData(mStateMachine->mAnimFinishedSDO, true);
    return true;
}

bool CNode_State::TickClip(CNode_AnimationBase& clip, float step) {
    // The events are asked before the clock moves, so those at time 0 get their turn in the first
    // tick.
    if (EndsAtOnce(clip) || !clip.EvaluateTimedEvents()) return false;
    RtAnimAnimation* animation = clip.FindClip();
    if (!animation) {
        DebugLib::PrintXY(50, 100, DebugLib::g_colWhite, "MISSING: %s", clip.GetAnimName(GetOwner()));
        mStateMachine->ResetAnimDisplacement();  // it may have gone while it carried the character
        return false;
    }

    // Only the clip's clock is scaled. At a speed of 1.5 a step of 0.02 moves the clip by 0.03,
    // while the state's time still grows by 0.02.
    const auto progress = clip.Advance(step * GetOwner()->GetAnimationSpeed(), animation->duration);
    if (progress == CNode_AnimationBase::kLeft) return false;
    if (progress == CNode_AnimationBase::kFinished) mStateMachine->SetData(mStateMachine->mAnimFinishedSDO, true);

    // A character whose model is missing still strikes and dies on time.
    if (!mStateMachine->GetSkeleton()) return true;
    // The clip's own key frame size is passed along, since the interpolator has to hold frames of
    // the kind that this clip uses.
    const BorrowedPose pose =
        CreateInterpolatorFromHierarchy(mStateMachine->GetSkeleton(), animation->interpInfo->interpKeyFrameSize);
    clip.TakePose(pose, animation);
    PrintTimes(step);
    // Valid only after TakePose, which works out the displacement for this tick.
    mStateMachine->SetCurrentVEDisplacement(clip.GetCurrentVEDisplacement());
    ShowPose(pose);
    return true;
}

bool CNode_State::TickBlend(CNode_AnimBlend& blend, float step) {
    for (const CNode_AnimBlend::Input& input : blend.GetInputs()) {
        // One input without a name ends the whole blend, before any of its clips has moved.
        if (input.clip && EndsAtOnce(*input.clip)) return false;
    }
    // Unlike a single clip, a blend doesn't advance without a skeleton; only the state's time goes
    // on.
    if (!mStateMachine->GetSkeleton()) return true;
    const BorrowedPose pose = CreateInterpolatorFromHierarchy(mStateMachine->GetSkeleton());
    if (!blend.Evaluate(pose, step * GetOwner()->GetAnimationSpeed())) return false;
    mStateMachine->SetCurrentVEDisplacement(blend.GetCurrentVEDisplacement());
    ShowPose(pose);
    return true;
}

}  // namespace StateTransition
