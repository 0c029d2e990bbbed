// The attack that a character or a projectile has open: what it deals, and whom it has hit already.
//
// While it is active, each contact with a receiver is one hit, once for each receiver until the list is emptied.
// Without a living parent it hits nobody.
#pragma once

#include <vector>

#include "game/Objects/Combat/CCollisionContext.h"
#include "game/Objects/Combat/DamageStruct.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"

namespace Combat {

class CDamageReceiver;

class CCharacterCombatContext final : public CCollisionContext {
public:
    void SetParent(Characters::CCharacterBehaviour* character);
    Characters::CCharacterBehaviour* GetParent() const { return m_parentChar.GetNativePointer(); }

    void SetActive(bool active) {
        ClearHitList();
        m_isActive = active;
    }
    bool IsActive() const { return m_isActive; }
    void ClearHitList() { m_hitDamageReceivers.clear(); }
    bool HasHit(const CDamageReceiver* receiver) const;
    void AddHit(const CDamageReceiver* receiver) { m_hitDamageReceivers.push_back(receiver); }

    // True when the contact counts as this receiver's hit, also when its filter keeps the harm away.
    bool PerformAttack(CDamageReceiver* receiver, const RwV3d& position, const RwV3d& direction,
                       float hitCounterModifier);
    bool PerformAttack(CDamageReceiver* receiver, const RwV3d& position, const RwV3d& direction);  // the parent's

    float GetDamage() const { return m_damage; }
    void SetDamage(float damage) { m_damage = damage; }
    void SetDamageFlinchType(Characters::eFlinchType type) { m_damageFlinchType = type; }
    void SetShoveSpeed(float speed) { m_shoveSpeed = speed; }
    void SetHitEffectOverride(const char* name) { m_pHitEffectOverride = name; }  // stays the caller's
    void SetProjectile(bool projectile) { m_projectile = projectile; }

private:
    const char* ChooseHitEffect(const CDamageReceiver& receiver) const;

    RWS::WeakPtr<Characters::CCharacterBehaviour> m_parentChar;
    std::vector<const CDamageReceiver*> m_hitDamageReceivers;  // only compared: they may be gone
    Characters::eFlinchType m_damageFlinchType = Characters::eFlinch_None;
    float m_shoveSpeed = 0, m_damage = 0;
    bool m_isActive = false, m_projectile = false;
    const char* m_pHitEffectOverride = nullptr;
};

}  // namespace Combat
