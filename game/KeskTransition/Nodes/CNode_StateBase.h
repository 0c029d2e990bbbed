// What the states of the main graph and of the parts share: events, transitions, and the way in and out.
//
// Entry and exit always pair. A clip's event may make the machine jump in the middle of a tick: the tick ends there.
#pragma once

#include "game/KeskTransition/Events/EventList.h"
#include "game/KeskTransition/Nodes/CSMNode.h"

namespace StateTransition {

class CNode_StateBase : public CSMNode {
public:
    void FixUpLinks() override;
    void ResetEvents() override;
    void CreateAttachedSFX() override;
    void DestroyAttachedSFX() override;
    void EvaluateEvents(eStateTime when) override;
    void EvaluateVariableActions(eStateTime when) { EvaluateEvents(when); }

    virtual void OnEnterState();  // it is the current state of a machine by now
    virtual void OnExitState();
    virtual void TickState(float step);
    const CNode_Transition* EvaluateTransitions(float step) const;  // the first that is open, or null

    const GraphKind& GetGraphKind() const { return mKind; }
    const CSMNode* GetAnimationIn() const { return mAnimationIn; }

protected:
    CNode_StateBase(const KeskNode& node, CStateMachine& machine, const GraphKind& kind);
    virtual bool HeedsGlobalTransitions() const { return true; }
    virtual bool CanPlay(const CSMNode& animation) const = 0;
    void ShowPose(RtAnimInterpolator* pose);  // blended with the one that the last state left
    void PrintTimes(float step) const;

    CSMNode* mAnimationIn = nullptr;
    sConcurrentStateInfo* mpStateInfo = nullptr;  // since the first entry

private:
    void PrependTransitions(const KeskNode& from, bool global);
    void LogPassage(const char* verb) const;

    const GraphKind& mKind;
    EventList mEvents;
    std::vector<const CNode_Transition*> mValidTransitions;  // the outermost graph's global ones first, its own last
};

}  // namespace StateTransition
