// CCharacterBehaviour: what comes of touching others. Nothing yet.
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"

namespace Characters {

void CCharacterBehaviour::OnHit(const Physics::SHitInfo&) {}

}  // namespace Characters
