#include "game/AI/StateMachine/CVariableSet.h"

#include <algorithm>
#include <string_view>

#include "game/AI/Rand.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/toolkits/math/MathUtils.h"

namespace AI {

bool CVariableSet::FindElementIndex(const char* name, unsigned& index) const {
    index = ~0u;
    if (!name) return false;
    const std::string_view wanted = name;
    const auto first =
        std::ranges::partition_point(m_pVariables, [&](const auto& entry) { return entry->hash < wanted.size(); });
    index = static_cast<unsigned>(first - m_pVariables.begin());
    for (unsigned i = index; i < m_pVariables.size() && m_pVariables[i]->hash == wanted.size(); ++i) {
        if (m_pVariables[i]->name != wanted) continue;
        index = i;
        return true;
    }
    return false;
}

bool CVariableSet::SetValue(const char* name, float value) {
    if (!name) return false;
    if (unsigned index; FindElementIndex(name, index)) {
        m_pVariables[index]->value = value;
    } else {
        const auto length = static_cast<unsigned>(std::string_view(name).size());
        m_pVariables.emplace(m_pVariables.begin() + index, new Entry{name, length, value});
    }
    return true;
}

bool CVariableSet::GetValue(const char* name, float& value) const {
    const Entry* entry = GetValueHandle(name);
    if (entry) value = entry->value;
    return entry != nullptr;
}

CVariableSet::Entry* CVariableSet::GetValueHandle(const char* name) const {
    unsigned index;
    return FindElementIndex(name, index) ? m_pVariables[index].get() : nullptr;
}

void CVariableSet::Apply(const char* name, eVariableAction action, float operand, float seconds) {
    float value = 0;
    GetValue(name, value);
    DoVariableAction(action, value, operand, seconds);
    SetValue(name, value);
}

void CVariableSet::DebugOutput() const {
    for (unsigned i = 0; i < m_pVariables.size(); ++i) {
        const Entry& entry = *m_pVariables[i];
        DBG_SECTION(DCS_AI, "%d: %s (hash=%d) = %f\n", i, entry.name.c_str(), entry.hash, entry.value);
    }
}

static float GetResult(eVariableAction action, float value, float operand, float seconds) {
    switch (action) {
        case eVar_Set:
            return operand;
        case eVar_Add:
            return value + operand;
        case eVar_AddPerSecond:
            return value + operand * seconds;
        case eVar_Subtract:
            return value - operand;
        case eVar_SubtractPerSecond:
            return value - operand * seconds;
        case eVar_Multiply:
            return value * operand;
        case eVar_Minimum:
            return std::max(value, operand);
        case eVar_Maximum:
            return std::min(value, operand);
        case eVar_Randomise:
            return frand(0, operand);
        case eVar_Chance:
            return operand >= 1 && RWS::Rand() % TruncToInt(operand) == 0;
        default:
            return value;
    }
}

void CVariableSet::DoVariableAction(eVariableAction action, float& value, float operand, float seconds) {
    value = GetResult(action, value, operand, seconds);
}

}  // namespace AI
