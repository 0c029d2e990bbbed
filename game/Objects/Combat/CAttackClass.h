// A named kind of attack: its damage, and the area that it opens if it is an area attack. One row of the attacks table.
#pragma once

#include <optional>
#include <string>

#include "game/Objects/Weapons/sRangeDamageArea_Info.h"

class CAITarget;

namespace Characters {

enum EDamageType { dtBrown, dtRed, dtBlue, dtGreen, dtInvalid };
enum EDamageFilter { dfDurnholt, dfEnemies, dfNone };  // for which side the random damage is meant

class CAttackClass {
public:
    static constexpr int kNoArea = -1;

    CAttackClass() = default;
    CAttackClass(const char* name, EDamageType type, EDamageFilter filter, float damage, float knockDownChance,
                 bool canIgnite);
    CAttackClass(const CAttackClass& other);
    CAttackClass& operator=(const CAttackClass&) = delete;
    void Clear();  // all but the random damage and its filter

    const char* GetClassName() const { return m_attackClass.empty() ? nullptr : m_attackClass.c_str(); }
    float GetDamage(bool withRandom) const;
    EDamageType GetDamageType() const { return m_damageType; }
    EDamageFilter GetRandomDamageFilter() const { return m_randomDamageFilter; }
    bool CanIgnite() const { return m_canIgnite; }
    bool GetIsProjectile() const { return false; }
    bool ReceivesRandomAttack(const CAITarget*) const { return true; }

    void SetClassName(const char* name) { m_attackClass = name ? name : ""; }
    void SetDamageType(EDamageType type) { m_damageType = type; }
    void SetDamage(float damage) { m_damage = damage; }
    void SetRandomDamage(float most) { m_randomDamage = most; }
    void SetRandomDamageFilter(EDamageFilter filter) { m_randomDamageFilter = filter; }
    void SetKnockDownChance(float chance) { m_knockDownChance = chance; }
    void SetCanIgnite(bool canIgnite) { m_canIgnite = canIgnite; }

    Weapons::sRangeDamageArea_Info* GetRangeDamage();  // asking makes it an area attack
    void NormalizeSetup();                             // once all is set: tells the area

    // These give the slot of the area that they have opened, or kNoArea. Only the first StartAttack tells the attacker.
    int CreateDamageArea(const RwV3d& position, float multiplier) const;
    int StartAttack(const RwV3d& position, CCharacterBehaviour* attacker, float multiplier) const;
    int StartAttack(CCharacterBehaviour* /*target*/, const RwV3d& position, CCharacterBehaviour*,
                    float multiplier) const {
        return StartAttack(position, nullptr, multiplier);
    }
    int StartAttack(CAITarget*, const RwV3d& position, CCharacterBehaviour*, float multiplier) const {
        return StartAttack(position, nullptr, multiplier);
    }

private:
    std::string m_attackClass;
    EDamageType m_damageType = dtInvalid;
    EDamageFilter m_randomDamageFilter = dfNone;
    float m_damage = 0, m_knockDownChance = 0, m_randomDamage = 0;
    bool m_canIgnite = false;
    mutable std::optional<Weapons::sRangeDamageArea_Info> m_rangeAttack;  // keeps the place and damage of its last use
};

}  // namespace Characters
