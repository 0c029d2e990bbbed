/*
 * Wraps one Bullet rigid body as a physics object of the game. The constructor puts the body into
 * the world; the destructor takes it out and deletes it together with its motion state. A place
 * set by the game goes into both the body and the motion state, because GetTransform and a later
 * reactivation read the latter. Leaving the world, scaling, a changed contact response and a move
 * from rest wake the touching bodies first, while the contacts that lead to them still exist.
 */
#include "game/System/Physics/CPhysicsRigidBody.h"

#include <cmath>

#include "game/System/Core/Debug.h"
#include "game/System/Physics/BulletWorld.h"
#include "game/System/Physics/Convert.h"
#include "platform/rw/core/RwFrame.h"

namespace Physics {

namespace {

constexpr float kMatrixError = 0.01f;  // more than this is no rotation
// Of what comes to rest: the share of its speed that it loses in a second, and below which speeds it falls asleep.
constexpr float kLinearDamping = 0.3f, kAngularDamping = 0.5f;
constexpr float kRestingSpeed = 0.03f, kRestingSpin = 0.1f;

// Shapes divide by their old scale when they get a new one.
float WithoutZero(float scale) { return std::abs(scale) < 1e-4f ? std::copysign(1e-4f, scale) : scale; }

}  // namespace

CPhysicsRigidBody::CPhysicsRigidBody(uint32_t id, btDiscreteDynamicsWorld* world, btRigidBody* body,
                                     CollisionShapeRef shape, int16_t group, int16_t mask)
    : CPhysicsObject(id, world), m_bulletRB(body), m_group(group), m_mask(mask), m_collisionShape(std::move(shape)) {
    m_bulletRB->setUserPointer(this);
    // The overlap filter asks the wrapper while the body joins, and joining gives the body its gravity.
    m_dynamicsWorld->addRigidBody(m_bulletRB, m_group, m_mask);
    // Read only after joining, which sets it. Reset puts this value back whenever the body has
    // joined again.
    m_gravity = GetRWVector(m_bulletRB->getGravity());
}

CPhysicsRigidBody::~CPhysicsRigidBody() {
    // Has to come before the removal: that drops the body's contact manifolds, and with them the
    // knowledge of who touches it.
    WakeNeighbours();
    m_dynamicsWorld->removeRigidBody(m_bulletRB);
    // Bullet does not delete a motion state with its body, and after the next line nothing would
    // lead to it.
    delete m_bulletRB->getMotionState();
    delete m_bulletRB;
}

// Before the body goes away or changes: what sleeps on it would stay in the air.
void CPhysicsRigidBody::WakeNeighbours() {
    // Walks through all manifolds of the world, so its cost grows with every contact there, not
    // only with this body's own.
    btDispatcher* contacts = m_dynamicsWorld->getDispatcher();
    for (int i = 0; i < contacts->getNumManifolds(); ++i) {
        const btPersistentManifold* manifold = contacts->getManifoldByIndexInternal(i);
        if (manifold->getBody0() != m_bulletRB && manifold->getBody1() != m_bulletRB) continue;
        // Without its force argument, activate() passes over static and kinematic bodies, so the
        // floor below is left as it is.
        manifold->getBody0()->activate();
        manifold->getBody1()->activate();
    }
}

void CPhysicsRigidBody::OnActive(bool active) {
    if (!active) {
        WakeNeighbours();
        m_bulletRB->setActivationState(DISABLE_SIMULATION);
        m_dynamicsWorld->removeRigidBody(m_bulletRB);
        return;
    }
    // Restarts the sleep timer. It cannot lead out of DISABLE_SIMULATION; the forced state that
    // follows does.
    m_bulletRB->activate(true);
    // Bodies that only the game moves never sleep: their contacts with each other are reported, too.
    m_bulletRB->forceActivationState(m_bulletRB->isKinematicObject() ? DISABLE_DEACTIVATION : ACTIVE_TAG);
    // Respot writes the motion state even while the body is out of the world, so the body comes
    // back where it was last put.
    btTransform transform;
    m_bulletRB->getMotionState()->getWorldTransform(transform);
    m_bulletRB->setCenterOfMassTransform(transform);
    m_dynamicsWorld->addRigidBody(m_bulletRB, m_group, m_mask);
    // After joining, which has just overwritten the gravity. Speeds from before the pause are
    // dropped as well.
    Reset();
}

void CPhysicsRigidBody::Reset() {
    m_bulletRB->setGravity(GetBulletVector(m_gravity));
    m_bulletRB->setLinearVelocity(btVector3(0, 0, 0));
    m_bulletRB->setAngularVelocity(btVector3(0, 0, 0));
}

void CPhysicsRigidBody::Respot(const RwMatrix& matrix) {
    if (!CheckNaNs(matrix)) return;
    RwMatrix place = matrix;
    // A Bullet transform is to hold a rotation and a position. Scale or shear is taken out here;
    // scaling goes through SetLocalScale.
    if (_rwMatrixNormalError(&place) > kMatrixError || _rwMatrixOrthogonalError(&place) > kMatrixError) {
        RWS_WARNING("Physics objects require orthonormal matrices!");
        RwMatrixOrthoNormalize(&place, &matrix);
    }
    const btTransform transform = GetBulletTransform(place);
    // Before the move, and only if the place differs, so that putting a body again where it
    // already is lets its neighbours sleep.
    if (IsStill(*m_bulletRB) && !(transform == m_bulletRB->getWorldTransform())) WakeNeighbours();
    // A kinematic body keeps the place of the last step beside this one: their difference is how fast it pushes.
    if (m_bulletRB->isKinematicObject()) {
        m_bulletRB->setWorldTransform(transform);
    } else {
        m_bulletRB->setCenterOfMassTransform(transform);
        m_bulletRB->activate();
    }
    // Bullet also asks the motion state for a kinematic body's place before each step; a stale one
    // would undo the move.
    m_bulletRB->getMotionState()->setWorldTransform(transform);
}

// The motion state may hold a place interpolated between two fixed steps, whereas
// UpdateAttachements takes the body's own.
RwMatrix CPhysicsRigidBody::GetTransform() const {
    btTransform transform;
    m_bulletRB->getMotionState()->getWorldTransform(transform);
    CheckNaNs(transform.getOrigin());
    return GetRWTransform(transform);
}

void CPhysicsRigidBody::SetNoContactResponse(bool noResponse) {
    // True only if the setting changes: a body with response (true) that is to lose it (true)
    // wakes its neighbours, one that is to keep it (false) does not.
    if (noResponse == HasContactResponse()) WakeNeighbours();
    SetCollisionFlag(*m_bulletRB, btCollisionObject::CF_NO_CONTACT_RESPONSE, noResponse);
}

bool CPhysicsRigidBody::HasContactResponse() { return m_bulletRB->hasContactResponse(); }

void CPhysicsRigidBody::SetStatic(bool isStatic) {
    SetCollisionFlag(*m_bulletRB, btCollisionObject::CF_STATIC_OBJECT, isStatic);
}

void CPhysicsRigidBody::ApplyForce(const RwV3d* force) {
    if (!CheckNaNs(*force)) return;
    // Bullet does not integrate sleeping bodies, so without this the force would have no effect.
    // The same holds for speed and gravity.
    m_bulletRB->activate();
    m_bulletRB->applyCentralForce(GetBulletVector(*force));
}

void CPhysicsRigidBody::SetVelocity(const RwV3d* velocity) {
    if (!CheckNaNs(*velocity)) return;
    m_bulletRB->activate();
    m_bulletRB->setLinearVelocity(GetBulletVector(*velocity));
}

RwV3d CPhysicsRigidBody::GetVelocity() { return GetRWVector(m_bulletRB->getLinearVelocity()); }

void CPhysicsRigidBody::SetAngularFactor(float factor) { m_bulletRB->setAngularFactor(factor); }

void CPhysicsRigidBody::SetComesToRest() {
    // From damping alone, a speed of 1 is 0.7 after one second and 0.49 after two, and passes
    // below 0.03 after nearly ten.
    m_bulletRB->setDamping(kLinearDamping, kAngularDamping);
    m_bulletRB->setSleepingThresholds(kRestingSpeed, kRestingSpin);
}

void CPhysicsRigidBody::SetGravity(const RwV3d* gravity) {
    if (!CheckNaNs(*gravity)) return;
    m_gravity = *gravity;
    m_bulletRB->activate();
    m_bulletRB->setGravity(GetBulletVector(m_gravity));
}

void CPhysicsRigidBody::ClearForces() { m_bulletRB->clearForces(); }

bool CPhysicsRigidBody::RayCast(const RwV3d& start, const RwV3d& end, SRayCastResult& result) {
    // Cleared first, so that a miss or a bad ray leaves no object from an earlier call.
    result.m_physicsObject = nullptr;
    if (!CheckNaNs(start) || !CheckNaNs(end)) return false;
    const btVector3 from = GetBulletVector(start), to = GetBulletVector(end);
    btCollisionWorld::ClosestRayResultCallback closest(from, to);
    // Tests this one body directly, without broadphase or collision groups, so an inactive body
    // can be hit, too.
    btCollisionWorld::rayTestSingle(btTransform(btQuaternion::getIdentity(), from),
                                    btTransform(btQuaternion::getIdentity(), to), m_bulletRB,
                                    m_bulletRB->getCollisionShape(), m_bulletRB->getWorldTransform(), closest);
    if (!closest.hasHit()) return false;
    result = {this, GetRWVector(closest.m_hitNormalWorld), GetRWVector(closest.m_hitPointWorld)};
    return true;
}

void CPhysicsRigidBody::SetLocalScale(const RwV3d* scale) {
    if (!CheckNaNs(*scale)) return;
    WakeNeighbours();
    // A scale of 0 becomes 0.0001 and -0.00005 becomes -0.0001: the sign stays, and with it any
    // mirroring.
    m_bulletRB->getCollisionShape()->setLocalScaling(
        {WithoutZero(scale->x), WithoutZero(scale->y), WithoutZero(scale->z)});
}

void CPhysicsRigidBody::GetBoundingBox(RwV3d& min, RwV3d& max) {
    btVector3 bulletMin, bulletMax;
    m_bulletRB->getAabb(bulletMin, bulletMax);
    min = GetRWVector(bulletMin);
    max = GetRWVector(bulletMax);
}

RwV3d CPhysicsRigidBody::GetBoundingBoxSize() {
    btVector3 min, max;
    // Measured along the world's axes, so it changes as the body turns: a cube of 1 turned by 45
    // degrees about one axis is about 1.41 wide.
    m_bulletRB->getAabb(min, max);
    return GetRWVector(max - min);
}

bool CPhysicsRigidBody::IsIn(const RwV3d& point) {
    RwV3d min, max;
    GetBoundingBox(min, max);
    // Tests the box and not the shape: beside a turned body a point can count as inside. The
    // border itself is outside.
    return point.x > min.x && point.x < max.x && point.y > min.y && point.y < max.y && point.z > min.z &&
           point.z < max.z;
}

void CPhysicsRigidBody::UpdateAttachements() {
    if (!GetAttachedFrame()) return;
    const RwMatrix place = GetRWTransform(m_bulletRB->getWorldTransform());
    RwMatrix* matrix = RwFrameGetMatrix(GetAttachedFrame());
    if (GetAttachementTransform()) {
        // The attachment's offset applies first, then the body's place, so the offset is in the
        // body's axes.
        RwMatrixMultiply(matrix, GetAttachementTransform(), &place);
    } else {
        *matrix = place;
    }
    // The matrix was written in place, so RenderWare has to be told twice: here about the matrix,
    // then about the frame, whose world matrices are now out of date.
    RwMatrixUpdate(matrix);
    RwFrameUpdateObjects(GetAttachedFrame());
}

btCollisionShape* CPhysicsRigidBody::GetBulletCollisionShape() { return m_bulletRB->getCollisionShape(); }

}  // namespace Physics
