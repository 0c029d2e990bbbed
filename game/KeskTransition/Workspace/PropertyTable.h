// Reads a group's properties into members, whose C++ types say which property type is meant:
//
//     ReadProperties(group, {{"Damage", mDamage}, {"Projectile Type", name, kRequired}});
//
// A member stays as it is when the group lacks its property or has it with another type.
#pragma once

#include <initializer_list>
#include <type_traits>

#include "game/KeskTransition/Workspace/KeskPropertyGroup.h"

namespace StateTransition {

enum PropertyNeed { kOptional, kRequired };

struct PropertyRow {
    template <class T>
    PropertyRow(const char* name, T& member, PropertyNeed need = kOptional)
        : name(name), type(TypeOf<T>()), need(need), member(&member), store(Store<T>) {}

    const char* name;
    EKeskPropertyType type;
    PropertyNeed need;
    void* member;
    void (*store)(const KeskProperty& property, void* member);

private:
    template <class T>
    static constexpr EKeskPropertyType TypeOf() {
        if (std::is_same_v<T, float>) return EKESK_PropertyTypeFloat;
        if (std::is_same_v<T, bool>) return EKESK_PropertyTypeBoolean;
        if (std::is_same_v<T, const char*>) return EKESK_PropertyTypeText;
        return std::is_enum_v<T> ? EKESK_PropertyTypeEnum : EKESK_PropertyTypeInt;
    }
    template <class T>
    static void Store(const KeskProperty& property, void* member) {
        T& value = *static_cast<T*>(member);
        if constexpr (TypeOf<T>() == EKESK_PropertyTypeFloat) value = property.ValueAsFloat();
        if constexpr (TypeOf<T>() == EKESK_PropertyTypeBoolean) value = property.ValueAsBool();
        if constexpr (TypeOf<T>() == EKESK_PropertyTypeText) value = property.ValueAsText();
        if constexpr (TypeOf<T>() == EKESK_PropertyTypeInt) value = static_cast<T>(property.ValueAsInt());
        if constexpr (TypeOf<T>() == EKESK_PropertyTypeEnum) {
            static_assert(
                requires { T{0}; }, "a file may hold any number: the enumeration needs an underlying type");
            value = static_cast<T>(property.ValueAsEnum());
        }
    }
};

// False, with a report, when a required property is missing.
bool ReadProperties(const KeskPropertyGroup& group, std::initializer_list<PropertyRow> rows);

}  // namespace StateTransition
