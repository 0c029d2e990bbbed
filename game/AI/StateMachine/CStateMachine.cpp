/*
 * Builds a graph of states and transitions from a Kesk workspace and runs it for one character.
 * CreateStateMachine must come first and only picks the root state; Startup enters it, and Update
 * then advances the timers, takes transitions and ticks the current state. Messages don't change
 * the state directly: HandleEvents lets them alter variables through the data triggers.
 */
#include "game/AI/StateMachine/CStateMachine.h"

#include <utility>

#include "game/AI/AIDebug.h"
#include "game/AI/StateMachine/State.h"
#include "game/AI/StateMachine/Transition.h"
#include "game/KeskTransition/Workspace/KeskWorkspace.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/System/Core/Debug.h"

namespace AI {

// Valid timers run from 0 to eTimer_Num - 1, so eTimer_Num itself is refused with a warning.
bool CheckTimer(eTimerVariable timer) {
    const bool exists = timer >= 0 && timer < eTimer_Num;
    if (!exists) RWS_WARNING("AI::CStateMachine - There is no timer " << static_cast<int>(timer));
    return exists;
}

CStateMachine::CStateMachine(Characters::CCharacterBehaviour* owner) : m_pOwner(owner) {
    RWS_ASSERT(owner, "AI::CStateMachine - Invalid owner.");
    RWS_ASSERT(!owner || owner->GetAIController(), "AI::CStateMachine - Invalid AI controller for owner.");
}

CStateMachine::~CStateMachine() { Clear(); }

void CStateMachine::Clear() {
    // Must run before the triggers are cleared, as they hold the ids to unlink.
    for (const DataTrigger& trigger : m_dataTriggers) m_pOwner->UnLinkMsg(trigger.eventId);
    m_dataTriggers.clear();
    m_pDiagramList.clear();
    m_pState = m_pRootState = nullptr;
    m_numNodes = m_numStates = m_currentPushedState = 0;
    // Released last, after the nodes and triggers that were made from it are gone.
    if (m_pWorkspace) KeskWorkspace::ReleaseWorkspace(std::exchange(m_pWorkspace, nullptr));
}

void CStateMachine::CreateStateMachine(const KeskWorkspace* workspace) {
    // Asking for the workspace already in use changes nothing, so the running state survives.
    if (workspace == m_pWorkspace || !m_pOwner || !m_pOwner->GetAIController()) return;
    Clear();
    m_pOwner->GetDebugging().mAiStateHistory = {};  // its texts were the old one's
    m_pWorkspace = workspace;
    workspace->AddReference();
    for (const KeskDiagram& diagram : workspace->GetDiagrams()) {
        Diagram& nodes = m_pDiagramList.emplace_back();
        // Nodes of other types are stored as null to keep positions equal to the workspace's:
        // Root, State, Transition become null, State, Transition, and GetNode can look up by node
        // index.
        for (const KeskNode& node : diagram.GetNodes()) nodes.emplace_back(CreateNode(node));
        m_numNodes += diagram.GetNumNodes();
    }
    // Links need a second pass, because a node may point to one in a later diagram.
    for (const Diagram& nodes : m_pDiagramList) {
        for (const auto& node : nodes) {
            if (node) node->FixupLinks();
        }
    }
    m_pState = m_pRootState = FindState(FindStartOf(workspace->GetRootDiagram()));
    RWS_ASSERT(m_pState, "No start state specified for state machine");
}

Node* CStateMachine::CreateNode(const KeskNode& node) {
    if (node.IsType("State")) {
        ++m_numStates;
        return new State(node, *this);
    }
    if (node.IsType("Transition")) return new Transition(node, *this);
    if (node.IsType("Root")) ProcessRoot(node);
    if (node.IsType("Global Transitions")) ProcessGlobalTransitions(node);
    return nullptr;
}

void CStateMachine::ProcessRoot(const KeskNode& node) {
    for (const KeskPropertyGroup& group : node.GetPropertyGroups()) {
        if (!group.IsType("VariableSetup")) continue;
        GetVariableSet(group.GetSafePropertyAsBool("Global", false))
            .SetValue(group.GetSafePropertyAsText("Variable", nullptr), group.GetSafePropertyAsFloat("Value", 0));
    }
}

void CStateMachine::ProcessGlobalTransitions(const KeskNode& node) {
    for (const KeskPropertyGroup& group : node.GetPropertyGroups()) {
        if (!group.IsType("DataTrigger")) continue;
        DataTrigger& trigger = m_dataTriggers.emplace_back(DataTrigger{
            .eventId = {},
            .pVariable = group.GetSafePropertyAsText("Variable", nullptr),
            .global = group.GetSafePropertyAsBool("Global", false),
            .action = eVariableAction{group.GetSafePropertyAsEnum("Action", eVar_None)},
            .value = group.GetSafePropertyAsFloat("Value", 0),
        });
        // Linked only when the trigger is in the list, so the id is written into the very entry
        // that Clear will unlink.
        m_pOwner->ReplaceLinkedMsg(trigger.eventId, group.GetSafePropertyAsText("Message", ""));
    }
}

State* CStateMachine::FindState(const KeskNode* node) const {
    // The type test is what makes the cast below valid: CreateNode makes a State for just this
    // type.
    if (!node || !node->IsType("State")) return nullptr;
    return static_cast<State*>(GetNode(node->GetDiagram()->GetDiagramIndex(), node->GetNodeIndex()));
}

Transition* CStateMachine::FindTransition(const KeskNode* node) const {
    if (!node || !node->IsType("Transition")) return nullptr;
    return static_cast<Transition*>(GetNode(node->GetDiagram()->GetDiagramIndex(), node->GetNodeIndex()));
}

const KeskNode* CStateMachine::FindStartOf(const KeskDiagram* diagram) {
    const KeskNode* root = diagram ? diagram->GetNodeByType("Root") : nullptr;
    return root ? root->GetSuccessor() : nullptr;
}

void CStateMachine::Startup() {
    if (m_pRootState) m_pRootState->EnterState();
}

void CStateMachine::Update(float seconds) {
    if (m_paused || !m_pState) return;
    // Timers advance first, so the transitions already see this tick's time.
    for (float& timer : m_timers) timer += seconds;
    // A pass-through state is ticked and may be left within the same update. The number of states
    // bounds this: with three states, a third change in a row that ends in a pass-through state
    // means a circle.
    for (int taken = 0; taken < m_numStates; ++taken) {
        const bool hasChanged = TakeTransition();
        m_pState->TickState(seconds);
        if (!hasChanged || !m_pState->IsPassThrough()) return;
    }
    RWS_ASSERT(false, "AI::CStateMachine - States pass through in a circle at " << m_pState->GetName());
}

bool CStateMachine::TakeTransition() {
    const Transition* transition = m_pState->EvaluateTransitions();
    if (!transition) return false;
    if (transition->IsPushState()) {
        RWS_ASSERT(m_currentPushedState < kMostPushedStates, "Too many pushed states");
        if (m_currentPushedState < kMostPushedStates) ++m_currentPushedState;
        // The slot is the new depth less one: the first push raises the depth from 0 to 1 and
        // fills slot 0, which a pop reads back by lowering the depth first.
        m_pPushedStates[m_currentPushedState - 1] = m_pState;
    }
    const bool pops = transition->IsPopState();
    // A pop with nothing pushed falls back on the transition's own target.
    State* next =
        pops && m_currentPushedState > 0 ? m_pPushedStates[--m_currentPushedState] : transition->GetTargetState();
    if (!next) return false;

    Debug::RegisterStateTransition(*this, *transition, *next);
    // A pushed state isn't exited, since it will be resumed; a state that pops is.
    if (pops || !transition->IsPushState()) LeaveState();
    m_pState = next;
    ++m_tickCount;
    if (pops) return true;  // that state was never left
    // Reset before EnterState, so the new state starts from zero. A pop has returned above, so its
    // timers run on.
    m_timers[eTimer_TimeInState] = 0;
    if (transition->IsNewSubSequence()) m_timers[eTimer_TimeInSequence] = 0;
    next->EnterState();
    return true;
}

void CStateMachine::LeaveState() {
    m_pState->ExitState();
    GetController().OnExitAIState();
}

void CStateMachine::JumpToRoot() {
    if (m_pState) LeaveState();
    m_pState = m_pRootState;
    m_timers[eTimer_TimeInState] = m_timers[eTimer_TimeInSequence] = 0;
    // Forgets the pushed states, so a later pop can't bring back one from before the jump.
    m_currentPushedState = 0;
    Startup();
}

void CStateMachine::HandleEvents(const RWS::CMsg& msg) {
    // There is no early exit: one message may fire several triggers, in the order they were read.
    for (const DataTrigger& trigger : m_dataTriggers) {
        if (msg == trigger.eventId)
            GetVariableSet(trigger.global).Apply(trigger.pVariable, trigger.action, trigger.value, 0);
    }
}

Characters::CAIController& CStateMachine::GetController() const { return *m_pOwner->GetAIController(); }

float CStateMachine::GetVariable(const char* name, float absent) const {
    // GetValue writes into absent when it has a value; otherwise the caller's fallback is returned
    // as it came.
    m_variableSet.GetValue(name, absent);
    return absent;
}

float CStateMachine::GetGlobalVariable(const char* name, float absent) {
    m_globalVariableSet.GetValue(name, absent);
    return absent;
}

}  // namespace AI
