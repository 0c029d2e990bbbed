// What a node of a graph becomes in one character's machine. The machine owns all nodes; they live as long as it.
#pragma once

#include "game/KeskTransition/CStateMachine.h"
#include "game/KeskTransition/Events/eStateTime.h"
#include "game/KeskTransition/Workspace/KeskNode.h"

namespace StateTransition {

enum eNodeType { eNodeType_None, eNodeType_Animation, eNodeType_AnimBlend, eNodeType_SubAnim, eNodeType_SubAnimBlend };

class CSMNode {
public:
    CSMNode(const KeskNode& node, CStateMachine& machine, eNodeType type = eNodeType_None)
        : mKeskNode(&node), mStateMachine(&machine), mNodeType(type) {}
    CSMNode(const CSMNode&) = delete;
    virtual ~CSMNode() = default;

    // Turns connections into pointers once all nodes exist. One to the wrong kind of node is reported and left out.
    virtual void FixUpLinks() {}

    // These travel from a state down to its clips.
    virtual void ResetEvents() {}
    virtual void CreateAttachedSFX() {}
    virtual void DestroyAttachedSFX() {}
    virtual void EvaluateEvents(eStateTime) {}
    virtual void ResetAnimTime() {}
    virtual NVec3 GetCurrentVEDisplacement() const { return {}; }
    virtual float GetAnimTime() const { return 0; }

    const char* GetName() const { return mKeskNode->GetName(); }
    int GetNodeIndex() const { return mKeskNode->GetNodeIndex(); }
    eNodeType GetNodeType() const { return mNodeType; }
    CStateMachine* GetStateMachine() const { return mStateMachine; }
    Characters::CCharacterBehaviour* GetOwner() const { return mStateMachine->GetOwner(); }

protected:
    const KeskNode* mKeskNode;
    CStateMachine* mStateMachine;
    eNodeType mNodeType;
};

}  // namespace StateTransition
