#include <cstring>
#include <span>
#include <utility>

#include "game/KeskTransition/CStateMachine.h"
#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugChannels.h"
#include "game/misc/TextUtils.h"

namespace StateTransition {

S_Data* CStateMachine::AddData(const char* name, E_DataType type) {
    RWS_ASSERT(name, "Data name must not be NULL");
    RWS_ASSERT(m_numVariables < kNumVariables, "Data list size not big enuff!");
    if (!name || m_numVariables == kNumVariables) return nullptr;
    RWS_ASSERT(std::strlen(name) < kVariableNameSize, "Data name length clamped in CStateMachine::AddData: " << name);

    S_Data& variable = mDataList[m_numVariables++];
    RWS::Utils::SafeStringCopy(variable.name, name, kVariableNameSize);
    variable.data_type = type;
    variable.name_hash = HashVariableName(name);
    return &variable;
}

S_Data* CStateMachine::AddMissingData(const char* name, E_DataType type, float value) {
    S_Data* variable = AddData(name, type);
    if (!variable) return nullptr;
    variable->SetFloat(value);
    DBG_SECTION(DCS_KESK, "Data %s did not previously exist. Was created.", name);
    return variable;
}

const S_Data* CStateMachine::FindDataByNameHash(uint32_t hash, const char* name) const {
    for (const S_Data& variable : std::span(mDataList, m_numVariables)) {
        if (variable.name_hash == hash && UTILS::StringsEqualCI(variable.name, name, kVariableNameSize - 1)) {
            return &variable;
        }
    }
    return nullptr;
}

const S_Data* CStateMachine::FindDataByName(const char* name) const {
    return FindDataByNameHash(HashVariableName(name), name);
}

S_Data* CStateMachine::FindDataByNameHash(uint32_t hash, const char* name) {
    return const_cast<S_Data*>(std::as_const(*this).FindDataByNameHash(hash, name));
}

S_Data* CStateMachine::FindDataByName(const char* name) { return FindDataByNameHash(HashVariableName(name), name); }

S_Data* CStateMachine::Resolve(S_DataObject& handle, E_DataType type) {
    S_Data* variable = FindDataByName(handle.GetName());
    if (!variable) variable = AddData(handle.GetName(), type);
    RWS_ASSERT(variable, (type == E_Boolean ? "p_sData" : "dp") << " should not be NULL here!");
    handle.SetData(variable);
    return variable;
}

}  // namespace StateTransition
