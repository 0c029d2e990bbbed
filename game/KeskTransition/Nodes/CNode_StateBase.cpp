/*
 * Gives a state its list of transitions, its events and its way in and out. FixUpLinks builds the
 * list in order of priority and finds the animation, and must run before the state is entered.
 * Entry then fetches the shared state info and restarts its time, ticks fire events and add to
 * that time, and exit saves the shown pose for the next state to blend from. Exit and ticks use
 * the info without a check, so they need an entry before them.
 */
#include "game/KeskTransition/Nodes/CNode_StateBase.h"

#include <algorithm>

#include "game/KeskTransition/MachineDebug.h"
#include "game/KeskTransition/Nodes/CNode_Transition.h"
#include "game/KeskTransition/Pose.h"
#include "game/KeskTransition/Workspace/KeskDiagram.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/QuorveFrameWork/DesignerDebug/DesignerDebug.h"
#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugUtils/DebugLib.h"

namespace StateTransition {

CNode_StateBase::CNode_StateBase(const KeskNode& node, CStateMachine& machine, const GraphKind& kind)
    : CSMNode(node, machine), mKind(kind) {
    // Kinds are told apart by address, here and in PrependTransitions, so a copy of kMainGraph
    // would count as a part's graph.
    const bool isMain = &kind == &kMainGraph;
    const int room = std::max(node.GetNumPropertyGroups() - 1, 0);  // one group holds the settings
    for (const KeskPropertyGroup& group : node.GetPropertyGroups()) {
        if (group.IsType("State Properties")) continue;
        RWS_ASSERT(!isMain || mEvents.GetCount() < room, "Out of Bounds");
        // With three groups there is room for two events. In a part's graph a surplus group is
        // dropped silently; in the main graph it asserts as well.
        if (mEvents.GetCount() < room) mEvents.Add(group, isMain ? kOnState : kOnSubState, machine);
    }
    RWS_ASSERT(!isMain || mEvents.GetCount() == room, "Incorrect Event Count");
}

void CNode_StateBase::FixUpLinks() {
    // Lets the links be fixed up again without doubling the list.
    mValidTransitions.clear();
    PrependTransitions(*mKeskNode, false);
    // Goes from the state's own diagram outwards and puts each one's transitions in front, so the
    // outermost end up first and are asked first.
    for (const KeskDiagram* diagram = mKeskNode->GetDiagram(); diagram; diagram = diagram->GetParentDiagram()) {
        if (!HeedsGlobalTransitions() || !diagram->HasSchema(mKind.schema)) continue;
        if (const KeskNode* node = diagram->GetNodeByType(mKind.globalTransitions)) PrependTransitions(*node, true);
    }

    const KeskDiagram* inside = mKeskNode->GetSubDiagram();
    const KeskNode* root = inside ? inside->GetNodeByType(mKind.animRoot) : nullptr;
    CSMNode* animation = root ? mStateMachine->GetNode(root->GetPredecessor()) : nullptr;
    mAnimationIn = animation && CanPlay(*animation) ? animation : nullptr;
    // The two differ only when an animation was found and refused, so it can't be null in the
    // message.
    if (animation != mAnimationIn) RWS_WARNING("The state \"" << GetName() << "\" can't play " << animation->GetName());
}

// A global transition is hidden by any of its name that is there already.
void CNode_StateBase::PrependTransitions(const KeskNode& from, bool global) {
    // Counts what this call has inserted, so that the connections keep their order: A and B put
    // before X give A, B, X, not B, A, X.
    int placed = 0;
    for (int connection = 0; const KeskNode* node = from.GetSuccessor(connection); ++connection) {
        auto* transition = dynamic_cast<CNode_Transition*>(mStateMachine->GetNode(node));
        if (transition) transition->FixUpLinks();  // its own turn may be still to come
        // A target in a graph of another kind is refused. A transition without a target stays in
        // the list, so whoever takes one from EvaluateTransitions has to expect a null target.
        if (!transition || (transition->GetTargetState() && &transition->GetTargetState()->mKind != &mKind)) {
            RWS_WARNING("\"" << node->GetName() << "\" is no transition for the state \"" << GetName() << '"');
            continue;
        }
        const auto hides = [&](const CSMNode* other) { return UTILS::StringsEqual(other->GetName(), node->GetName()); };
        // The state's own and the inner diagrams' transitions are in the list already, so they win
        // over outer ones of the same name. The state's own aren't tested against each other.
        if (global && std::ranges::any_of(mValidTransitions, hides)) continue;
        mValidTransitions.insert(mValidTransitions.begin() + placed++, transition);
    }
}

const CNode_Transition* CNode_StateBase::EvaluateTransitions(float step) const {
    // The order of the list decides when several are open: a global transition beats the state's
    // own.
    for (const CNode_Transition* transition : mValidTransitions) {
        if (transition->EvaluateConditions(step)) return transition;
    }
    return nullptr;
}

void CNode_StateBase::ResetEvents() {
    if (mAnimationIn) mAnimationIn->ResetEvents();
    mEvents.Reset();
}

void CNode_StateBase::CreateAttachedSFX() {
    if (mAnimationIn) mAnimationIn->CreateAttachedSFX();
}

void CNode_StateBase::DestroyAttachedSFX() {
    if (mAnimationIn) mAnimationIn->DestroyAttachedSFX();
}

// The states of parts go by the main state's time too.
void CNode_StateBase::EvaluateEvents(eStateTime when) { mEvents.Evaluate(when, mStateMachine->GetStateTime(0)); }

void CNode_StateBase::OnEnterState() {
    LogPassage("Enters");
    mpStateInfo = mStateMachine->GetConcurrentStateInfoForState(this);
    // Must precede the start events, which in the main graph are evaluated at this very time.
    mpStateInfo->StateTime = 0;
    EvaluateVariableActions(eStart);
    CreateAttachedSFX();

    Characters::CCharacterBehaviour* owner = GetOwner();
    if (!owner) return;
    if (IsKeskLogged(owner)) DesignerDebug::Output(DesignerDebug::Blue, "Entered state: %s", GetName());
    owner->GetDebugging().mStateHistory.Add({GetName(), mStateMachine->GetLastTransitionName()});
}

void CNode_StateBase::OnExitState() {
    LogPassage("Exits");
    // The end events go before the reset, which readies the whole list for the next entry.
    EvaluateVariableActions(eEnd);
    ResetEvents();
    DestroyAttachedSFX();
    // If the state is left in the middle of a blend, the current pose is the mixed one, so the
    // next blend starts from what was shown and doesn't jump.
    if (mpStateInfo->pCurrentAnimInterp) CopyPose(mpStateInfo->pLastAnimInterp, mpStateInfo->pCurrentAnimInterp);
}

void CNode_StateBase::TickState(float step) {
    // Asked before the step is added, so a main state's first tick evaluates its events at time 0.
    EvaluateEvents(eSpecified);
    mpStateInfo->StateTime += step;
}

void CNode_StateBase::ShowPose(RtAnimInterpolator* pose) {
    const sConcurrentStateInfo& info = *mpStateInfo;
    if (!info.pLastAnimInterp) return;
    // The last pose stays fixed during the state: each tick blends from it anew and writes the
    // result to the current pose alone.
    BlendPoses(info.pCurrentAnimInterp, info.pLastAnimInterp, pose, info.GetCurrentBlendTime());
}

void CNode_StateBase::LogPassage(const char* verb) const {
    if (!kDebug || !mStateMachine->GetData("DesignDebugLogging")) return;
    const KeskDiagram& diagram = *mKeskNode->GetDiagram();
    DesignerDebug::Output(DesignerDebug::Blue, "KESK [%s:%s] %s %s", diagram.GetSchemaName(), diagram.GetName(), verb,
                          GetName());
}

void CNode_StateBase::PrintTimes(float step) const {
    if (!IsKeskDebugShown(GetOwner())) return;
    // Reads mAnimationIn unchecked, so it may be called only from a tick that has a clip.
    DebugLib::Print("%s delta time\t%0.4f\tanim time\t%0.04f\tstate time\t%0.04f\n", GetName(), step,
                    mAnimationIn->GetAnimTime(), mpStateInfo->StateTime);
}

}  // namespace StateTransition
