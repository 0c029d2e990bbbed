// CCharacterBehaviour: being struck. So far it only loses hit points.
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/System/toolkits/math/MathUtils.h"

namespace Characters {

void CCharacterBehaviour::HandleAttack(const NVec3&, float, CAttackClass*, CCharacterBehaviour*) {}
void CCharacterBehaviour::TakeAttack(float damage, CAttackClass*, bool) { ReceiveDamage({.damage = damage}); }
bool CCharacterBehaviour::CanTakeDamage(const DamageStruct&) { return !GetInvincible(); }
float CCharacterBehaviour::ReceiveDamage(const DamageStruct& damage) { return CDamageReceiver::ReceiveDamage(damage); }
void CCharacterBehaviour::OnDamage(const DamageStruct&) {}
void CCharacterBehaviour::DoFlinch(eFlinchType) {}
void CCharacterBehaviour::UpdateComboCountsForAttacker(const DamageStruct&) {}
void CCharacterBehaviour::SetBlockingHit(const NVec3*) {}

void CCharacterBehaviour::SetHitPoints(float points) { SetHitPoints(TruncToInt(points)); }
void CCharacterBehaviour::SetHitPoints(int points) { CDamageReceiver::SetHitPoints(static_cast<float>(points)); }
void CCharacterBehaviour::AddHealth(float points) { SetHitPoints(GetCurrentHealth() + points); }

}  // namespace Characters
