#include "game/Objects/Animation/CSimpleAnimation.h"

#include <cstring>

const char* CSimpleAnimation::GetStateName(const char* resourceName) {
    const char* separator = resourceName ? std::strpbrk(resourceName, "@+") : nullptr;
    return separator ? separator + 1 : "DefaultState";
}
