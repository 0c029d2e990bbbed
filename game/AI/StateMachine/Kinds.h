// A table that says which class of event or condition the type of a property group stands for.
#pragma once

#include <cstddef>
#include <type_traits>

#include "game/KeskTransition/Workspace/KeskPropertyGroup.h"

namespace AI {

template <class Base>
struct Kind {
    const char* type;
    Base* (*make)(const KeskPropertyGroup& group);
};

template <class Base, class Class>
Base* Make(const KeskPropertyGroup& group) {
    if constexpr (std::is_default_constructible_v<Class>) {
        return new Class;
    } else {
        return new Class(group);
    }
}

// Null for a type that isn't in the table.
template <class Base, size_t n>
Base* MakeOfKind(const Kind<Base> (&kinds)[n], const KeskPropertyGroup& group) {
    for (const auto& [type, make] : kinds) {
        if (group.IsType(type)) return make(group);
    }
    return nullptr;
}

}  // namespace AI
