/*
 * Builds a character's graph from a workspace, finds where each machine begins, starts it and
 * answers questions about its present state. CreateStateMachine fills one slot for each workspace
 * node, in the same order, so a diagram index and a node index lead from the designer's node to
 * the one made here. FixUpLinks can then join the nodes and find the start states, and Startup
 * enters them. Once the machine has started, all three return at once.
 */
#include "game/KeskTransition/CStateMachine.h"

#include "game/KeskTransition/KeskSMDataTrigger.h"
#include "game/KeskTransition/Nodes/CNode_AnimBlend.h"
#include "game/KeskTransition/Nodes/CNode_Animation.h"
#include "game/KeskTransition/Nodes/CNode_State.h"
#include "game/KeskTransition/Nodes/CNode_SubAnimState.h"
#include "game/KeskTransition/Nodes/CNode_Transition.h"
#include "game/KeskTransition/Nodes/CNode_VariableDeclarations.h"
#include "game/KeskTransition/Workspace/KeskWorkspace.h"
#include "game/KeskTransition/sBoneOrientationInfo.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/System/Core/Debug.h"

namespace StateTransition {

namespace {

// The rows of kNodeKinds need one signature, but only classes derived from CNode_AnimationBase are
// given the attribute packet. The branch is settled at compile time, so the other constructors
// needn't accept it.
template <class Node>
CSMNode* MakeNode(const KeskNode& node, CStateMachine& machine, const RWS::CAttributePacket& packet) {
    if constexpr (std::is_base_of_v<CNode_AnimationBase, Node>) {
        return new Node(node, machine, packet);
    } else {
        return new Node(node, machine);
    }
}

constexpr struct {
    const char* type;
    CSMNode* (*make)(const KeskNode&, CStateMachine&, const RWS::CAttributePacket&);
} kNodeKinds[] = {
    {"State", MakeNode<CNode_State>},
    {"NULL State", MakeNode<CNode_State>},
    {"Transition", MakeNode<CNode_Transition>},
    {"Animation", MakeNode<CNode_Animation>},
    {"Anim Blend", MakeNode<CNode_AnimBlend>},
    {"Anim Root", MakeNode<CSMNode>},
    {"Variable Declarations", MakeNode<CNode_VariableDeclarations>},
    {"Sub Anim", MakeNode<CNode_SubAnimation>},
    {"Sub Anim Root", MakeNode<CSMNode>},
    {"SA State", MakeNode<CNode_SubAnimState>},
    {"SA NULL State", MakeNode<CNode_SubAnimState>},
    {"SA Transition", MakeNode<CNode_Transition>},
    {"SA Variable Declarations", MakeNode<CNode_VariableDeclarations>},
};

// The tag is set on the node that opens the part's diagram, not in the diagram itself. Without
// that node or its settings it is 0.
int GetRootBoneTag(const KeskDiagram& part) {
    const KeskNode* opener = part.GetParentNode();
    const KeskPropertyGroup* settings = opener ? opener->GetPropertyGroup("Sub Anim Settings") : nullptr;
    return settings ? settings->GetSafePropertyAsInt("Root Bone Tag", 0) : 0;
}

}  // namespace

CStateMachine::CStateMachine(Characters::CCharacterBehaviour* owner) : mOwner(owner) {}

CStateMachine::~CStateMachine() { ClearGraph(); }

// The machines go before the workspace is released, since pNULLState and pGlobalTransitions point
// to its nodes. Variables aren't touched, so values written before a rebuild survive it.
void CStateMachine::ClearGraph() {
    ClearDataTriggerList();
    mDiagramList.clear();
    for (sConcurrentStateInfo& info : mConcurrentStates) {
        ReleasePose(info.pLastAnimInterp);
        ReleasePose(info.pCurrentAnimInterp);
    }
    mConcurrentStates.clear();
    mNumStates = 0;
    KeskWorkspace::ReleaseWorkspace(std::exchange(mWorkspace, nullptr));
}

void CStateMachine::CreateStateMachine(const KeskWorkspace* workspace, const RWS::CAttributePacket& packet) {
    if (m_started || !workspace) return;
    // Taken before ClearGraph gives up the old workspace: if the same one is passed again, its
    // last reference could otherwise go in between.
    workspace->AddReference();
    ClearGraph();
    mWorkspace = workspace;

    mConcurrentStates.emplace_back();
    for (const KeskDiagram& diagram : workspace->GetDiagrams()) {
        // Each part diagram adds a machine after machine 0, so a main graph with two parts gives
        // three. FixUpLinks walks the diagrams in the same order to pair them up.
        if (diagram.HasSchema(kPartGraph.schema)) mConcurrentStates.emplace_back();
        auto& nodes = mDiagramList.emplace_back().NodeList;
        for (const KeskNode& node : diagram.GetNodes()) nodes.emplace_back(CreateNode(node, packet));
    }
    m_bStateMachineCreated = true;
}

CSMNode* CStateMachine::CreateNode(const KeskNode& node, const RWS::CAttributePacket& packet) {
    if (node.IsType(kMainGraph.globalTransitions) || node.IsType(kPartGraph.globalTransitions)) {
        ProcessGlobalTransitions(node);
    }
    for (const auto& [type, make] : kNodeKinds) {
        if (!node.IsType(type)) continue;
        CSMNode* made = make(node, *this, packet);
        if (dynamic_cast<CNode_StateBase*>(made)) ++mNumStates;
        return made;
    }
    // The null still takes a slot in NodeList, so the nodes after it keep their index.
    return nullptr;
}

void CStateMachine::FixUpLinks() {
    if (m_started || !mWorkspace) return;
    for (unsigned machine = 0; machine < GetNumConcurrentStates(); ++machine) mConcurrentStates[machine].num = machine;
    for (const Diagram& diagram : mDiagramList) {
        for (const auto& node : diagram.NodeList) {
            if (node) node->FixUpLinks();
        }
    }

    FindStartState(mConcurrentStates[0], *mWorkspace->GetRootDiagram());
    unsigned machine = 1;
    for (const KeskDiagram& diagram : mWorkspace->GetDiagrams()) {
        // The index moves on at most once for each part diagram, so it stays inside the list that
        // CreateStateMachine made.
        if (!diagram.HasSchema(kPartGraph.schema) || !diagram.GetNodeByType(kPartGraph.root)) continue;
        sConcurrentStateInfo& info = mConcurrentStates[machine++];
        FindStartState(info, diagram);
        RWS_ASSERT(info.pRootState, "Sub Anim Tree node with nothing connected to its root");
        if (info.pRootState) info.rootBone = GetRootBoneTag(diagram);
    }
    RWS_ASSERT(machine == GetNumConcurrentStates(), "Read too many concurrent states!");
    RWS_ASSERT(mConcurrentStates[0].pRootState, "No start state specified for state machine");
}

// The root node only points to the start: its successor is the first state, or null if that isn't
// a state of this graph's kind. The state is just noted here; Startup enters it.
void CStateMachine::FindStartState(sConcurrentStateInfo& info, const KeskDiagram& diagram) {
    const GraphKind& kind = info.GetGraphKind();
    const KeskNode* root = diagram.GetNodeByType(kind.root);
    info.pCurrentState = info.pRootState = GetState(root ? root->GetSuccessor() : nullptr, kind);
    info.pNULLState = diagram.GetNodeByType(kind.nullState);
    info.pGlobalTransitions = diagram.GetNodeByType(kind.globalTransitions);
}

void CStateMachine::Startup() {
    if (m_started) return;
    // Written before any state is entered, so that events fired on entry can change these values
    // without being overwritten.
    SetData(mAnimFinishedSDO, false);
    SetData(mAnimTimeSDO, 0.0f);
    SetData(mAttackTypeSDO, 0);
    SetData(mAttackWindowSDO, false);

    // Without a graph this stays false, so one can still be created and Startup called again.
    m_started = m_bStateMachineCreated;
    for (sConcurrentStateInfo& info : mConcurrentStates) {
        // A part whose root bone the skeleton lacks is switched off by clearing both states, while
        // the other machines start as usual.
        if (info.pRootState && !CanRun(info)) {
            RWS_WARNING(mOwner->GetDebugName() << " has no bone " << info.rootBone << " for a part of its graph");
            info.pCurrentState = info.pRootState = nullptr;
        }
        mRunningMachine = info.num;
        if (info.pRootState) info.pRootState->OnEnterState();
    }
}

// The main machine needs no bone. A part without an owner is let through, as there is nothing to
// check against, but an owner without a skeleton fails. RpHAnimIDGetIndex gives -1 for a tag that
// the hierarchy lacks.
bool CStateMachine::CanRun(const sConcurrentStateInfo& info) const {
    if (info.num == 0 || !mOwner) return true;
    return GetSkeleton() && RpHAnimIDGetIndex(GetSkeleton(), info.rootBone) >= 0;
}

RpHAnimHierarchy* CStateMachine::GetSkeleton() const { return mOwner ? mOwner->GetAnimHierarchy() : nullptr; }

const sConcurrentStateInfo* CStateMachine::GetConcurrentState(unsigned machine) const {
    RWS_ASSERT(machine < GetNumConcurrentStates(), "Invalid concurrent state");
    return machine < GetNumConcurrentStates() ? &mConcurrentStates[machine] : nullptr;
}

// The result points into mConcurrentStates, so it is good only until the graph is cleared or
// rebuilt.
sConcurrentStateInfo* CStateMachine::GetConcurrentStateInfoForState(const CNode_StateBase* state) {
    for (sConcurrentStateInfo& info : mConcurrentStates) {
        if (info.pCurrentState == state) return &info;
    }
    return nullptr;
}

// The cast turns -1 into the largest size_t, so one comparison rejects negative indices as well as
// those past the end.
CSMNode* CStateMachine::GetNode(int diagram, int node) const {
    if (static_cast<size_t>(diagram) >= mDiagramList.size()) return nullptr;
    const auto& nodes = mDiagramList[diagram].NodeList;
    return static_cast<size_t>(node) < nodes.size() ? nodes[node].get() : nullptr;
}

CSMNode* CStateMachine::GetNode(const KeskNode* node) const {
    return node ? GetNode(node->GetDiagram()->GetDiagramIndex(), node->GetNodeIndex()) : nullptr;
}

// Kinds are compared by address, so a state must return the very object that is passed here. A
// null node comes out as null.
CNode_StateBase* CStateMachine::GetState(const KeskNode* node, const GraphKind& kind) const {
    auto* state = dynamic_cast<CNode_StateBase*>(GetNode(node));
    return state && &state->GetGraphKind() == &kind ? state : nullptr;
}

const CNode_StateBase* CStateMachine::GetCurrentState(unsigned machine) const {
    return machine < GetNumConcurrentStates() ? mConcurrentStates[machine].pCurrentState : nullptr;
}

const char* CStateMachine::GetStateName(unsigned machine) const {
    const CNode_StateBase* state = GetCurrentState(machine);
    return state ? state->GetName() : "INVALID_STATE";
}

float CStateMachine::GetStateTime(unsigned machine) const {
    return machine < GetNumConcurrentStates() ? mConcurrentStates[machine].StateTime : 0;
}

float CStateMachine::GetAnimTime(unsigned machine) const {
    const CNode_StateBase* state = GetCurrentState(machine);
    return state && state->GetAnimationIn() ? state->GetAnimationIn()->GetAnimTime() : 0;
}

const CNode_AnimationBase* CStateMachine::GetPlayingClip() const {
    const CNode_StateBase* state = GetCurrentState(0);
    return state ? dynamic_cast<const CNode_AnimationBase*>(state->GetAnimationIn()) : nullptr;
}

void CStateMachine::SetCombatDamage(float damage) {
    if (mOwner) mOwner->SetCombatDamage(damage);
}

}  // namespace StateTransition
