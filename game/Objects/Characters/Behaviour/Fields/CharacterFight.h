// What a character strikes with, and what it remembers of being struck.
#pragma once

#include "game/System/toolkits/math/NVec3.h"
#include "platform/rw/core/OwnedPtr.h"

namespace Combat {
class CCharacterCombatContext;
class CCombatSkeleton;
}  // namespace Combat

namespace Characters {

class CAttackClass;

struct CharacterFight {
    struct S_DelayedDamage {
        CAttackClass* attackClass = nullptr;
        float damage = 0;
        float timer = 0;  // seconds until it lands; 0: there is none
    };

    OwnedPtr<Combat::CCharacterCombatContext> m_combatContext;
    OwnedPtr<Combat::CCombatSkeleton> mpCombatSkeleton;
    CAttackClass* m_currentAttackClass = nullptr;

    S_DelayedDamage mDelayedDamage;
    NVec3 mLastAttackPos;
    bool mBeingHit = false;  // the name of its state begins with "BeenHit"
    bool mBeenHitGround = false, mBeenHitAir = false;
    bool mCantBeHit = false;
    bool m_ReceivingHealthFire = false;
};

}  // namespace Characters
