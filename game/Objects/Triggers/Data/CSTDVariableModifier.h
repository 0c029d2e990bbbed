// Changes a variable in the state graph of whoever has set off an area trigger's message.
//
// A variable that isn't there is made, as a whole number; real numbers stay as they are.
#pragma once

#include "game/Objects/Triggers/Data/ArithmeticExpression.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace StateTransition {
class CStateMachine;
}

namespace Logic {

class CSTDVariableModifier : public RWS::Entity<CSTDVariableModifier, CBaseBehaviour> {
public:
private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CSTDVariableModifier> kAttributes;
    void HandleTrigger(RWS::CMsg& msg);
    void Modify(StateTransition::CStateMachine& machine) const;

    RWS::CEventId m_triggerEvent;
    const char* m_variableName = "";
    Triggers::ArithmeticExpression m_arithmeticExpression;
};

}  // namespace Logic
