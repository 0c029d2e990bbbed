// CCharacterBehaviour: striking. Its blows touch nobody yet.
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Combat/CCombatSkeleton.h"

namespace Characters {

void CCharacterBehaviour::DoSuperAttack() {
    Set(mDoAttackSuperSDO, true);
    SetHitCounter(0);
}

void CCharacterBehaviour::DoAttackProjectile() {
    if (GetAttackType() == eAtk_None) Set(mDoAttackProjectileSDO, true);
}

int CCharacterBehaviour::GetAttackType() const { return Get<int>(mStateMachine.mAttackTypeSDO); }
bool CCharacterBehaviour::GetAttackWindowOpen() const { return IsSet(mStateMachine.mAttackWindowSDO); }
CAttackClass* CCharacterBehaviour::GetCurrentAttackClass() { return m_currentAttackClass; }

void CCharacterBehaviour::AddCombatCollision(const RWS::CResource*, const char*, const char*) {}

void CCharacterBehaviour::EnableCombatSkeleton(bool enable) {
    if (mpCombatSkeleton) mpCombatSkeleton->EnableCombatSkeleton(enable);
}

void CCharacterBehaviour::UpdateCombatSkeleton() {
    if (mpCombatSkeleton) mpCombatSkeleton->UpdateCombatSkeleton();
}

void CCharacterBehaviour::DisposeCombatSkeleton() {
    EnableCombatSkeleton(false);
    mpCombatSkeleton.reset();
}

void CCharacterBehaviour::SetHitCounter(float count) { Set(m_hitCounterSDO, count); }
float CCharacterBehaviour::GetHitCounter() const { return Get<float>(m_hitCounterSDO); }
float CCharacterBehaviour::GetHitCounterModifier() const { return Get<float>(m_hitCountModifierSDO); }
bool CCharacterBehaviour::GetSpecialAttackReady() const { return false; }
void CCharacterBehaviour::OnKilled(RWS::CEventHandler*) {}
void CCharacterBehaviour::HandleAnimEvent(const char*, float, float, float) {}
void CCharacterBehaviour::HandleRangeDamageEvent(Weapons::sRangeDamageArea_Info&) {}

}  // namespace Characters
