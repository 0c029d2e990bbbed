// Up to four clips or further blends, of which a variable chooses two neighbours and their weights.
//
// The two advance by the same fraction of their lengths, so that their feet stay in step. An input without weight
// stands still, unless the blend forces all to keep time.
#pragma once

#include "game/KeskTransition/Nodes/CNode_AnimationBase.h"
#include "game/KeskTransition/Pose.h"

namespace StateTransition {

// 0 to 1 as x goes from the smaller to the larger bound, slightly eased; a step when they are equal.
float Interpolate(float a, float x, float b);

class CNode_AnimBlend : public CSMNode {
public:
    static constexpr int kMaxInputs = 4;
    struct Input {
        CSMNode* node = nullptr;
        CNode_AnimationBase* clip = nullptr;  // the node is one of these two
        CNode_AnimBlend* blend = nullptr;
        float value = 0;            // at which it has all the weight
        float accumulatedTime = 0;  // a clip's
    };

    CNode_AnimBlend(const KeskNode& node, CStateMachine& machine);
    void FixUpLinks() override;
    void ResetEvents() override;
    void CreateAttachedSFX() override;
    void DestroyAttachedSFX() override;
    void EvaluateEvents(eStateTime when) override;
    void ResetAnimTime() override;
    NVec3 GetCurrentVEDisplacement() const override { return mCurrentVEDisplacement; }
    float GetAnimTime() const override { return mAnims[0].accumulatedTime; }
    void ResetAnimDisplacement() { mCurrentVEDisplacement = {}; }

    // False when an event has made the machine leave the state.
    bool Evaluate(RtAnimInterpolator* out, float step) { return Mix(out, step, mForceAlwaysSync); }
    bool EvaluateAnimBlend(RtAnimInterpolator* out, float step) { return Mix(out, step, false); }
    bool EvaluateAnimBlendForceSync(RtAnimInterpolator* out, float step) { return Mix(out, step, true); }

    std::span<const Input> GetInputs() const { return {mAnims, mNumConnectedAnims}; }
    const char* GetVariableName() const { return mVariableName; }
    float GetVariableValue() const;
    int GetUpperValueIndex(float value) const;

private:
    // An input during one evaluation.
    struct Source {
        BorrowedPose pose;
        RtAnimAnimation* clip = nullptr;
        float duration = 0;
    };

    bool LeadsTo(const CNode_AnimBlend* other) const;
    bool Mix(RtAnimInterpolator* out, float step, bool forceSync);
    bool Prepare(const Input& input, Source& source, float step, bool forceSync);
    bool UpdateAnim(Input& input, const Source& source, float step);

    Input mAnims[kMaxInputs];
    size_t mNumConnectedAnims = 0;
    float mValues[kMaxInputs] = {};  // ascending
    const char* mVariableName = "";
    uint32_t mVariableNameHash = 0;
    bool mForceAlwaysSync = false;

    // Of the last evaluation.
    float mAlpha = 0;
    float mDuration = 0;  // the heavier input's
    NVec3 mCurrentVEDisplacement;
};

}  // namespace StateTransition
