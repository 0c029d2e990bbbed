// CCharacterBehaviour: its shots and lasers. Nothing leaves its hand yet.
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"

namespace Characters {

void CCharacterBehaviour::ThrowProjectile(const char*, bool, Weapons::FireEventArgs*) {}
void CCharacterBehaviour::ThrowProjectile(Effects::SFX_instance*, ProjectileEvent&, const char*) {}
void CCharacterBehaviour::ThrowProjectile2(Effects::SFX_type*, Effects::SFX_type*, const RwMatrix&, const NVec3&,
                                           const char*) {}
void CCharacterBehaviour::ThrowMultipleProjectiles(Weapons::FireEventArgs*) {}
void CCharacterBehaviour::DoRainingAttack(const char*, Weapons::RainingAttackArgs*) {}
void CCharacterBehaviour::FireRainingAttackProjectile(const NVec3&, const NVec3&, Effects::SFXManager*,
                                                      Weapons::RainingAttackArgs*) {}
void CCharacterBehaviour::ActivateLaser(bool, eFlinchType, float, float, int, uint32_t) {}

}  // namespace Characters
