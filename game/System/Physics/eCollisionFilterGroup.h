// Who may collide with whom: every body has one group and a mask of the groups that it meets. Both bodies must agree.
#pragma once

#include <cstdint>

namespace Physics {

enum eCollisionFilterGroup : int16_t {
    eCollisionFilterDefault = 0x1,  // loose bodies; they never block a character's way
    eCollisionFilterStatic = 0x2,
    eCollisionFilterKinematic = 0x4,
    eCollisionFilterDebris = 0x8,
    eCollisionFilterSensorTrigger = 0x10,
    eCollisionFilterCharacter = 0x20,
    eCollisionFilterCombat = 0x40,
    eCollisionFilterWater = 0x80,
    eCollisionFilterProjectile = 0x100,
    eCollisionFilterCustom01 = 0x200,

    // Masks only, never a body's own group.
    eCollisionFilterAllButCombat = 0x3F,
    eCollisionFilterAll = 0x7F,
};

}  // namespace Physics
