// CCharacterBehaviour: dying, dropping what it has, and coming back. So far the dead lie where they fell.
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"

namespace Characters {

void CCharacterBehaviour::Suicide() { RegisterForDelete(); }
bool CCharacterBehaviour::UpdateDeathFade(float) { return false; }
void CCharacterBehaviour::StartResetAfterDeath(float) {}
void CCharacterBehaviour::UpdateResetAfterDeath(float) {}
void CCharacterBehaviour::ResetAfterDeath() {}
void CCharacterBehaviour::ThrowCollectedObjects(const NVec3&) {}
void CCharacterBehaviour::SpawnItemsWithRegisteredSpawners() {}
void CCharacterBehaviour::SpawnSpawnerItems(Spawning::CItemSpawner*, const NVec3&) {}

}  // namespace Characters
