// Bullet's world, set up for the game: what may collide, and how contacts are shaped before they are solved.
#pragma once

#include "BulletCollision/CollisionDispatch/btGhostObject.h"
#include "btBulletDynamicsCommon.h"
#include "game/System/Physics/Drawing/RwBulletDebugDrawer.h"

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

// Tells both objects of each point. untilRefused: no more of them once an object has answered false.
void ReportContacts(const btPersistentManifold& manifold, bool untilRefused);

// Asked for each pair that comes near, again and again while it is refused.
class CustomOverlapFilterCallback : public btOverlapFilterCallback {
public:
    bool needBroadphaseCollision(btBroadphaseProxy* proxy0, btBroadphaseProxy* proxy1) const override;
};

inline bool IsStill(const btRigidBody& body) {
    return body.getLinearVelocity().fuzzyZero() && body.getAngularVelocity().fuzzyZero();
}

// Casts rays without allocating anything. Bullet's own takes a block for each ray where it was built for several
// threads.
class RayBroadphase : public btDbvtBroadphase {
    void rayTest(const btVector3& from, const btVector3& to, btBroadphaseRayCallback& callback,
                 const btVector3& aabbMin, const btVector3& aabbMax) override;
};

// Lets things sleep on fixed bodies that stand still. Bullet keeps awake whatever touches a kinematic body, and in what
// never sleeps rounding errors add up until a pile of crates falls over.
class RestingWorld : public btDiscreteDynamicsWorld {
public:
    using btDiscreteDynamicsWorld::btDiscreteDynamicsWorld;

private:
    void solveConstraints(btContactSolverInfo& info) override;
    void debugDrawObject(const btTransform& place, const btCollisionShape* shape, const btVector3& color) override;
};

struct BulletWorld {
    BulletWorld();

    // Nothing is left of what was in an emptied world: a level plays the same, to the bit, whatever came before it.
    void ForgetIfEmpty();

    btDefaultCollisionConfiguration m_collisionConfiguration;
    btCollisionDispatcher m_dispatcher{&m_collisionConfiguration};
    RayBroadphase m_broadphase;
    btSequentialImpulseConstraintSolver m_solver;
    btGhostPairCallback m_ghostPairs;
    CustomOverlapFilterCallback m_filter;
    RwBulletDebugDrawer m_drawer;
    RestingWorld m_dynamicsWorld{&m_dispatcher, &m_broadphase, &m_solver, &m_collisionConfiguration};
};

// All that Bullet allocates comes from the memory handler. To be called before the first Bullet object is made.
void InstallBulletAllocator();

}  // namespace Physics
