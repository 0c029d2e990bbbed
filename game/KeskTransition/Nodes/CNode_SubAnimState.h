// A state of a part's graph. It plays a clip on that part of the skeleton, or gives the part back to the main graph.
#pragma once

#include "game/KeskTransition/Nodes/CNode_StateBase.h"

namespace StateTransition {

class CNode_AnimationBase;

class CNode_SubAnimState : public CNode_StateBase {
public:
    CNode_SubAnimState(const KeskNode& node, CStateMachine& machine) : CNode_StateBase(node, machine, kPartGraph) {}
    void OnEnterState() override;
    void OnExitState() override;
    void TickState(float step) override;

private:
    bool CanPlay(const CSMNode& animation) const override;
    CNode_AnimationBase* GetClip() const;
    RtAnimInterpolator* CreateSubInterpolator() const;  // with the part as it is shown; null when there is no such part
    void SetFinished(bool finished);
    bool TickClip(CNode_AnimationBase& clip, float step);  // false: the state has been left
};

}  // namespace StateTransition
