/*
 * Resolves where a transition leads and tells whether it is open. The target is found by following
 * the connections through groups until a state turns up; states ask for this while they fix up
 * their own links, so it may run several times. After that, each evaluation tests the expressions
 * read by the constructor.
 */
#include "game/KeskTransition/Nodes/CNode_Transition.h"

#include <algorithm>
#include <cstring>

#include "game/KeskTransition/Nodes/CNode_StateBase.h"
#include "game/KeskTransition/Workspace/KeskDiagram.h"
#include "game/KeskTransition/Workspace/PropertyTable.h"
#include "game/System/Core/Debug.h"

namespace StateTransition {

CNode_Transition::CNode_Transition(const KeskNode& node, CStateMachine& machine) : CSMNode(node, machine) {
    mExpressions.reserve(node.GetNumPropertyGroups());
    for (const KeskPropertyGroup& group : node.GetPropertyGroups()) {
        if (group.IsType("Blend Type")) {
            // Without such a group the transition time keeps its default of 0.1.
            ReadProperties(group, {{"Transition Time", mTransitionTime}});
        } else if (std::strstr(group.GetType(), "Expression")) {
            mExpressions.emplace_back(group);
        }
    }
    // True when each group is an expression, as with three groups and three expressions, so that
    // none is left to give the blend.
    const bool lacksBlendType = !mExpressions.empty() && std::ssize(mExpressions) == node.GetNumPropertyGroups();
    RWS_ASSERT(!lacksBlendType, "Array Bounds Error will Occur");
    RWS_ASSERT(!lacksBlendType, "Bounds Error");
}

// Into a group leads to its start; out of it, to what its exit is connected to.
static const KeskNode* FollowGroup(const KeskNode& node) {
    // Any node that is neither an exit nor a group gives null, which ends the search.
    if (node.IsType("Exit Group")) return node.GetUplinkSuccessor();
    const KeskDiagram* inside = node.IsType("Group State") ? node.GetSubDiagram() : nullptr;
    const KeskNode* root = inside ? inside->GetNodeByType("Root") : nullptr;
    return root ? root->GetSuccessor() : nullptr;
}

void CNode_Transition::FixUpLinks() {
    if (mTargetState) return;             // every state that it leads from asks
    std::vector<const KeskNode*> passed;  // a group may lead straight out and back into itself
    // A transition into a group whose root leads to its exit passes two nodes, the group and the
    // exit, and ends at the state that the exit is connected to.
    for (const KeskNode* node = mKeskNode->GetSuccessor(); node; node = FollowGroup(*node)) {
        if (node->IsType("State") || node->IsType("SA State")) {
            mTargetState = static_cast<CNode_StateBase*>(mStateMachine->GetNode(node));
            return;
        }
        // Coming to a node a second time means a circle, which would otherwise never end.
        if (std::ranges::count(passed, node) > 0) break;
        passed.push_back(node);
    }
    // A transition that is connected to nothing has passed no node and gives no warning.
    if (!passed.empty()) RWS_WARNING("The transition \"" << GetName() << "\" leads to no state");
}

bool CNode_Transition::EvaluateConditions(float) const {
    // The first expression that fails settles it. Without expressions the transition is open at
    // once.
    for (const RwSTAnim_Expression& expression : mExpressions) {
        if (!mStateMachine->EvaluateSTEExpression(expression)) return false;
    }
    return true;
}

}  // namespace StateTransition
