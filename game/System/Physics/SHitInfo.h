// One contact point as one of the two bodies sees it.
#pragma once

#include "platform/rw/math/RwTypes.h"

namespace Physics {

class CPhysicsObject;

struct SHitInfo {
    CPhysicsObject* m_mineCollObject = nullptr;  // who is told
    CPhysicsObject* m_otherCollObject = nullptr;
    RwV3d m_localMePt, m_globalMePt;        // where on this body: in its own space and in the world
    RwV3d m_localOtherPt, m_globalOtherPt;  // where on the other
    RwV3d m_norm;                           // from the other body towards this one
    float m_distance = 0;                   // negative when they overlap
};

}  // namespace Physics
