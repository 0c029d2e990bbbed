#include "game/System/Physics/BulletWorld.h"

#include "BulletCollision/CollisionDispatch/btInternalEdgeUtility.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/System/Core/Debug.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/CPhysicsObject.h"
#include "game/System/Physics/CPhysicsObjectsHolder.h"

namespace Physics {

namespace {

void* BulletMalloc(size_t size) { return MemRedirect_Alloc(size, 0); }
void BulletFree(void* block) { MemRedirect_Free(block); }

// The end of each fixed step: solver and motion are through.
void OurInternalStepCB(btDynamicsWorld*, btScalar seconds) {
    static SPhysicsUpdateData data;
    data.m_timeStep = seconds;
    RWS::SendMsg(iMsgPhysicsTick, &data);
    CBulletPhysics::GetInstance()->OnTick(data);
    RWS::SendMsg(iMsgPhysicsPostTick);
}

void TweakBulletContacts(btPersistentManifold& manifold) {
    CPhysicsObject* a = GetPhysicsObject(manifold.getBody0());
    CPhysicsObject* b = GetPhysicsObject(manifold.getBody1());
    if (!a || !b) return;
    for (int i = 0; i < manifold.getNumContacts(); ++i) {
        btManifoldPoint& point = manifold.getContactPoint(i);
        a->TweakContact(&point, b, false);
        b->TweakContact(&point, a, true);
    }
}

// A compound has several, and a result names only the last.
void ForAllManifolds(btCollisionAlgorithm& algorithm, void (*function)(btPersistentManifold&)) {
    static btManifoldArray manifolds;
    manifolds.resize(0);
    algorithm.getAllContactManifolds(manifolds);
    for (int i = 0; i < manifolds.size(); ++i) function(*manifolds[i]);
}

// Bullet's own near callback, and then the objects' say in the contacts.
void BulletNearCB(btBroadphasePair& pair, btCollisionDispatcher& dispatcher, const btDispatcherInfo& info) {
    auto* a = static_cast<btCollisionObject*>(pair.m_pProxy0->m_clientObject);
    auto* b = static_cast<btCollisionObject*>(pair.m_pProxy1->m_clientObject);
    if (!dispatcher.needsCollision(a, b)) return;
    const btCollisionObjectWrapper wrapperA(nullptr, a->getCollisionShape(), a, a->getWorldTransform(), -1, -1);
    const btCollisionObjectWrapper wrapperB(nullptr, b->getCollisionShape(), b, b->getWorldTransform(), -1, -1);
    if (!pair.m_algorithm) {
        pair.m_algorithm = dispatcher.findAlgorithm(&wrapperA, &wrapperB, nullptr, BT_CONTACT_POINT_ALGORITHMS);
    }
    if (!pair.m_algorithm) return;
    // Nothing pushes a body out of a sensor: behind it, old points would look like an ever deeper touch.
    if (!a->hasContactResponse() || !b->hasContactResponse()) {
        ForAllManifolds(*pair.m_algorithm, [](btPersistentManifold& manifold) { manifold.clearManifold(); });
    }
    btManifoldResult result(&wrapperA, &wrapperB);
    pair.m_algorithm->processCollision(&wrapperA, &wrapperB, info, &result);
    ForAllManifolds(*pair.m_algorithm, TweakBulletContacts);
}

// Contacts with the world's triangles: as if they were one smooth surface, without friction or bounce.
bool CustomMaterialCombinerCallback(btManifoldPoint& point, const btCollisionObjectWrapper* a, int partA, int indexA,
                                    const btCollisionObjectWrapper* b, int partB, int indexB) {
    if (b->getCollisionShape()->getShapeType() == TRIANGLE_SHAPE_PROXYTYPE) {
        btAdjustInternalEdgeContacts(point, b, a, partB, indexB);
    } else {
        btAdjustInternalEdgeContacts(point, a, b, partA, indexA);
    }
    point.m_combinedFriction = 0;
    point.m_combinedRestitution = 0;
    return true;
}

}  // namespace

bool CustomOverlapFilterCallback::needBroadphaseCollision(btBroadphaseProxy* proxy0, btBroadphaseProxy* proxy1) const {
    if (!(proxy0->m_collisionFilterGroup & proxy1->m_collisionFilterMask) ||
        !(proxy1->m_collisionFilterGroup & proxy0->m_collisionFilterMask)) {
        return false;
    }
    const CPhysicsObject* a = GetPhysicsObject(static_cast<btCollisionObject*>(proxy0->m_clientObject));
    const CPhysicsObject* b = GetPhysicsObject(static_cast<btCollisionObject*>(proxy1->m_clientObject));
    if (!a || !b) return false;
    CPhysicsObjectsHolder *holderA = a->GetHolder(), *holderB = b->GetHolder();
    return holderA && holderB && holderA != holderB && holderA->WantsCollision(holderB) &&
           holderB->WantsCollision(holderA);
}

void RayBroadphase::rayTest(const btVector3& from, const btVector3& to, btBroadphaseRayCallback& callback,
                            const btVector3& aabbMin, const btVector3& aabbMax) {
    struct Tester : btDbvt::ICollide {
        explicit Tester(btBroadphaseRayCallback& callback) : callback(callback) {}
        void Process(const btDbvtNode* leaf) override { callback.process(static_cast<btDbvtProxy*>(leaf->data)); }
        btBroadphaseRayCallback& callback;
    } tester(callback);
    for (const btDbvt& set : m_sets) {
        set.rayTestInternal(set.m_root, from, to, callback.m_rayDirectionInverse, callback.m_signs,
                            callback.m_lambda_max, aabbMin, aabbMax, m_rayTestStacks[0], tester);
    }
}

// Only here do they count as asleep, so their contacts are still found.
void RestingWorld::solveConstraints(btContactSolverInfo& info) {
    const auto setStillBodies = [&](int state) {
        for (int i = 0; i < m_nonStaticRigidBodies.size(); ++i) {
            btRigidBody& body = *m_nonStaticRigidBodies[i];
            if (body.isKinematicObject() && IsStill(body)) body.forceActivationState(state);
        }
    };
    setStillBodies(ISLAND_SLEEPING);
    btDiscreteDynamicsWorld::solveConstraints(info);
    setStillBodies(DISABLE_DEACTIVATION);
}

void InstallBulletAllocator() { btAlignedAllocSetCustom(BulletMalloc, BulletFree); }

BulletWorld::BulletWorld() {
    m_dispatcher.setNearCallback(BulletNearCB);
    m_broadphase.getOverlappingPairCache()->setInternalGhostPairCallback(&m_ghostPairs);
    m_dynamicsWorld.getPairCache()->setOverlapFilterCallback(&m_filter);
    m_dynamicsWorld.setGravity({0, -10, 0});
    m_dynamicsWorld.setDebugDrawer(&m_drawer);
    m_dynamicsWorld.setInternalTickCallback(OurInternalStepCB);
    // A body's motion state tells where it is now, not where it was a step ago.
    m_dynamicsWorld.setLatencyMotionStateInterpolation(false);
    // Things lie a hair's breadth in the ground: touching it only just, they would lose it with every rounding error.
    m_dynamicsWorld.getSolverInfo().m_linearSlop = 0.001f;
    gContactAddedCallback = CustomMaterialCombinerCallback;
}

void BulletWorld::ForgetIfEmpty() {
    if (m_dynamicsWorld.getNumCollisionObjects() > 0) return;
    m_broadphase.resetPool(&m_dispatcher);  // the order in which pairs are found, and so solved
    m_dynamicsWorld.stepSimulation(0, 0);   // the part of a step that the last tick has left over
}

}  // namespace Physics
