/*
 * Builds a state from its node's property groups and finds the first way out of it that holds. The
 * constructor makes the events, in the order of the groups, and enter, tick and exit run them in
 * that order. FixupLinks has to follow exactly once, when the machine knows its transitions: a
 * second call would add the state's own ones again.
 */
#include "game/AI/StateMachine/State.h"

#include <algorithm>

#include "game/AI/StateMachine/CStateMachine.h"
#include "game/AI/StateMachine/Transition.h"
#include "game/KeskTransition/Workspace/KeskDiagram.h"
#include "game/misc/StringHash.h"

namespace AI {

State::State(const KeskNode& node, CStateMachine& machine) : Node(node, machine) {
    for (const KeskPropertyGroup& group : node.GetPropertyGroups()) {
        if (group.IsType("State Settings")) {
            m_passThrough = group.GetSafePropertyAsBool("Pass Through State", false);
            m_transitionsConsidered = eTransitionsConsidered{group.GetSafePropertyAsEnum("Transitions Considered", 0)};
        } else if (Event* event = CreateEvent(group, machine)) {
            m_pEvents.emplace_back(event)->PreLoad(machine);
        }
    }
}

void State::FixupLinks() {
    AddTransitionsOf(m_pKeskNode, false);
    if (m_transitionsConsidered == eTransitions_Direct) return;
    for (const KeskDiagram* diagram = m_pKeskNode->GetDiagram(); diagram; diagram = diagram->GetParentDiagram()) {
        // The walk goes from the inside out, so a nearer transition is already listed and hides a
        // farther one of its name.
        AddTransitionsOf(diagram->GetNodeByType("Global Transitions"), true);
        if (m_transitionsConsidered == eTransitions_Global) return;
    }
}

void State::AddTransitionsOf(const KeskNode* source, bool mayBeHidden) {
    int added = 0;
    for (int i = 0; const KeskNode* node = source ? source->GetSuccessor(i) : nullptr; ++i) {
        const auto hides = [&](const Transition* known) {
            return UTILS::StringsEqual(known->GetName(), node->GetName());
        };
        Transition* transition = m_pStateMachine->FindTransition(node);
        if (!transition || (mayBeHidden && std::ranges::any_of(m_pTransitions, hides))) continue;
        // Each source goes in front of what is there but keeps its own order: own A and B, then
        // global G and H, give G, H, A, B.
        m_pTransitions.insert(m_pTransitions.begin() + added++, transition);
    }
}

void State::EnterState() {
    for (const auto& event : m_pEvents) event->EnterState(*m_pStateMachine);
}

void State::TickState(float seconds) {
    for (const auto& event : m_pEvents) event->TickState(*m_pStateMachine, seconds);
}

void State::ExitState() {
    for (const auto& event : m_pEvents) event->ExitState(*m_pStateMachine);
}

Transition* State::EvaluateTransitions() const {
    const int longestChain = m_pStateMachine->GetNumNodes();  // a longer one is a circle
    for (Transition* link : m_pTransitions) {
        // A link that fails ends its chain, and the next transition in the list gets its turn. So
        // does a circle, after as many steps as there are nodes.
        for (int length = 0; length < longestChain && link->EvaluateConditions(); ++length) {
            if (!link->GetTargetTransition()) return link;
            link = link->GetTargetTransition();
        }
    }
    return nullptr;
}

}  // namespace AI
