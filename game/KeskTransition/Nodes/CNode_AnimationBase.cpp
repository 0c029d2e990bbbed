/*
 * Runs the clock of one clip and fires the events tied to it. A tick evaluates the events at the
 * present time, then advances the clock, and last samples the pose at the new time. At the end a
 * loop starts over with fresh events and effects, while any other clip holds its last frame. A
 * false or kLeft result has to go straight up to the caller, since the machine may be in another
 * state by then.
 */
#include "game/KeskTransition/Nodes/CNode_AnimationBase.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "game/KeskTransition/Workspace/PropertyTable.h"
#include "game/Objects/Animation/CAnimationManager.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/System/Core/Debug.h"
#include "platform/rw/anim/RtAnim.h"

namespace StateTransition {

CNode_AnimationBase::CNode_AnimationBase(const KeskNode& node, CStateMachine& machine,
                                         const RWS::CAttributePacket& packet, eNodeType type)
    : CSMNode(node, machine, type) {
    const bool isMain = type == eNodeType_Animation;
    for (const KeskPropertyGroup& group : node.GetPropertyGroups()) {
        if (group.IsType(isMain ? "Animation Data" : "Sub Anim Data")) {
            ReadClip(group);
        } else {
            mEvents.Add(group, isMain ? kOnClip : kOnSubClip, machine, &packet);
        }
    }
    // One group holds the clip's data and the others are events, so four groups should give three
    // events.
    const int expected = std::max(node.GetNumPropertyGroups() - 1, 0);
    RWS_ASSERT(mEvents.GetCount() <= expected, "Likley memory stomp incomming");
    RWS_ASSERT(mEvents.GetCount() >= expected, "Inncorrect Event Count");
}

void CNode_AnimationBase::ReadClip(const KeskPropertyGroup& group) {
    ReadProperties(group, {
                              {"Anim Name", mAnimName},
                              {"Anim ID", mAnimID},
                              {"Anim Speed", mAnimSpeed},
                              {"Anim Looping", mAnimLooping},
                              {"Use Override Animation", mUseAnimOverride},
                          });
    // Keeps what follows the first colon: "set:walk" becomes "walk". The result points into the
    // same string, which has to outlive the node.
    if (const char* colon = std::strchr(mAnimName, ':')) mAnimName = colon + 1;
}

const char* CNode_AnimationBase::GetAnimName(const Characters::CCharacterBehaviour* character) const {
    return mUseAnimOverride && character ? character->GetOverrideAnimation() : mAnimName;
}

RtAnimAnimation* CNode_AnimationBase::FindClip() const {
    Characters::CCharacterBehaviour* owner = GetOwner();
    const char* name = GetAnimName(owner);
    return owner && name && *name ? owner->GetAnimationData(owner->GetAnimationID(name)) : nullptr;
}

void CNode_AnimationBase::SwitchSFX(bool on) {
    Characters::CCharacterBehaviour* owner = GetOwner();
    // The flag pairs the calls: a second one in the same direction ends here. It is raised only
    // when the info was found, so a start that failed can be tried again.
    if (m_bSFXOn == on || !owner) return;
    const char* name = GetAnimName(owner);
    if (on && (!name || !*name)) return;
    const auto id = owner->GetAnimationID(mAnimName);
    Animation::S_AnimInfo* info = id == Animation::kNoAnim ? nullptr : gAnimManager.GetAnimationInfo(id);
    if (info && on) owner->AddAnimSFX(info);
    if (info && !on) owner->DestroyAnimSFX(info);
    m_bSFXOn = info && on;
}

void CNode_AnimationBase::ResetAnimTime() {
    mAnimTime = 0;
    ResetAnimDisplacement();
}

bool CNode_AnimationBase::EvaluateTimedEvents() {
    // When a start event has left the state, the && keeps the others from firing.
    return mEvents.Evaluate(eStart, mAnimTime) && mEvents.Evaluate(eSpecified, mAnimTime);
}

CNode_AnimationBase::Progress CNode_AnimationBase::Advance(float step, float duration) {
    const float time = std::max(mAnimTime + step, 0.0f);
    if (time <= duration) {
        mAnimTime = time;
        return kPlaying;
    }
    // What lies in the clip's last step would never be asked again.
    if (!mEvents.EvaluateBetween(mAnimTime, duration)) return kLeft;
    // ReachEnd evaluates the end events at mAnimTime, so the clock must stand at the end first.
    mAnimTime = duration;
    // From 0.9 with a step of 0.4 and a duration of 1, time is 1.3 and a loop goes on at 0.3. A
    // duration of 0 or an infinite time would make fmod return NaN, so those go on at 0.
    if (!ReachEnd(duration > 0 && std::isfinite(time) ? std::fmod(time, duration) : 0)) return kLeft;
    return mAnimLooping ? kPlaying : kFinished;
}

bool CNode_AnimationBase::ReachEnd(float wrappedTime) {
    if (!mEvents.Evaluate(eEnd, mAnimTime)) return false;
    if (mAnimLooping) {
        mAnimTime = wrappedTime;
        ResetEvents();
        // The order matters: while the flag is still on, CreateAttachedSFX would do nothing.
        DestroyAttachedSFX();
        CreateAttachedSFX();
    } else if (const RtAnimAnimation* clip = FindClip()) {
        mAnimTime = clip->duration;
    } else {
        RWS_WARNING("Can't find animation: " << GetAnimName(GetOwner()) << ", for node: " << GetName());
    }
    return true;
}

void CNode_AnimationBase::TakePose(RtAnimInterpolator* pose, RtAnimAnimation* clip) {
    if (!RtAnimInterpolatorSetCurrentAnimAtTime(pose, clip, std::min(mAnimTime, clip->duration))) return;
    ExtractRootMotion(pose, clip->duration, mStateMachine->GetVelocityExtractionEnabled());
}

}  // namespace StateTransition
