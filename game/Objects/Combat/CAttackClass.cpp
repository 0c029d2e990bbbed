/*
 * Holds the figures of one kind of attack and turns them into a damage area when it is used.
 * GetRangeDamage creates the area's description on first use, NormalizeSetup passes the figures on
 * to it, and StartAttack reaches CreateDamageArea, which fills in place and damage and hands it to
 * the range damage manager. The description points back to its attack class, which each way of
 * making one has to keep right.
 */
#include "game/Objects/Combat/CAttackClass.h"

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Weapons/CRangeDamageManager.h"

namespace Characters {

CAttackClass::CAttackClass(const char* name, EDamageType type, EDamageFilter filter, float damage,
                           float knockDownChance, bool canIgnite)
    : m_damageType(type),
      m_randomDamageFilter(filter),
      m_damage(damage),
      m_knockDownChance(knockDownChance),
      m_canIgnite(canIgnite) {
    SetClassName(name);
}

CAttackClass::CAttackClass(const CAttackClass& other)
    : CAttackClass(other.GetClassName(), other.m_damageType, other.m_randomDamageFilter, other.m_damage,
                   other.m_knockDownChance, other.m_canIgnite) {
    m_randomDamage = other.m_randomDamage;
    m_rangeAttack = other.m_rangeAttack;
    // The copied description still points to the other class, which may end before this one.
    if (m_rangeAttack) m_rangeAttack->m_attackClass = this;
}

void CAttackClass::Clear() {
    m_attackClass.clear();
    m_rangeAttack.reset();
    m_damageType = dtInvalid;
    m_damage = m_knockDownChance = 0;
    m_canIgnite = false;
}

float CAttackClass::GetDamage(bool withRandom) const {
    return m_damage + (withRandom ? AI::frand(0, m_randomDamage) : 0);
}

// The pointer leads into this object: it holds until Clear or the end of the class, and later
// calls give the same description.
Weapons::sRangeDamageArea_Info* CAttackClass::GetRangeDamage() {
    if (!m_rangeAttack) {
        m_rangeAttack.emplace();
        m_rangeAttack->m_attackClass = this;
        m_rangeAttack->m_Persistent = true;
    }
    return &*m_rangeAttack;
}

void CAttackClass::NormalizeSetup() {
    if (!m_rangeAttack) return;
    m_rangeAttack->m_knockdownChance = m_knockDownChance;
    // One random roll, fixed here. CreateDamageArea replaces it with the plain damage and passes
    // the random part separately.
    m_rangeAttack->m_DamageAmount = GetDamage(true);
    if (m_knockDownChance > 0) m_rangeAttack->SetFlag(Weapons::RangeAttack_KnockDown);
}

int CAttackClass::CreateDamageArea(const RwV3d& position, float multiplier) const {
    RWS_ASSERT(multiplier > 0, "damage multiplier must be a positive value");
    if (!m_rangeAttack) return kNoArea;
    m_rangeAttack->m_Pos = position;
    // The multiplier applies to the fixed damage only: 10 with 1.5 gives 15, while the random part
    // on the next line stays as it was set.
    m_rangeAttack->m_DamageAmount = multiplier * m_damage;
    m_rangeAttack->m_RandomDamageAmount = m_randomDamage;
    return Weapons::CRangeDamageManager::CreateDamageArea(*m_rangeAttack, nullptr);
}

int CAttackClass::StartAttack(const RwV3d& position, CCharacterBehaviour* attacker, float multiplier) const {
    // The attacker is told even if the class opens no area. It gets a pointer to this object, so
    // the class must outlive that use.
    if (attacker) attacker->SetAttackClass(const_cast<CAttackClass*>(this));
    return m_rangeAttack ? CreateDamageArea(position, multiplier) : kNoArea;
}

}  // namespace Characters
