// Named numbers that minds and the game share, and the arithmetic that diagrams do with them.
//
// A set only grows, and a handle is valid as long as its set. A name may be null: that variable never exists.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "platform/rw/core/OwnedPtr.h"

namespace AI {

// What the game tells a mind, or asks it.
inline constexpr char sc_varNameIsDisabled[] = "IsDisabled";  // not 0: it has no target, and is none
inline constexpr char sc_varNameBeenHitCount[] = "BeenHitCount";
inline constexpr char sc_varNameHealthFraction[] = "HealthFraction";
inline constexpr char sc_varNameLockedToPad[] = "LockedToPad";  // on how many locking pads it stands
inline constexpr char sc_varNameUseRandomWaypoints[] = "UseRandomWaypoints";

// Diagrams hold the numbers of both.
enum eVariableAction : int32_t {
    eVar_None,
    eVar_Set,
    eVar_Add,
    eVar_AddPerSecond,
    eVar_Subtract,
    eVar_SubtractPerSecond,
    eVar_Multiply,
    eVar_Minimum,  // at least the operand
    eVar_Maximum,  // at most
    eVar_Randomise,
    eVar_Chance,  // 1 in one of so many times, else 0
};

enum eComparisonType : int32_t {
    eCmp_EqualTo,
    eCmp_NotEqualTo,
    eCmp_GreaterThan,
    eCmp_LessThan,
    eCmp_GreaterThanOrEqualTo,
    eCmp_LessThanOrEqualTo,
};

class CVariableSet {
public:
    struct Entry {
        std::string name;
        unsigned hash;  // the name's length
        float value;
    };

    // False: `index` is where the name would be put.
    bool FindElementIndex(const char* name, unsigned& index) const;
    bool SetValue(const char* name, float value);
    bool GetValue(const char* name, float& value) const;  // without the variable the value stays
    Entry* GetValueHandle(const char* name) const;        // or null
    void Apply(const char* name, eVariableAction action, float operand, float seconds);  // a new one begins at 0

    // Short names first; among equals the newest.
    unsigned GetNumVariables() const { return static_cast<unsigned>(m_pVariables.size()); }
    const char* GetVariableNameByIndex(unsigned index) const { return m_pVariables[index]->name.c_str(); }
    float GetVariableValueByIndex(unsigned index) const { return m_pVariables[index]->value; }
    void DebugOutput() const;

    static void DoVariableAction(eVariableAction action, float& value, float operand, float seconds);
    template <class Number>
    static bool VariableComparision(eComparisonType comparison, Number measured, Number reference);

private:
    std::vector<OwnedPtr<Entry>> m_pVariables;
};

template <class Number>
bool CVariableSet::VariableComparision(eComparisonType comparison, Number measured, Number reference) {
    switch (comparison) {
        case eCmp_EqualTo:
            return measured == reference;
        case eCmp_NotEqualTo:
            return measured != reference;
        case eCmp_GreaterThan:
            return measured > reference;
        case eCmp_LessThan:
            return measured < reference;
        case eCmp_GreaterThanOrEqualTo:
            return measured >= reference;
        case eCmp_LessThanOrEqualTo:
            return measured <= reference;
    }
    return false;
}

}  // namespace AI
