/*
 * Converts values on their way into and out of a variable according to its data_type, which
 * nothing here changes. Apply keeps its results in that type as well.
 */
#include "game/KeskTransition/S_Data.h"

#include "game/System/toolkits/math/MathUtils.h"

namespace StateTransition {

int S_Data::GetInt() const { return data_type == E_Float ? TruncToInt(data.real) : data.integer; }

void S_Data::SetInt(int value) {
    if (data_type == E_Float) {
        data.real = static_cast<float>(value);
    } else {
        data.integer = data_type == E_Boolean ? value != 0 : value;
    }
}

void S_Data::SetFloat(float value) {
    if (data_type == E_Float) {
        data.real = value;
    } else {
        data.integer = data_type == E_Boolean ? value != 0 : TruncToInt(value);
    }
}

void S_Data::Apply(eVariableOperation operation, float operand) {
    if (!IsDataType(data_type)) return;
    // Qualified, because inside S_Data a plain Set means the member template.
    if (operation == StateTransition::Set) SetFloat(operand);
    // A logical not, not a change of sign: 5 becomes 0, and 0 becomes 1.
    if (operation == Negate) SetInt(!GetBool());
    if (operation == Multiply) SetFloat(GetFloat() * operand);
    if (operation != Add && operation != Subtract) return;

    const bool adds = operation == Add;
    if (data_type == E_Boolean) {
        // Adding is "or", subtracting is "exclusive or": false minus true gives true.
        SetInt(adds ? GetBool() || operand != 0 : GetBool() != (operand != 0));
    } else if (data_type == E_Integer) {
        const int64_t step = TruncToInt(operand);  // wide, so that the sum wraps
        // 2147483647 plus 1 becomes -2147483648.
        SetInt(static_cast<int>(data.integer + (adds ? step : -step)));
    } else {
        data.real += adds ? operand : -operand;
    }
}

}  // namespace StateTransition
