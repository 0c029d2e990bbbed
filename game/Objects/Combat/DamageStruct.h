// One blow, on its way from whatever deals it to whatever takes it.
#pragma once

#include <cstdint>

#include "game/System/toolkits/math/NVec3.h"

namespace Characters {

class CCharacterBehaviour;

// State graphs and level data hold these numbers.
enum eFlinchType : uint32_t { eFlinch_None, eFlinch_Normal, eFlinch_Knockdown, eFlinch_SetFire };

}  // namespace Characters

// The values of a state graph's variable "AttackType".
enum eAttackType : int { eAtk_None, eAtk_Melee, eAtk_Projectile, eAtk_Super, eAtk_Signature };

struct DamageStruct {
    float damage = 0;              // hit points, before the receiver's multiplier
    float hitCounterModifier = 1;  // its weight in the attacker's hit counter
    Characters::eFlinchType flinchType = Characters::eFlinch_None;
    Characters::CCharacterBehaviour* p_attacker = nullptr;
    NVec3 sourcePoint{};  // where it came from when there is no attacker
    NVec3 shovePush{};    // a velocity
    bool projectile = false;
};
