#include "game/KeskTransition/Events/VariableEvents.h"

#include <algorithm>

#include "game/AI/Rand.h"
#include "game/KeskTransition/Workspace/PropertyTable.h"
#include "game/ProgressTracking/CSessionData.h"
#include "game/System/Core/Debug.h"
#include "game/System/toolkits/math/MathUtils.h"

namespace StateTransition {

bool CEvent_VariableAction::ReadSettings(const KeskPropertyGroup& group) {
    return ReadProperties(group, {{"Variable Name", mVariableName, kRequired}}) && ReadOperation(group);
}

bool CEvent_VariableAction::ReadOperation(const KeskPropertyGroup& group) {
    mVarNameHash = HashVariableName(mVariableName);
    mDataType = DataTypeOfChoice(group.GetSafePropertyAsEnum("Type If New", E_Float - E_DataTypeBegin));
    RWS_ASSERT(IsDataType(mDataType), "Invalid data type");
    return ReadProperties(group, {
                                     {"Variable Value", mVariableValue, kRequired},
                                     {"Operation", mOperation, kRequired},
                                     {"Rand Min", mVariableMin},
                                     {"Rand Max", mVariableMax},
                                 });
}

S_Data* CEvent_VariableAction::FindOrAddVariable(bool initialise) {
    S_Data* variable = m_pStateMachine->FindDataByNameHash(mVarNameHash, mVariableName);
    return variable ? variable
                    : m_pStateMachine->AddMissingData(mVariableName, mDataType, initialise ? mVariableValue : 0);
}

void CEvent_VariableAction::Apply(S_Data& variable) const {
    if (mOperation != Randomise) return variable.Apply(mOperation, mVariableValue);
    RWS_ASSERT(IsDataType(variable.data_type), "Invalid type");
    if (variable.data_type == E_Float) {
        variable.SetFloat(AI::Rand(mVariableMin, mVariableMax));
    } else if (IsDataType(variable.data_type)) {
        variable.SetInt(AI::Rand(TruncToInt(mVariableMin), TruncToInt(mVariableMax)));
    }
}

void CEvent_VariableAction::Fire() {
    CSMEvent::Fire();
    if (S_Data* variable = FindOrAddVariable(true)) Apply(*variable);
}

bool CEvent_SpecialAttackAction::ReadSettings(const KeskPropertyGroup& group) {
    constexpr const char* scSpecialAttackDataName = "SpecialAttackCounter";
    mVariableName = scSpecialAttackDataName;
    return ReadOperation(group);
}

void CEvent_SpecialAttackAction::Fire() {
    constexpr float kMostSpecialAttacks = 5;
    CSMEvent::Fire();
    S_Data* counter = FindOrAddVariable(mDataType != E_Boolean);
    if (!counter) return;
    RWS_ASSERT(counter->data_type != E_Boolean, mVariableName << " cannot be boolean");
    if (counter->data_type != E_Integer && counter->data_type != E_Float) return;
    Apply(*counter);
    counter->SetFloat(std::clamp(counter->GetFloat(), 0.0f, kMostSpecialAttacks));

    Session::CSessionData* session = Session::CSessionData::GetInstance();
    Session::PlayerData* player = session && GetOwner() ? session->GetPlayerData(GetOwner()) : nullptr;
    if (player) player->specialAttackCounter = static_cast<unsigned>(counter->GetInt());
}

}  // namespace StateTransition
