// One state of a mind: its events, in the order of its groups, and the transitions that lead out of it.
#pragma once

#include <vector>

#include "game/AI/StateMachine/Event.h"
#include "game/AI/StateMachine/Node.h"
#include "platform/rw/core/OwnedPtr.h"

namespace AI {

class Transition;

class State final : public Node {
public:
    enum eTransitionsConsidered : int32_t {
        eTransitions_All,
        eTransitions_Global,  // not those of the diagrams above
        eTransitions_Direct,
    };

    State(const KeskNode& node, CStateMachine& machine);
    void FixupLinks() override;

    void EnterState();
    void TickState(float seconds);
    void ExitState();
    Transition* EvaluateTransitions() const;  // the last link of the first chain that holds, or null
    bool IsPassThrough() const { return m_passThrough; }

private:
    // Before those that it has. A transition is hidden by one of its name that is there already.
    void AddTransitionsOf(const KeskNode* source, bool mayBeHidden);

    std::vector<Transition*> m_pTransitions;  // those that it considers: the outermost diagram's first, its own last
    std::vector<OwnedPtr<Event>> m_pEvents;
    bool m_passThrough = false;  // it is left in the tick in which it is entered, if a transition holds
    eTransitionsConsidered m_transitionsConsidered = eTransitions_All;
};

}  // namespace AI
