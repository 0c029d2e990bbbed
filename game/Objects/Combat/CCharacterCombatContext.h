// The attack that a character or a projectile has open: what it deals, and whom it has hit already.
//
// While it is active, each contact with a receiver is one hit, once for each receiver until the list is emptied.
#pragma once

#include <vector>

#include "game/Objects/Combat/CCollisionContext.h"
#include "game/Objects/Combat/DamageStruct.h"

namespace Combat {

class CDamageReceiver;

class CCharacterCombatContext final : public CCollisionContext {
public:
    void SetParent(Characters::CCharacterBehaviour* character) { m_parentChar = character; }
    Characters::CCharacterBehaviour* GetParent() const { return m_parentChar; }

    void SetActive(bool active) {
        ClearHitList();
        m_isActive = active;
    }
    bool IsActive() const { return m_isActive; }
    void ClearHitList() { m_hitDamageReceivers.clear(); }

    float GetDamage() const { return m_damage; }
    void SetDamage(float damage) { m_damage = damage; }
    void SetDamageFlinchType(Characters::eFlinchType type) { m_damageFlinchType = type; }
    void SetShoveSpeed(float speed) { m_shoveSpeed = speed; }
    void SetHitEffectOverride(const char* name) { m_pHitEffectOverride = name; }  // stays the caller's
    void SetProjectile(bool projectile) { m_projectile = projectile; }

private:
    Characters::CCharacterBehaviour* m_parentChar = nullptr;
    std::vector<const CDamageReceiver*> m_hitDamageReceivers;
    Characters::eFlinchType m_damageFlinchType = Characters::eFlinch_None;
    float m_shoveSpeed = 0, m_damage = 0;
    bool m_isActive = false, m_projectile = false;
    const char* m_pHitEffectOverride = nullptr;
};

}  // namespace Combat
