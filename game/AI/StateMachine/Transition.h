// A way out of a mind's state: to a state, back to the one that was pushed last, or on to the next link of a chain.
#pragma once

#include <vector>

#include "game/AI/StateMachine/Condition.h"
#include "game/AI/StateMachine/Node.h"
#include "platform/rw/core/OwnedPtr.h"

namespace AI {

class State;

class Transition final : public Node {
public:
    Transition(const KeskNode& node, CStateMachine& machine);
    void FixupLinks() override;

    bool EvaluateConditions();
    State* GetTargetState() const { return m_pTargetState; }
    Transition* GetTargetTransition() const { return m_pTargetTransition; }
    bool IsPushState() const { return m_pushState; }
    bool IsPopState() const { return m_popState; }
    bool IsNewSubSequence() const { return m_isNewSubsequence; }  // it enters or leaves one

private:
    State* m_pTargetState = nullptr;
    Transition* m_pTargetTransition = nullptr;
    std::vector<OwnedPtr<Condition>> m_pConditions;
    bool m_isNewSubsequence = false;
    bool m_invert = false;
    bool m_queue = false;  // once it has held, it holds until the state changes
    int m_lastTrueTick = 0;
    bool m_pushState = false, m_popState = false;
};

}  // namespace AI
