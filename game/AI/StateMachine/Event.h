// What a mind does while it is in a state. Most events act in every tick; the table in Event.cpp lists them.
#pragma once

class KeskPropertyGroup;

namespace AI {

class CStateMachine;

class Event {
public:
    virtual ~Event() = default;
    virtual void PreLoad(CStateMachine&) {}
    virtual void EnterState(CStateMachine&) {}
    virtual void TickState(CStateMachine&, float /*seconds*/) {}
    virtual void ExitState(CStateMachine&) {}
};

// The caller's. Null for a group of an unknown type, and for one that names a timer that doesn't exist.
Event* CreateEvent(const KeskPropertyGroup& group, CStateMachine& machine);
Event* CreateCustomEvent(const KeskPropertyGroup& group, CStateMachine& machine);  // not those of timers and variables

bool GetNumberFromText(const char* text, float& number);  // false without a text; one that is no number gives 0

}  // namespace AI
