/*
 * Builds a test from a property group and judges it against a machine's variables. The constructor
 * hashes the variable's name once; evaluation looks the variable up with that hash, brings the
 * expression's numbers to the variable's type and leaves the comparison to EvaluateData. A
 * variable that isn't found, or an unknown type or condition, makes the test fail.
 */
#include "game/KeskTransition/RwSTAnim_Expression.h"

#include <cstring>

#include "game/KeskTransition/CStateMachine.h"
#include "game/KeskTransition/Workspace/PropertyTable.h"
#include "game/System/Core/Debug.h"
#include "game/System/toolkits/math/MathUtils.h"

namespace StateTransition {

RwSTAnim_Expression::RwSTAnim_Expression(const KeskPropertyGroup& group) {
    const bool complete = ReadProperties(group, {
                                                    {"Variable Name", ExpName, kRequired},
                                                    {"Condition", Test, kRequired},
                                                    {"Value", Values[0], kRequired},
                                                });
    // The condition may have been read even though another property is missing. C_CONDITION_NONE
    // falls to the default case of EvaluateData, which is false.
    if (!complete) Test = C_CONDITION_NONE;
    ExpNameHash = HashVariableName(ExpName);
    RWS_ASSERT(std::strlen(ExpName) < kVariableNameSize, "We just trampled memory");
    RWS_ASSERT(Test >= C_CONDITION_EQUALS && Test <= C_CONDITION_IN_RANGE, "No valid condition in expression");
}

bool CStateMachine::EvaluateSTEExpression(const RwSTAnim_Expression& expression) const {
    const S_Data* variable = FindDataByNameHash(expression.ExpNameHash, expression.ExpName);
    if (!variable) return false;
    const auto [first, second] = expression.Values;
    switch (variable->data_type) {
        case E_Boolean:
            // Any number but 0 counts as true, so "equals 5" holds for a boolean that is true.
            return EvaluateData(first != 0, second != 0, variable->GetBool(), expression.Test);
        case E_Integer:
            // The numbers become integers before the comparison, so a fraction in the graph has no
            // say.
            return EvaluateData(TruncToInt(first), TruncToInt(second), variable->GetInt(), expression.Test);
        case E_Float:
            return EvaluateData(first, second, variable->GetFloat(), expression.Test);
        default:
            return false;
    }
}

template <class T>
bool CStateMachine::EvaluateData(T first, T second, T current, eCondition condition) {
    switch (condition) {
        case C_CONDITION_EQUALS:
            return current == first;
        case C_CONDITION_NOT_EQUALS:
            return current != first;
        case C_CONDITION_GREATER:
            return current > first;
        case C_CONDITION_LESS:
            return current < first;
        case C_CONDITION_GREATER_EQUAL:
            return current >= first;
        case C_CONDITION_LESS_EQUAL:
            return current <= first;
        case C_CONDITION_IN_RANGE:
            // Both ends belong to the range, and one whose lower end exceeds its upper end never
            // holds.
            return first <= current && current <= second;
        default:
            return false;
    }
}

}  // namespace StateTransition
