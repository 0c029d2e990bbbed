// The clips of the two kinds of graph. That of a main state may move the character by the motion of one bone.
#pragma once

#include "game/KeskTransition/Nodes/CNode_AnimationBase.h"

namespace StateTransition {

class CNode_Animation : public CNode_AnimationBase {
public:
    CNode_Animation(const KeskNode& node, CStateMachine& machine, const RWS::CAttributePacket& packet)
        : CNode_AnimationBase(node, machine, packet, eNodeType_Animation) {}
    NVec3 GetCurrentVEDisplacement() const override { return mCurrentAnimDisplacement; }

private:
    void ExtractRootMotion(RtAnimInterpolator* pose, float duration, bool extract) override;
    void ResetAnimDisplacement() override;

    NVec3 mCurrentAnimDisplacement;  // in the last tick
    NVec3 mPrevAnimDisplacement;     // where the bone was then
    float mPrevExtractVelTime = 0;
};

class CNode_SubAnimation : public CNode_AnimationBase {
public:
    CNode_SubAnimation(const KeskNode& node, CStateMachine& machine, const RWS::CAttributePacket& packet)
        : CNode_AnimationBase(node, machine, packet, eNodeType_SubAnim) {}
};

}  // namespace StateTransition
