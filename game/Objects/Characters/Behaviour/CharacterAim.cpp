// CCharacterBehaviour: finding a target. It finds none yet.
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"

namespace Characters {

bool CCharacterBehaviour::GetAttackTargetTurn(NVec3&) const { return false; }
void CCharacterBehaviour::UpdateProjTarget() {}
bool CCharacterBehaviour::IsInProjTargetCone(const NVec3&) const { return false; }

}  // namespace Characters
