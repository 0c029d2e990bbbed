// CCharacterBehaviour: being struck.
#include <algorithm>

#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/Objects/Cheats/CCheatManager.h"
#include "game/Objects/Settings/CSettingsManager.h"
#include "game/ProgressTracking/CCutscenesTracker.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"
#include "game/System/toolkits/math/MathUtils.h"

namespace Characters {

static void TurnToward(CCharacterBehaviour& character, const NVec3& point) {
    NVec3 direction = point - character.GetNVecPos();
    direction.y = 0;
    direction.Normalize();
    if (direction != NVec3()) character.SetTargettingTurn(direction);
}

void CCharacterBehaviour::AnnounceHealth() {
    RWS::SendMsg(OnHealthChanged, this);
    SendMsgAbout(mMsgHealthChanged, this);
}

// Companions that no player holds neither lose a fight nor win it for him.
static float WeighDamage(const CCharacterBehaviour& victim, const DamageStruct& blow) {
    constexpr float kCompanionsShare = 0.15f;
    const bool isPlayer = victim.IsPlayer();
    float damage = blow.damage;
    if (!isPlayer && Cheats::CCheatManager::IsCheatActive(Cheats::ECheat_OneHitKill)) {
        damage = victim.GetCurrentHealth() + 1;
    }
    if (isPlayer && Cheats::CCheatManager::IsCheatActive(Cheats::ECheat_Invincibility)) return 0;
    if (!blow.p_attacker || blow.p_attacker->IsUnderControl()) return damage;
    if (isPlayer) return victim.IsUnderControl() ? damage : 0;
    return blow.p_attacker->IsPlayer() ? damage * kCompanionsShare : damage;
}

// An enemy turns to where the blow came from, and gives way to it.
static void Reel(CCharacterBehaviour& enemy, const DamageStruct& blow) {
    constexpr float kShoveSeconds = 1;
    TurnToward(enemy, blow.p_attacker ? blow.p_attacker->GetNVecPos() : blow.sourcePoint);
    Physics::CPhysicsCharacterController* body = enemy.GetPhysicsController();
    if (!body || blow.shovePush == NVec3()) return;
    const RwV3d velocity = blow.shovePush;
    body->DoFullPhysicsControl(kShoveSeconds, true);
    body->SetVelocity(&velocity);
}

void CCharacterBehaviour::HandleAttack(const NVec3& position, float damage, CAttackClass* attackClass,
                                       CCharacterBehaviour* attacker) {
    constexpr float kShortestDelay = 1 / 60.0f;
    const ProgressTracking::CCutscenesTracker* cutscenes = ProgressTracking::CCutscenesTracker::GetInstance();
    if ((cutscenes && cutscenes->IsInCutscene()) || !IsState(PlayState_Normal) || mCantBeHit) return;
    if (attacker && attacker->GetDamageDelay() > kShortestDelay) {
        mDelayedDamage = {attackClass, damage, attacker->GetDamageDelay()};
    } else {
        TakeAttack(damage, attackClass, false);
    }
    mLastAttackPos = position;
    OnHit();
}

float CCharacterBehaviour::GetDamageDelay() const { return mStateMachine->GetDamageDelay(); }

void CCharacterBehaviour::TakeAttack(float damage, CAttackClass*, bool) { ReceiveDamage({.damage = damage}); }

bool CCharacterBehaviour::CanTakeDamage(const DamageStruct&) {
    if (!CanDeflect()) return !GetInvincible();
    Set(mDoDeflectSDO, true);
    return false;
}

float CCharacterBehaviour::ReceiveDamage(const DamageStruct& damage) {
    CCharacterBehaviour* attacker = damage.p_attacker;
    if (attacker && attacker->m_characterType == m_characterType) return 0;
    DamageStruct blow = damage;
    blow.damage = WeighDamage(*this, damage);
    const float taken = CDamageReceiver::ReceiveDamage(blow);
    if (taken > 0) {
        if (m_characterType & E_CharacterFilter_Enemies) UpdateComboCountsForAttacker(blow);
        if (attacker && attacker->m_characterType & E_CharacterFilter_Enemies) {
            attacker->SetHitCounter(attacker->GetHitCounter() + 1);
        }
        if (m_pPlayerController) m_pPlayerController->OnDamageDealt(TruncToInt(taken));
    }
    if (blow.projectile && mp_aiController && !mp_aiController->IsPlayer()) mp_aiController->ClearConstraintOnShot();
    return taken;
}

void CCharacterBehaviour::OnDamage(const DamageStruct& damage) {
    const bool isEnemy = m_characterType == E_CharacterFilter_Enemy;
    if (!isEnemy && m_pPlayerController) {
        m_pPlayerController->UpdateHitPoints(GetCurrentHitPoints());
        m_pPlayerController->OnDamageReceived(TruncToInt(damage.damage));
    } else if (mp_aiController) {
        mp_aiController->SetAttacker(damage.p_attacker);
        if (isEnemy && !mp_aiController->IsPlayer()) Reel(*this, damage);
    }
    if (GetCurrentHitPoints() > 0) {
        DoFlinch(damage.flinchType);
    } else if (!mIsDead) {
        Set(mDyingSDO, true);
        SendMsgAbout(mMsgDeathStart, this);
        RWS::SendMsg(MsgCharacterIsDead, this);
    }
    if (damage.damage != 0) AnnounceHealth();
}

void CCharacterBehaviour::DoFlinch(eFlinchType type) {
    if (!mStateMachine->GetFlinchDisabled()) Set(mDoFlinchSDO, type == eFlinch_Normal);
    if (!mStateMachine->GetKnockbackDisabled()) Set(mDoKnockdownSDO, type == eFlinch_Knockdown);
    ClearBlockPush();
    if (type == eFlinch_SetFire) Set(mOnFireSDO, true);
}

void CCharacterBehaviour::UpdateComboCountsForAttacker(const DamageStruct& damage) {
    CCharacterBehaviour* attacker = damage.p_attacker;
    if (!attacker || !(damage.damage > 0)) return;
    const float full = Settings::CSettingsManager::GetValue(Settings::realHitCounterMaximum);
    attacker->SetHitCounter(std::min(full, attacker->GetHitCounter() + damage.hitCounterModifier * damage.damage));
}

void CCharacterBehaviour::SetBlockingHit(const NVec3* position) {
    mBeenHitGround = true;
    if (position) TurnToward(*this, *position);
}

void CCharacterBehaviour::SetHitPoints(float points) { SetHitPoints(TruncToInt(points)); }

void CCharacterBehaviour::SetHitPoints(int points) {
    CDamageReceiver::SetHitPoints(static_cast<float>(points));
    if (m_pPlayerController) m_pPlayerController->UpdateHitPoints(std::max(GetCurrentHitPoints(), 0));
    AnnounceHealth();
}

void CCharacterBehaviour::AddHealth(float points) { SetHitPoints(GetCurrentHealth() + points); }

}  // namespace Characters
