// The answer to a ray cast. Without a hit the object is null, and normal and position carry no meaning.
#pragma once

#include "platform/rw/math/RwTypes.h"

namespace Physics {

class CPhysicsObject;

struct SRayCastResult {
    CPhysicsObject* m_physicsObject = nullptr;
    RwV3d m_hitNormal, m_hitPosition;  // in the world
};

}  // namespace Physics
