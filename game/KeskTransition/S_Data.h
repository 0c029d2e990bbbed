// The variables of a state machine, through which graph, character, AI and level talk to each other.
//
// A variable keeps the type that it was made with: values are converted on their way in and out. Names ignore case.
#pragma once

#include <cstdint>
#include <type_traits>

#include "game/misc/StringHash.h"

namespace StateTransition {

enum E_DataType : int {
    E_NoData,  // a free slot
    E_Boolean,
    E_Integer,
    E_Float,
    E_DataTypeEnd,
    E_DataTypeBegin = E_Boolean,
};

constexpr bool IsDataType(E_DataType type) { return type >= E_DataTypeBegin && type < E_DataTypeEnd; }
// Graphs count the types from 0.
constexpr E_DataType DataTypeOfChoice(int choice) { return static_cast<E_DataType>(static_cast<unsigned>(choice) + 1); }

enum eVariableOperation : int { Set, Add, Subtract, Negate, Multiply, Randomise };

inline constexpr int kVariableNameSize = 32;  // with the terminator

// Of as much as a slot holds, so that a name that is too long still finds the variable that it made.
constexpr uint32_t HashVariableName(const char* name) { return UTILS::GetStringHashCI(name, kVariableNameSize - 1); }

struct S_Data {
    E_DataType data_type = E_NoData;
    union {
        int32_t integer = 0;  // a boolean as 0 or 1
        float real;
    } data;
    char name[kVariableNameSize] = {};
    uint32_t name_hash = 0;

    bool GetBool() const { return data_type == E_Float ? data.real != 0 : data.integer != 0; }
    int GetInt() const;
    float GetFloat() const { return data_type == E_Float ? data.real : static_cast<float>(data.integer); }
    void SetInt(int value);
    void SetFloat(float value);

    // For bool, float, and whatever counts as an integer.
    template <class T>
    static constexpr E_DataType kTypeOf = std::is_same_v<T, bool>       ? E_Boolean
                                          : std::is_floating_point_v<T> ? E_Float
                                                                        : E_Integer;
    template <class T>
    T Get() const {
        if constexpr (kTypeOf<T> == E_Boolean) return GetBool();
        if constexpr (kTypeOf<T> == E_Integer) return static_cast<T>(GetInt());
        if constexpr (kTypeOf<T> == E_Float) return GetFloat();
    }
    template <class T>
    void Set(T value) {
        if constexpr (kTypeOf<T> == E_Float) {
            SetFloat(static_cast<float>(value));
        } else {
            SetInt(static_cast<int>(value));
        }
    }

    void Apply(eVariableOperation operation, float operand);  // all but Randomise
};

// A handle to a variable. It finds its slot when it is first written, and keeps it.
class S_DataObject {
public:
    constexpr S_DataObject() = default;
    constexpr explicit S_DataObject(const char* name) : m_name(name) {}

    void SetName(const char* name) { m_name = name; }  // the text must outlive the handle
    const char* GetName() const { return m_name; }
    S_Data* GetData() const { return mp_entryAddress; }
    void SetData(S_Data* slot) { mp_entryAddress = slot; }

private:
    S_Data* mp_entryAddress = nullptr;
    const char* m_name = nullptr;
};

template <class T>
T GetSDataValue(const S_Data* variable, const T* fallback = nullptr) {
    return variable ? variable->Get<T>() : fallback ? *fallback : T();
}

}  // namespace StateTransition
