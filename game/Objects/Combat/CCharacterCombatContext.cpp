/*
 * Turns a contact with a damage receiver into at most one hit for each activation. PerformAttack
 * sifts out contacts that don't count, notes the receiver, and then shows the effect, deals the
 * damage, and reports a kill if this hit was the last. The list of receivers and the active flag
 * carry the state between contacts. The parent is held weakly, so it is asked for anew at each
 * attack.
 */
#include "game/Objects/Combat/CCharacterCombatContext.h"

#include <algorithm>

#include "game/AI/StateMachine/CStateMachine.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/Objects/Characters/Controllers/CAIController.h"

namespace Combat {

static void CountHitInMind(RWS::CEventHandler* victim) {
    const Characters::CCharacterBehaviour* character = Characters::AskForCharacter(victim);
    const Characters::CAIController* controller = character ? character->GetAIController() : nullptr;
    AI::CStateMachine* mind = controller ? controller->GetStateMachine() : nullptr;
    // Counts from 0 if the variable isn't there yet. Victims that aren't characters, or have no AI
    // controller or state machine, are left out.
    if (mind) mind->SetVariable(AI::sc_varNameBeenHitCount, mind->GetVariable(AI::sc_varNameBeenHitCount, 0) + 1);
}

void CCharacterCombatContext::SetParent(Characters::CCharacterBehaviour* character) { m_parentChar = character; }

bool CCharacterCombatContext::HasHit(const CDamageReceiver* receiver) const {
    return std::ranges::find(m_hitDamageReceivers, receiver) != m_hitDamageReceivers.end();
}

bool CCharacterCombatContext::PerformAttack(CDamageReceiver* receiver, const RwV3d& position, const RwV3d& direction) {
    // The parent is tested first because the modifier is read from it.
    return m_parentChar && PerformAttack(receiver, position, direction, m_parentChar->GetHitCounterModifier());
}

bool CCharacterCombatContext::PerformAttack(CDamageReceiver* receiver, const RwV3d& position, const RwV3d& direction,
                                            float hitCounterModifier) {
    Characters::CCharacterBehaviour* attacker = GetParent();
    // An invincible receiver isn't noted, so the same attack can still hit it once its
    // invincibility is over.
    if (!m_isActive || !attacker || HasHit(receiver) || receiver->GetInvincible()) return false;
    // Noted before the filter is asked, so a filtered receiver uses up its hit too: this contact
    // gives true, the next one false.
    AddHit(receiver);
    if (!receiver->PassesFilter(attacker->GetCharacterType(), Characters::E_CharacterFilterContextCombat)) return true;
    attacker->CreateHitEffect(&position, &direction, false, ChooseHitEffect(*receiver));

    // Must be read before the damage. Together with the test below it reports a kill only when
    // this hit takes the points to 0; one who was at 0 already isn't killed twice.
    const bool lived = receiver->GetCurrentHitPoints() != 0;
    receiver->ReceiveDamage({.damage = m_damage,
                             .hitCounterModifier = hitCounterModifier,
                             .flinchType = m_damageFlinchType,
                             .p_attacker = attacker,
                             .shovePush = attacker->GetForward() * m_shoveSpeed,
                             .projectile = m_projectile});
    RWS::CEventHandler* victim = receiver->GetEventHandler();
    CountHitInMind(victim);
    if (lived && receiver->GetCurrentHitPoints() == 0) {
        Characters::EnemyKilledParams kill{attacker, victim};
        RWS::SendMsg(Characters::OnEnemyKilled, &kill);
        attacker->OnKilled(victim);
    }
    return true;
}

const char* CCharacterCombatContext::ChooseHitEffect(const CDamageReceiver& receiver) const {
    // The attack's own effect goes before the receiver's. Null and empty names are both passed
    // over, so an empty override means none.
    for (const char* name : {m_pHitEffectOverride, receiver.GetHitEffect()}) {
        if (name && *name) return name;
    }
    return "Hit_FX.rws";
}

}  // namespace Combat
