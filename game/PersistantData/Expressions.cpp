#include "game/PersistantData/Expressions.h"

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <cstring>
#include <limits>

#include "game/PersistantData/SaveDataValue.h"
#include "game/QuorveFrameWork/DesignerDebug/DesignerDebug.h"

namespace PersistantData {

namespace {

bool ParseExpression(char* expression, const char* allowed) {
    char* out = expression;
    for (const char* in = expression; *in; ++in) {
        if (*in == ' ') continue;
        if (!std::strchr(allowed, *in)) return false;
        *out++ = *in;
    }
    *out = 0;
    return true;
}

struct Expression {
    Expression(const char* text, const char* operators) {
        if (*text && std::strchr(operators, *text)) sign = *text++;
        constexpr int64_t kMin = std::numeric_limits<int32_t>::min(), kMax = std::numeric_limits<int32_t>::max();
        number = std::clamp<int64_t>(std::strtol(text, nullptr, 10), kMin, kMax);
    }
    char sign = '=';
    int64_t number;
};

}  // namespace

bool ParseArithmeticExpression(char* expression) { return ParseExpression(expression, "0123456789+-/*="); }
bool ParseConditionalExpression(char* expression) { return ParseExpression(expression, "0123456789+-/*="); }

int ApplyArithmeticExpression(const char* expression, int value) {
    const Expression change(expression, "+-*/=");
    int64_t result = value;
    switch (change.sign) {
        case '+':
            result += change.number;
            break;
        case '-':
            result -= change.number;
            break;
        case '*':
            result *= change.number;
            break;
        case '/':
            if (change.number) result /= change.number;
            break;
        default:
            result = change.number;
            break;
    }
    return static_cast<int32_t>(result);  // wraps like the console's numbers
}

void UpdateDataValue(const char* key, const char* expression, const char* name, const char* container) {
    int value = 0;
    Settings::GetSaveDataValue(container, key, value, ESDG_Full);
    const int changed = ApplyArithmeticExpression(expression, value);
    Settings::SetSaveDataValue(container, key, changed, ESDG_Full);
    DesignerDebug::Output(DesignerDebug::Red, "DataTrigger[%s]: %s : %d -> %d", name, key, value, changed);
}

bool EvaluateCondition(const char* key, const char* condition, const char* container) {
    if (!key || !condition) return true;
    int value = 0;
    Settings::GetSaveDataValue(container, key, value, ESDG_Full);
    const Expression test(condition, "<>!=");
    switch (test.sign) {
        case '<':
            return value < test.number;
        case '>':
            return value > test.number;
        case '!':
            return value != test.number;
        default:
            return value == test.number;
    }
}

}  // namespace PersistantData
