// A clip in a state: its time, its events, and the effects that belong to it.
//
// Events go by the clip's time and start over with each loop. One of them may make the machine jump: whatever fires
// events tells its caller, who then leaves the rest of the tick undone.
#pragma once

#include "game/KeskTransition/Events/EventList.h"
#include "game/KeskTransition/Nodes/CSMNode.h"

struct RtAnimAnimation;

namespace StateTransition {

class CNode_AnimationBase : public CSMNode {
public:
    enum Progress { kPlaying, kFinished, kLeft };

    void ResetEvents() override { mEvents.Reset(); }
    void CreateAttachedSFX() override { SwitchSFX(true); }
    void DestroyAttachedSFX() override { SwitchSFX(false); }
    void EvaluateEvents(eStateTime when) override { mEvents.Evaluate(when, mAnimTime); }
    void ResetAnimTime() override;
    float GetAnimTime() const override { return mAnimTime; }

    const char* GetAnimName(const Characters::CCharacterBehaviour* character) const;
    RtAnimAnimation* FindClip() const;  // null when the character has none of that name
    bool IsLooping() const { return mAnimLooping; }
    void SetAnimTime(float time) { mAnimTime = time; }

    // One tick, in this order.
    bool EvaluateTimedEvents();  // false: the state has been left
    Progress Advance(float step, float duration);
    void TakePose(RtAnimInterpolator* pose, RtAnimAnimation* clip);

    // Fires the end events; then a loop goes on at that time, any other clip holds its last frame. False as above.
    bool ReachEnd(float wrappedTime);

protected:
    CNode_AnimationBase(const KeskNode& node, CStateMachine& machine, const RWS::CAttributePacket& packet,
                        eNodeType type);
    virtual void ExtractRootMotion(RtAnimInterpolator*, float /*duration*/, bool /*extract*/) {}
    virtual void ResetAnimDisplacement() {}

private:
    void ReadClip(const KeskPropertyGroup& group);
    void SwitchSFX(bool on);

    const char *mAnimName = "", *mAnimID = "";
    float mAnimSpeed = 1;  // only the character's speed counts
    bool mAnimLooping = false;
    bool mUseAnimOverride = false;  // plays the clip that the character names instead
    bool m_bSFXOn = false;
    float mAnimTime = 0;  // seconds
    EventList mEvents;
};

}  // namespace StateTransition
