// What a mind has made of one node of its diagrams: a state or a transition.
#pragma once

#include "game/KeskTransition/Workspace/KeskNode.h"

namespace AI {

class CStateMachine;

class Node {
public:
    Node(const KeskNode& node, CStateMachine& machine) : m_pKeskNode(&node), m_pStateMachine(&machine) {}
    virtual ~Node() = default;
    virtual void FixupLinks() = 0;  // once all nodes exist

    const char* GetName() const { return m_pKeskNode->GetName(); }

protected:
    const KeskNode* m_pKeskNode;
    CStateMachine* m_pStateMachine;
};

}  // namespace AI
