/*
 * Turns a transition's node into a group of conditions and a target. The constructor reads
 * settings and conditions; FixupLinks then follows the diagram's links and stores where they end,
 * so that no diagram is walked when conditions are evaluated. State follows the chain through the
 * target transition.
 */
#include "game/AI/StateMachine/Transition.h"

#include <algorithm>

#include "game/AI/StateMachine/CStateMachine.h"
#include "game/KeskTransition/Workspace/KeskDiagram.h"

namespace AI {

Transition::Transition(const KeskNode& node, CStateMachine& machine) : Node(node, machine) {
    for (const KeskPropertyGroup& group : node.GetPropertyGroups()) {
        if (group.IsType("Transition Settings")) {
            m_invert = group.GetSafePropertyAsBool("Invert Transition", false);
            m_queue = group.GetSafePropertyAsBool("Queue Transition", false);
        } else if (Condition* condition = CreateCondition(group, machine)) {
            m_pConditions.emplace_back(condition);
        }
    }
}

void Transition::FixupLinks() {
    const KeskNode* node = m_pKeskNode->GetSuccessor();
    m_pushState = node && node->IsType("Push State");
    // Push comes before pop in the diagram, so one transition can do both.
    if (m_pushState) node = node->GetSuccessor();
    m_popState = node && node->IsType("Pop State");
    // Looked up before sub-sequences are followed: only a transition that comes directly next
    // continues the chain.
    m_pTargetTransition = m_pStateMachine->FindTransition(node);

    // Sub-sequences may lead straight into each other, also in a circle.
    for (int left = m_pStateMachine->GetNumNodes(); node && left > 0; --left) {
        if (node->IsType("Sub Sequence")) {
            node = CStateMachine::FindStartOf(node->GetSubDiagram());
        } else if (node->IsType("End Sub Sequence")) {
            // The way out of a sub-sequence goes on behind the node that stands for it in the
            // diagram above.
            node = node->GetUplinkSuccessor();
        } else {
            break;
        }
        m_isNewSubsequence = true;
    }
    m_pTargetState = m_pStateMachine->FindState(node);
}

bool Transition::EvaluateConditions() {
    const int now = m_pStateMachine->GetTickCount();
    if (m_queue && m_lastTrueTick == now) return true;
    const auto isTrue = [&](const auto& condition) { return condition->EvaluateCondition(*m_pStateMachine); };
    // Inverting applies to the result as a whole: one true and one false condition hold when
    // inverted. No conditions at all count as true. The first false one ends the search, so those
    // behind it aren't evaluated.
    const bool holds = std::ranges::all_of(m_pConditions, isTrue) != m_invert;
    if (holds) m_lastTrueTick = now;
    return holds;
}

}  // namespace AI
