// The mind of one character, built from "AI Behaviour" diagrams. Its controller owns it and ticks it.
//
// In a tick the transitions come first, then the events of the state that it is in by now: the start state may be left
// before it has ever acted. A global transition also holds in the state that it leads to, and enters it anew, unless
// that state considers only its direct ones. Whatever the diagrams hold, building and ticking end; what leads nowhere
// is never taken, and a mind without a start state does nothing. Main thread only.
#pragma once

#include <vector>

#include "game/AI/StateMachine/CVariableSet.h"
#include "game/QuorveFrameWork/Messages/CEventId.h"

class KeskDiagram;
class KeskNode;
class KeskWorkspace;
namespace Characters {
class CAIController;
class CCharacterBehaviour;
}  // namespace Characters
namespace RWS {
struct CMsg;
}

namespace AI {

class Node;
class State;
class Transition;

// Diagrams hold the numbers. All timers count seconds upwards.
enum eTimerVariable : int32_t {
    eTimer_TimeInState,
    eTimer_TimeInSequence,
    eTimer_CustomTimer1,
    eTimer_CustomTimer2,
    eTimer_CustomTimer3,
    eTimer_CustomTimer4,
    eTimer_CustomTimer5,
    eTimer_CustomTimer6,
    eTimer_CustomTimer7,
    eTimer_CustomTimer8,
    eTimer_Num
};
bool CheckTimer(eTimerVariable timer);  // false, with a report, when there is no such timer

class CStateMachine {
public:
    explicit CStateMachine(Characters::CCharacterBehaviour* owner);
    virtual ~CStateMachine();
    void CreateStateMachine(const KeskWorkspace* workspace);  // another one replaces the first
    void Startup();

    void Update(float seconds);
    void HandleEvents(const RWS::CMsg& msg);
    void SetIsPaused(bool paused) { m_paused = paused; }
    void JumpToRoot();

    Characters::CCharacterBehaviour* GetOwner() const { return m_pOwner; }
    Characters::CAIController& GetController() const;
    const State* GetState() const { return m_pState; }  // or null
    int GetTickCount() const { return m_tickCount; }    // grows with each change of state

    // The global variables are those of all minds, and outlast the levels.
    CVariableSet& GetVariableSet() { return m_variableSet; }
    static CVariableSet& GetGlobalVariableSet() { return m_globalVariableSet; }
    CVariableSet& GetVariableSet(bool global) { return global ? m_globalVariableSet : m_variableSet; }
    float GetVariable(const char* name, float absent) const;
    void SetVariable(const char* name, float value) { m_variableSet.SetValue(name, value); }
    static float GetGlobalVariable(const char* name, float absent);
    static void SetGlobalVariable(const char* name, float value) { m_globalVariableSet.SetValue(name, value); }

    float GetTimer(eTimerVariable timer) const { return m_timers[timer]; }
    void SetTimer(eTimerVariable timer, float seconds) { m_timers[timer] = seconds; }
    float GetTimeInState() const { return m_timers[eTimer_TimeInState]; }

    // For its nodes. What is asked for may be null, or of another type: then so is the answer null.
    Node* GetNode(int diagram, int node) const { return m_pDiagramList[diagram][node].get(); }
    int GetNumNodes() const { return m_numNodes; }
    State* FindState(const KeskNode* node) const;
    Transition* FindTransition(const KeskNode* node) const;
    static const KeskNode* FindStartOf(const KeskDiagram* diagram);  // where its "Root" leads

private:
    static constexpr int kMostPushedStates = 5;

    using Diagram = std::vector<OwnedPtr<Node>>;  // by the numbers of its nodes; those of other types are null
    struct DataTrigger {
        RWS::CEventId eventId;
        const char* pVariable = nullptr;
        bool global = false;
        eVariableAction action = eVar_None;
        float value = 0;
    };

    Node* CreateNode(const KeskNode& node);
    void ProcessRoot(const KeskNode& node);
    void ProcessGlobalTransitions(const KeskNode& node);
    void Clear();
    bool TakeTransition();
    void LeaveState();

    static inline CVariableSet m_globalVariableSet;

    Characters::CCharacterBehaviour* m_pOwner;
    const KeskWorkspace* m_pWorkspace = nullptr;  // of which it holds a reference
    std::vector<Diagram> m_pDiagramList;
    int m_numNodes = 0, m_numStates = 0;
    State *m_pState = nullptr, *m_pRootState = nullptr;
    State* m_pPushedStates[kMostPushedStates] = {};
    int m_currentPushedState = 0;  // how many there are
    int m_tickCount = 1;
    float m_timers[eTimer_Num] = {};
    bool m_paused = false;
    std::vector<DataTrigger> m_dataTriggers;
    CVariableSet m_variableSet;
};

}  // namespace AI
