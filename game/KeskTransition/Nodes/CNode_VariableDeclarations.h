// Makes a graph's own variables, one for each of its groups.
#pragma once

#include "game/KeskTransition/Nodes/CSMNode.h"

namespace StateTransition {

// The constructor does all the work: a property group with both a "Name" and a "Value" makes a
// variable in the machine and sets its starting value, and one that lacks either is skipped.
class CNode_VariableDeclarations : public CSMNode {
public:
    CNode_VariableDeclarations(const KeskNode& node, CStateMachine& machine) : CSMNode(node, machine) {
        for (const KeskPropertyGroup& group : node.GetPropertyGroups()) {
            const char* name = nullptr;
            float value = 0;
            if (!group.GetProperty("Name", name) || !group.GetProperty("Value", value)) continue;
            // Choice 0 gives E_Boolean, as DataTypeOfChoice adds 1 to pass over E_NoData.
            S_Data* variable = machine.AddData(name, DataTypeOfChoice(group.GetSafePropertyAsEnum("Type", 0)));
            if (variable) variable->SetFloat(value);
        }
    }
};

}  // namespace StateTransition
