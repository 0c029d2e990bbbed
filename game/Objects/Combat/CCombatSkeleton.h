// The capsules that follow a character's bones and strike for it. There are none yet.
#pragma once

#include <cstdint>

namespace Combat {

class CCombatSkeleton {
public:
    void SetActiveWeapon(uint32_t /*mask*/) {}
    void EnableCombatSkeleton(bool) {}
    void UpdateCombatSkeleton() {}
};

}  // namespace Combat
