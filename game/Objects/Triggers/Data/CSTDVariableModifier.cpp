#include "game/Objects/Triggers/Data/CSTDVariableModifier.h"

#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/PersistantData/Expressions.h"
#include "game/QuorveFrameWork/DesignerDebug/DesignerDebug.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Logic {

const RWS::ClassId CSTDVariableModifier::kClassId =
    RWS::CClassFactory::Registrar<CSTDVariableModifier>("CSTDVariableModifier");

const RWS::AttributeTable<CSTDVariableModifier> CSTDVariableModifier::kAttributes = {
    {0, &CSTDVariableModifier::m_triggerEvent, &CSTDVariableModifier::HandleTrigger},
    {1, &CSTDVariableModifier::m_variableName},
    {2, RWS::Into<&CSTDVariableModifier::m_arithmeticExpression>},
};

void CSTDVariableModifier::HandleTrigger(RWS::CMsg& msg) {
    if (!RWS::MsgHasFormat(msg, Characters::kHandlerFormat)) {
        DesignerDebug::Output(DesignerDebug::Red, "CSTDVariableModifier[%s]: Ignores %s, which carries no activator",
                              GetDebugName(), m_triggerEvent.GetName());
        return;
    }
    Characters::CCharacterBehaviour* character = Characters::GetCharacterInMsg(msg);
    if (character && m_arithmeticExpression.Get()) Modify(*character->GetStateMachine());
}

void CSTDVariableModifier::Modify(StateTransition::CStateMachine& machine) const {
    StateTransition::S_Data* variable = machine.FindDataByName(m_variableName);
    if (!variable) {
        DesignerDebug::Output(DesignerDebug::Red,
                              "CSTDVariableModifier[%s]: Set data '%s', Variable not found, creating as int",
                              GetDebugName(), m_variableName);
        variable = machine.AddData(m_variableName, StateTransition::E_Integer);
    }
    if (!variable || variable->data_type == StateTransition::E_Float) return;
    const int before = variable->GetInt();
    variable->SetInt(PersistantData::ApplyArithmeticExpression(m_arithmeticExpression.Get(), before));
    DesignerDebug::Output(DesignerDebug::Red, "CSTDVariableModifier[%s]: '%s' %s : %d -> %d", GetDebugName(),
                          m_variableName, m_arithmeticExpression.Get(), before, variable->GetInt());
}

}  // namespace Logic
