// The events that compute with a variable. One that is missing is made with the operand, and then computed with too.
#pragma once

#include "game/KeskTransition/Events/CSMEvent.h"

namespace StateTransition {

class CEvent_VariableAction : public CSMEvent {
protected:
    bool ReadOperation(const KeskPropertyGroup& group);
    S_Data* FindOrAddVariable(bool initialise);  // null when there is no room
    void Apply(S_Data& variable) const;

    const char* mVariableName = "";
    E_DataType mDataType = E_Float;  // of a new one

private:
    bool ReadSettings(const KeskPropertyGroup& group) override;
    void Fire() override;

    uint32_t mVarNameHash = 0;
    eVariableOperation mOperation = Set;
    float mVariableValue = 0;
    float mVariableMin = 0, mVariableMax = 0;  // for Randomise
};

// Counts a hero's special attacks, from 0 to 5, and keeps the number for his player.
class CEvent_SpecialAttackAction : public CEvent_VariableAction {
    bool ReadSettings(const KeskPropertyGroup& group) override;
    void Fire() override;
};

}  // namespace StateTransition
