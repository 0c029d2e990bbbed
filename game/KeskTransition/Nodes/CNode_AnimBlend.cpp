#include "game/KeskTransition/Nodes/CNode_AnimBlend.h"

#include <algorithm>

#include "game/KeskTransition/Workspace/PropertyTable.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/System/Core/Debug.h"

namespace StateTransition {

float Interpolate(float a, float x, float b) {
    constexpr float A = 0, B = 0.33f, C = 0.67f, D = 1;  // a cubic Bezier curve
    if (a > b) std::swap(a, b);
    if (x >= b) return 1;
    if (!(x > a)) return 0;
    const float t = static_cast<float>((double{x} - a) / (double{b} - a)), rest = 1 - t;
    return std::clamp(A * rest * rest * rest + 3 * B * t * rest * rest + 3 * C * t * t * rest + D * t * t * t, A, D);
}

CNode_AnimBlend::CNode_AnimBlend(const KeskNode& node, CStateMachine& machine)
    : CSMNode(node, machine, eNodeType_AnimBlend) {
    for (const KeskPropertyGroup& group : node.GetPropertyGroups()) {
        if (!group.IsType("Variable")) continue;
        ReadProperties(group, {
                                  {"Anim1 Value", mValues[0]},
                                  {"Anim2 Value", mValues[1]},
                                  {"Anim3 Value", mValues[2]},
                                  {"Anim4 Value", mValues[3]},
                                  {"Force Always Sync", mForceAlwaysSync},
                                  {"Variable1 Name", mVariableName},
                              });
    }
    mVariableNameHash = HashVariableName(mVariableName);
}

void CNode_AnimBlend::FixUpLinks() {
    mNumConnectedAnims = 0;
    for (int anchor = 0, place = 0; anchor < mKeskNode->GetNumAnchors() && place < kMaxInputs; ++anchor) {
        const KeskNode* connected = mKeskNode->GetPredecessor(anchor);
        if (!connected) continue;
        Input input = {.node = mStateMachine->GetNode(connected), .value = mValues[place++]};
        const eNodeType type = input.node ? input.node->GetNodeType() : eNodeType_None;
        if (type == eNodeType_Animation) input.clip = static_cast<CNode_AnimationBase*>(input.node);
        if (type == eNodeType_AnimBlend) input.blend = static_cast<CNode_AnimBlend*>(input.node);

        const bool usable = input.clip || (input.blend && !input.blend->LeadsTo(this));
        RWS_ASSERT(usable, "AnimBlend " << GetName() << " trying to blend a child (" << place - 1
                                        << ") which is neither an Animation or AnimBlend");
        if (usable) mAnims[mNumConnectedAnims++] = input;
    }
    RWS_ASSERT(mNumConnectedAnims >= 2, "Only one child connected to AnimBlend " << GetName());
}

bool CNode_AnimBlend::LeadsTo(const CNode_AnimBlend* other) const {
    const auto leads = [&](const Input& input) { return input.blend && input.blend->LeadsTo(other); };
    return this == other || std::ranges::any_of(GetInputs(), leads);
}

void CNode_AnimBlend::ResetEvents() {
    for (const Input& input : GetInputs()) input.node->ResetEvents();
}

void CNode_AnimBlend::CreateAttachedSFX() {
    for (const Input& input : GetInputs()) input.node->CreateAttachedSFX();
}

void CNode_AnimBlend::DestroyAttachedSFX() {
    for (const Input& input : GetInputs()) input.node->DestroyAttachedSFX();
}

void CNode_AnimBlend::EvaluateEvents(eStateTime when) {
    for (const Input& input : GetInputs()) input.node->EvaluateEvents(when);
}

void CNode_AnimBlend::ResetAnimTime() {
    for (Input& input : std::span(mAnims, mNumConnectedAnims)) {
        input.node->ResetAnimTime();
        input.accumulatedTime = 0;
    }
}

float CNode_AnimBlend::GetVariableValue() const {
    return GetSDataValue<float>(mStateMachine->FindDataByNameHash(mVariableNameHash, mVariableName));
}

int CNode_AnimBlend::GetUpperValueIndex(float value) const {
    const int count = static_cast<int>(mNumConnectedAnims);
    int upper = 0;
    for (int i = 1; i < count; ++i) {
        if (mAnims[i].value >= value && (upper == 0 || mAnims[i].value < mAnims[upper].value)) upper = i;
    }
    return upper > 0 ? upper : count - 1;
}

bool CNode_AnimBlend::Mix(RtAnimInterpolator* out, float step, bool forceSync) {
    if (mNumConnectedAnims == 0) return true;
    const float value = GetVariableValue();
    const int upper = GetUpperValueIndex(value), lower = std::max(upper - 1, 0);
    mAlpha = Interpolate(mAnims[lower].value, value, mAnims[upper].value);
    const float weight = mAlpha <= kBlendEpsilon ? 0 : mAlpha >= 1 - kBlendEpsilon ? 1 : mAlpha;

    const int first = forceSync ? 0 : lower, last = forceSync ? static_cast<int>(mNumConnectedAnims) - 1 : upper;
    Source sources[kMaxInputs];
    for (int i = first; i <= last; ++i) {
        if (!Prepare(mAnims[i], sources[i], step, forceSync)) return false;
    }

    const auto shareOf = [&](int i) { return sources[i].duration > 0 ? step / sources[i].duration : 0; };
    const float share = mAlpha * shareOf(upper) + (1 - mAlpha) * shareOf(lower);
    for (int i = first; i <= last; ++i) {
        const bool isShown = (i == lower && weight < 1) || (i == upper && weight > 0);
        if (!isShown && !forceSync) continue;
        if (!UpdateAnim(mAnims[i], sources[i], share * sources[i].duration)) return false;
        // One that only keeps time must still follow its root bone, or it would leap when it gets weight.
        const bool needsPose = isShown || mStateMachine->GetVelocityExtractionEnabled();
        if (needsPose && sources[i].clip) mAnims[i].clip->TakePose(sources[i].pose, sources[i].clip);
    }

    mDuration = sources[weight < 0.5f ? lower : upper].duration;
    mCurrentVEDisplacement = mAnims[lower].node->GetCurrentVEDisplacement() * (1 - weight) +
                             mAnims[upper].node->GetCurrentVEDisplacement() * weight;
    BlendPoses(out, sources[lower].pose, sources[upper].pose, weight);
    return true;
}

// A nested blend advances here, by its own inputs' lengths.
bool CNode_AnimBlend::Prepare(const Input& input, Source& source, float step, bool forceSync) {
    Characters::CCharacterBehaviour& owner = *GetOwner();
    const RpHAnimHierarchy* skeleton = owner.GetAnimHierarchy();
    source.pose = CreateInterpolatorFromHierarchy(skeleton);
    if (input.blend) {
        const bool stays = input.blend->Mix(source.pose, step, forceSync);
        source.duration = input.blend->mDuration;
        return stays;
    }
    source.clip = input.clip->FindClip();
    if (!source.clip || source.clip->numNodes != skeleton->numNodes) {
        source.clip = owner.GetAnimationData(owner.GetCurrentAnim());
    }
    source.duration = source.clip ? source.clip->duration : 0;
    return true;
}

bool CNode_AnimBlend::UpdateAnim(Input& input, const Source& source, float step) {
    if (!source.clip) return true;
    input.clip->SetAnimTime(input.accumulatedTime);
    if (!input.clip->EvaluateTimedEvents()) return false;
    if (input.clip->Advance(step, source.duration) == CNode_AnimationBase::kLeft) return false;
    input.accumulatedTime = input.clip->GetAnimTime();
    return true;
}

}  // namespace StateTransition
