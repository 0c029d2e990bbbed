// The resource "rwID_COMBATCOLLISION": the capsules that a skeleton strikes with.
#pragma once

#include <cstdint>
#include <vector>

#include "platform/rw/math/RwTypes.h"

struct RwCombatCapsule {
    int32_t b1 = 0, b2 = 0;  // the tags of the bones at its ends
    uint32_t weapon_id = 0;  // a mask
    float radius = 0;
    float length_modifier = 0;  // beyond each of the two bones
    RwV3d offset{};             // of its centre, along its own axes
};

struct RwCombatCollisionDef {
    std::vector<RwCombatCapsule> capsule_list;
};
