// Bullet's world, set up for the game: what may collide, and how contacts are shaped before they are solved.
#pragma once

#include "BulletCollision/CollisionDispatch/btGhostObject.h"
#include "btBulletDynamicsCommon.h"
#include "game/System/Physics/RwBulletDebugDrawer.h"

namespace Physics {

class CPhysicsObject;

// The wrapper is every collision object's user pointer.
inline CPhysicsObject* GetPhysicsObject(const btCollisionObject* object) {
    return static_cast<CPhysicsObject*>(object->getUserPointer());
}

// Leaves the other flags as they are.
inline void SetCollisionFlag(btCollisionObject& object, int flag, bool on) {
    const int flags = object.getCollisionFlags();
    object.setCollisionFlags(on ? flags | flag : flags & ~flag);
}

// Asked for each pair that comes near, again and again while it is refused.
class CustomOverlapFilterCallback : public btOverlapFilterCallback {
public:
    bool needBroadphaseCollision(btBroadphaseProxy* proxy0, btBroadphaseProxy* proxy1) const override;
};

struct BulletWorld {
    BulletWorld();

    // Nothing is left of what was in an emptied world: a level plays the same, to the bit, whatever came before it.
    void ForgetIfEmpty();

    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btGhostPairCallback ghostPairs;
    CustomOverlapFilterCallback filter;
    RwBulletDebugDrawer drawer;
    btDiscreteDynamicsWorld world{&dispatcher, &broadphase, &solver, &configuration};
};

// All that Bullet allocates comes from the memory handler. To be called before the first Bullet object is made.
void InstallBulletAllocator();

}  // namespace Physics
