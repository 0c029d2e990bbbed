// The events of one state or clip. They fire in the order of their groups, whatever their times.
#pragma once

#include "game/KeskTransition/Events/CSMEvent.h"

namespace StateTransition {

// Not every kind of event may stand on every kind of node.
enum EventPlace : unsigned { kOnClip = 1, kOnSubClip = 2, kOnState = 4, kOnSubState = 8 };

class EventList {
public:
    // A group that is no event for that place is reported.
    void Add(const KeskPropertyGroup& group, EventPlace place, CStateMachine& machine,
             const RWS::CAttributePacket* packet = nullptr);
    int GetCount() const { return static_cast<int>(m_events.size()); }

    // Both stop, and return false, when an event leads to the list's reset: its state has been left.
    bool Evaluate(eStateTime when, float time);
    bool EvaluateBetween(float after, float until);  // those whose own time lies there
    void Reset();

private:
    template <class Due>
    bool FireThose(Due isDue);

    std::vector<OwnedPtr<CSMEvent>> m_events;
    unsigned m_resets = 0;
};

}  // namespace StateTransition
