// A test of one variable against a number: what guards transitions and sounds.
#pragma once

#include "game/KeskTransition/S_Data.h"

class KeskPropertyGroup;

namespace StateTransition {

// Graphs hold the numbers; any other never holds.
enum eCondition : int {
    C_CONDITION_NONE = -1,
    C_CONDITION_EQUALS,
    C_CONDITION_NOT_EQUALS,
    C_CONDITION_GREATER,
    C_CONDITION_LESS,
    C_CONDITION_GREATER_EQUAL,
    C_CONDITION_LESS_EQUAL,
    C_CONDITION_IN_RANGE,
};

struct RwSTAnim_Expression {
    // An incomplete group is reported, and the expression never holds.
    explicit RwSTAnim_Expression(const KeskPropertyGroup& group);

    const char* ExpName = "";
    uint32_t ExpNameHash = 0;
    float Values[2] = {};  // the second is a range's upper end, which no property sets
    eCondition Test = C_CONDITION_NONE;
};

}  // namespace StateTransition
