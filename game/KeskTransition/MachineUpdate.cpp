#include <algorithm>

#include "game/KeskTransition/Events/CEvent_PlaySound.h"
#include "game/KeskTransition/MachineDebug.h"
#include "game/KeskTransition/Nodes/CNode_StateBase.h"
#include "game/KeskTransition/Nodes/CNode_Transition.h"
#include "game/KeskTransition/Pose.h"
#include "game/KeskTransition/Workspace/KeskWorkspace.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/System/Core/Debug.h"

namespace StateTransition {

float sConcurrentStateInfo::GetCurrentBlendTime() const {
    if (StateTime < kBlendEpsilon) return 0;
    return LastBlendTime > 0 ? std::min(StateTime / LastBlendTime, 1.0f) : 1;
}

void CStateMachine::Update(float step) {
    if (!m_started) return;
    if (mOwner && mOwner->GetDebugging().mForceLastInterpUpdate) {
        if (GetSkeleton()) RpHAnimHierarchyUpdateMatrices(GetSkeleton());
    } else if (mOwner && mOwner->GetDebugging().mJumpToIdle) {
        JumpToIdle(0);
    } else {
        for (sConcurrentStateInfo& info : mConcurrentStates) UpdateState(info, step);
        ProcessFinalAnimBlends();
    }
}

// Every pass ticks with the whole step, so a state that is entered is ticked twice: graphs are timed for that.
void CStateMachine::UpdateState(sConcurrentStateInfo& info, float step) {
    constexpr int kMaxPasses = 255;
    if (!info.pCurrentState) return;
    mRunningMachine = info.num;
    for (int pass = 0; pass < kMaxPasses; ++pass) {
        const CNode_Transition* transition = FindOpenTransition(info, step);
        const bool leaves = transition && transition->GetTargetState();
        if (leaves) TakeTransition(info, *transition);
        info.pCurrentState->TickState(step);
        if (IsKeskDebugShown(mOwner)) {
            DrawStateMachine(1);
            PrintDebugVariables("ComboCount");
        }
        if (!leaves) return;
    }
    RWS_WARNING("Over 255 transitions made, aborting suspected infinite loop!");
}

// A part waits for the end of its own clip; to all others "SubAnimFinished" tells of whichever part was the last.
const CNode_Transition* CStateMachine::FindOpenTransition(const sConcurrentStateInfo& info, float step) {
    if (info.num == 0) return info.pCurrentState->EvaluateTransitions(step);
    const bool ofLast = GetData(mSubAnimFinishedSDO);
    SetData(mSubAnimFinishedSDO, info.bAnimFinished);
    const CNode_Transition* transition = info.pCurrentState->EvaluateTransitions(step);
    SetData(mSubAnimFinishedSDO, ofLast);
    return transition;
}

static bool LeadsOutOfDeath(const char* from, const char* to) {
    using UTILS::StringsEqual;
    return StringsEqual(from, "Death") || (StringsEqual(from, "Dying_KnockBack") && !StringsEqual(to, "Death"));
}

void CStateMachine::TakeTransition(sConcurrentStateInfo& info, const CNode_Transition& transition) {
    CNode_StateBase* target = transition.GetTargetState();
    if (IsKeskLogged(mOwner)) LogTransition(transition);
    RWS_ASSERT(!LeadsOutOfDeath(info.pCurrentState->GetName(), target->GetName()), "Transitioning out of death!");
    info.LastBlendTime = transition.GetTransitionTime();
    mLastTransitionName = transition.GetName();
    ChangeState(info, target);
    if (mOwner && info.num == 0) mOwner->StateChanged(false);
}

void CStateMachine::ChangeState(sConcurrentStateInfo& info, CNode_StateBase* target) {
    const unsigned outer = std::exchange(mRunningMachine, info.num);  // one part's event may move another
    if (info.pCurrentState) OnExitState(info);
    info.pCurrentState = target;
    target->OnEnterState();
    mRunningMachine = outer;
}

void CStateMachine::OnExitState(sConcurrentStateInfo& info) {
    info.pCurrentState->OnExitState();
    for (CEvent_PlaySound* event : info.mStopSoundList) event->StopSound();
    info.mStopSoundList.clear();
}

// Once is enough: a looping clip asks again with every round.
void CStateMachine::AddStopSound(CEvent_PlaySound* event) {
    std::vector<CEvent_PlaySound*>& sounds = mConcurrentStates[mRunningMachine].mStopSoundList;
    if (std::ranges::count(sounds, event) == 0) sounds.push_back(event);
}

bool CStateMachine::JumpToState(const char* name, unsigned machine) {
    if (!m_started || !GetConcurrentState(machine)) return false;
    sConcurrentStateInfo& info = mConcurrentStates[machine];
    CNode_StateBase* target = nullptr;
    for (const KeskNode& node : mWorkspace->GetRootDiagram()->GetNodes()) {
        if (!UTILS::StringsEqual(node.GetName(), name)) continue;
        if (CNode_StateBase* state = GetState(&node, info.GetGraphKind())) target = state;
    }
    if (!target || !CanRun(info)) return false;
    ChangeState(info, target);
    return true;
}

void CStateMachine::JumpToIdle(unsigned machine) {
    if (!m_started || !GetConcurrentState(machine) || (mOwner && mOwner->IsSwimming())) return;
    sConcurrentStateInfo& info = mConcurrentStates[machine];
    if (info.pRootState) ChangeState(info, info.pRootState);
    if (mOwner) mOwner->GetDebugging().mJumpToIdle = false;
}

RtAnimInterpolator* CStateMachine::CreatePartPose(const sConcurrentStateInfo& info, RtAnimInterpolator* whole) const {
    const RpHAnimHierarchy* part = mOwner->GetSubAnimHierarchy(info.num - 1);
    return part ? CreateInterpolatorForPart(whole, FindFrameFromBoneID(GetSkeleton(), info.rootBone), part) : nullptr;
}

// A machine that has no pose yet leaves the skeleton's alone.
void CStateMachine::ProcessFinalAnimBlends() {
    RpHAnimHierarchy* skeleton = GetSkeleton();
    if (!skeleton) return;
    RtAnimInterpolator* shown = skeleton->currentAnim;
    RtAnimInterpolator* mainPose = mConcurrentStates[0].pCurrentAnimInterp;
    if (mainPose) CopyPose(shown, mainPose);

    for (const sConcurrentStateInfo& info : std::span(mConcurrentStates).subspan(1)) {
        if (!info.pCurrentAnimInterp) continue;
        if (info.bNullAnim) {
            const BorrowedPose part = CreatePartPose(info, mainPose ? mainPose : shown);
            BlendPoses(part, info.pCurrentAnimInterp, part, info.GetCurrentBlendTime());
            RtAnimInterpolatorCopyFromSub(shown, part);
        } else {
            RtAnimInterpolatorCopyFromSub(shown, info.pCurrentAnimInterp);
        }
    }
    RpHAnimHierarchyUpdateMatrices(skeleton);
}

}  // namespace StateTransition
