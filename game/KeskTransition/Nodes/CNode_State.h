// A state of the main graph: it plays a clip or a blend on the whole skeleton, and tells the character how it may move.
#pragma once

#include "game/KeskTransition/Nodes/CNode_StateBase.h"

namespace StateTransition {

class CNode_AnimBlend;
class CNode_AnimationBase;

class CNode_State : public CNode_StateBase {
public:
    CNode_State(const KeskNode& node, CStateMachine& machine);
    void OnEnterState() override;
    void OnExitState() override;
    void TickState(float step) override;

private:
    bool HeedsGlobalTransitions() const override { return !mProperties.ignoreGlobalTransitions; }
    bool CanPlay(const CSMNode& animation) const override;
    void ReadSettings(const KeskPropertyGroup& group);
    void StartAnimation();
    void CreatePoses();
    void HandBodyToAnimation(bool handOver);

    // False when the state's time is to stand still: there is nothing to play, or the state has been left.
    bool TickClip(CNode_AnimationBase& clip, float step);
    bool TickBlend(CNode_AnimBlend& blend, float step);
    bool EndsAtOnce(CNode_AnimationBase& clip);
    void FollowOwnPlayer(float step);

    NVec3 mStateVelocity;  // strafe, vertical, forward
    Properties mProperties;
};

}  // namespace StateTransition
