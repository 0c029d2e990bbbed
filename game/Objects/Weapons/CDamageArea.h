// An area that hurts whom it touches; the one who is touched tells it. None is made yet.
#pragma once

#include "game/Objects/Combat/CCollisionContext.h"
#include "game/System/Physics/CPhysicsObjectsHolder.h"

namespace Characters {
class CCharacterBehaviour;
}

namespace Weapons {

class CDamageArea : public Physics::CPhysicsObjectsHolder, public Combat::CCollisionContext {
public:
    void DoHit(Physics::CPhysicsObject* /*victimsBody*/, Characters::CCharacterBehaviour* /*victim*/,
               const RwV3d& /*position*/, const RwV3d& /*normal*/) {}
};

}  // namespace Weapons
