// The mix-in of everything that can be hurt: hit points, and who may take them.
//
// Decisions go by whole hit points, rounded up: with 0.4 left, one still lives. The owner hands on its packet.
#pragma once

#include "game/Objects/Characters/CCharacterFilter.h"
#include "game/Objects/Combat/DamageStruct.h"
#include "game/QuorveFrameWork/Messages/CEventId.h"

namespace Combat {

class CDamageReceiver : public Characters::CCharacterFilter {
public:
    explicit CDamageReceiver(RWS::CEventHandler* owner) : mp_eventHandler(owner) {}

    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    virtual bool CanTakeDamage(const DamageStruct& damage);
    virtual float ReceiveDamage(const DamageStruct& damage);  // the hit points taken
    virtual void OnDamage(const DamageStruct& damage) = 0;    // after some were
    virtual void SetHitPoints(float points);                  // never more than it began with

    int GetCurrentHitPoints() const;
    int GetStartHitPoints() const;
    bool GetInvincible() const { return m_invincible; }
    void SetInvincible(bool invincible) { m_invincible = invincible; }
    void SetDamageModifier(float factor) { m_damageModifier = factor; }
    const char* GetHitEffect() const { return m_hitEffectName; }  // null: none of its own
    RWS::CEventHandler* GetEventHandler() const { return mp_eventHandler; }

private:
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CDamageReceiver> kAttributes;

    bool m_invincible = false;
    const char* m_hitEffectName = nullptr;
    float m_currentHitPoints = 0, m_startHitPoints = 0;
    float m_damageModifier = 1;
    RWS::CEventHandler* mp_eventHandler;
    RWS::CEventId mOnRecieveDamage[4];  // by the kind of flinch; they carry the attacker
};

}  // namespace Combat
