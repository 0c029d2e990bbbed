// The way from a state to another, open while all its expressions hold.
#pragma once

#include "game/KeskTransition/Nodes/CSMNode.h"
#include "game/KeskTransition/RwSTAnim_Expression.h"

namespace StateTransition {

class CNode_Transition : public CSMNode {
public:
    CNode_Transition(const KeskNode& node, CStateMachine& machine);
    void FixUpLinks() override;

    bool EvaluateConditions(float step) const;
    CNode_StateBase* GetTargetState() const { return mTargetState; }  // null when it leads nowhere
    float GetTransitionTime() const { return mTransitionTime; }
    std::span<const RwSTAnim_Expression> GetExpressions() const { return mExpressions; }

private:
    CNode_StateBase* mTargetState = nullptr;
    std::vector<RwSTAnim_Expression> mExpressions;
    float mTransitionTime = 0.1f;  // seconds in which the pose blends into the target's
};

}  // namespace StateTransition
