// Describes a short-lived sphere, ring or moving column that hurts whom it touches.
#pragma once

#include "game/AI/Rand.h"
#include "game/Objects/Combat/DamageStruct.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"

namespace Characters {
class CAttackClass;
}

namespace Weapons {

enum eDamageZoneType : uint32_t {
    RangeDamage_StaticSphere,
    RangeDamage_DynamicSphere,
    RangeDamage_Torus,
    RangeDamage_MovingCyl,
};
enum eDamageZoneTarget : uint32_t { RangeTarget_Player, RangeTarget_Enemy, RangeTarget_All };
enum eRangeAttackFlags : uint32_t {
    RangeAttack_None = 0,
    RangeAttack_Flinch = 0x1,
    RangeAttack_KnockDown = 0x2,
    RangeAttack_ImperviousDamage = 0x4,
    RangeAttack_FireDamage = 0x8,
    RangeAttack_Poisoning = 0x10,
};

struct sRangeDamageArea_Info {
    void SetFlag(eRangeAttackFlags flag) { m_AttackFlags |= flag; }
    void SetFlinchType(Characters::eFlinchType type) {
        if (type == Characters::eFlinch_Normal) SetFlag(RangeAttack_Flinch);
        if (type == Characters::eFlinch_Knockdown) SetFlag(RangeAttack_KnockDown);
        if (type == Characters::eFlinch_SetFire) SetFlag(RangeAttack_FireDamage);
        m_knockdownChance = type == Characters::eFlinch_Knockdown ? 1 : 0;
    }
    bool IsFireDamage() const { return m_AttackFlags & RangeAttack_FireDamage; }
    float GetCurrentDamage() const { return m_CurrentDamage; }
    float GetDamageAmount(bool withRandom) const {
        return m_DamageAmount + (withRandom ? AI::frand(0, m_RandomDamageAmount) : 0);
    }

    RwV3d m_Pos = {};  // the centre; of a column, its base
    float m_fRadius = 0;
    float m_fMaxRadius = -1;  // 0 or less: no limit
    float m_fExpPerSec = 0;
    float m_fInnerRadius = 0;  // of a ring
    float m_fHalfHeight = 0;   // of a column
    float m_DamageAmount = 0, m_RandomDamageAmount = 0, m_ImperviousDamageAmount = 0, m_FireDamageAmount = 0;
    float m_LifeTime = 0;  // seconds left
    float m_knockdownChance = 0, m_knockdownDuration = 0;
    float m_HitCounterModifier = 1;
    bool m_slowDown = false, m_Persistent = false, m_Distortion = false;
    RwV3d m_Velocity = {};  // of a column
    float m_CurrentDamage = 0, m_ImperviousCurrentDamage = 0, m_FireCurrentDamage = 0;
    eDamageZoneType m_ZoneType = RangeDamage_StaticSphere;
    eDamageZoneTarget m_Target = RangeTarget_Player;
    uint32_t m_AttackFlags = RangeAttack_None;
    Characters::CAttackClass* m_attackClass = nullptr;  // only carried: its table may go before the area
    RWS::WeakPtr<Characters::CCharacterBehaviour> m_attacker;
};

}  // namespace Weapons
