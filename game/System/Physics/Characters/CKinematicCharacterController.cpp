#include "game/System/Physics/Characters/CKinematicCharacterController.h"

#include <cmath>

#include "BulletDynamics/Dynamics/btDiscreteDynamicsWorld.h"
#include "LinearMath/btIDebugDraw.h"
#include "game/System/Physics/BulletWorld.h"
#include "game/System/Physics/eCollisionFilterGroup.h"

namespace Physics {

namespace {

constexpr int kSweepMask = eCollisionFilterDefault | eCollisionFilterStatic | eCollisionFilterCombat;
constexpr float kFloorSlope = 0.7f;  // an upright part of the normal below this is a wall's
constexpr float kRecovery = 0.2f;    // how much of a penetration goes at a time
constexpr int kMaxRecoveries = 5, kMaxSweeps = 10;

}  // namespace

// The nearest hit with a surface as steep as asked for.
class btKinematicClosestNotMeConvexResultCallback : public btCollisionWorld::ClosestConvexResultCallback {
public:
    btKinematicClosestNotMeConvexResultCallback(const btCollisionObject* me, float slopeMin, float slopeMax)
        : ClosestConvexResultCallback({0, 0, 0}, {0, 0, 0}), m_me(me), m_slopeMin(slopeMin), m_slopeMax(slopeMax) {
        m_collisionFilterGroup = me->getBroadphaseHandle()->m_collisionFilterGroup;
        m_collisionFilterMask = me->getBroadphaseHandle()->m_collisionFilterMask;
    }
    btScalar addSingleResult(btCollisionWorld::LocalConvexResult& hit, bool normalInWorldSpace) override {
        const float slope = std::abs(hit.m_hitNormalLocal.y());
        if (hit.m_hitCollisionObject == m_me || !hit.m_hitCollisionObject->hasContactResponse() || slope < m_slopeMin ||
            slope > m_slopeMax) {
            return 1;
        }
        return ClosestConvexResultCallback::addSingleResult(hit, normalInWorldSpace);
    }

private:
    const btCollisionObject* m_me;
    float m_slopeMin, m_slopeMax;
};

CKinematicCharacterController::CKinematicCharacterController(const btTransform& start, btConvexShape* shape,
                                                             float stepHeight, btDiscreteDynamicsWorld* world,
                                                             int upAxis)
    : CBulletCharacterController(world),
      m_convexShape(shape),
      m_ghostObject(std::make_unique<btPairCachingGhostObject>()),
      m_currentPosition(start.getOrigin()),
      m_targetPosition(start.getOrigin()),
      m_lastMoveTransf(start),
      m_stepHeight(stepHeight),
      m_upAxis(upAxis) {
    m_ghostObject->setWorldTransform(start);
    m_ghostObject->setCollisionShape(shape);
    m_ghostObject->setCollisionFlags(btCollisionObject::CF_CHARACTER_OBJECT);
    m_dynamicsWorld->addCollisionObject(m_ghostObject.get(), eCollisionFilterCharacter, kSweepMask);
}

CKinematicCharacterController::~CKinematicCharacterController() {
    m_dynamicsWorld->removeCollisionObject(m_ghostObject.get());
}

void CKinematicCharacterController::warp(const btVector3& position, bool) {
    m_dynamicsWorld->getPairCache()->cleanProxyFromPairs(m_ghostObject->getBroadphaseHandle(),
                                                         m_dynamicsWorld->getDispatcher());
    m_lastMoveTransf = btTransform(btMatrix3x3::getIdentity(), position);
    m_ghostObject->setWorldTransform(m_lastMoveTransf);
}

void CKinematicCharacterController::jump() {
    m_jumpSpeed = std::sqrt(2 * m_gravity * m_maxJumpHeight);
    m_jumpState = eJumpRising;
    m_onGround = false;
}

btVector3 CKinematicCharacterController::getApproxTargetPos(const btVector3& move) const {
    return m_ghostObject->getWorldTransform().getOrigin() + m_currentRotation * move;
}

void CKinematicCharacterController::preStep(btCollisionWorld* world) {
    if (m_playerStepDone) m_ghostObject->setWorldTransform(m_lastMoveTransf);
    m_touchingContact = false;
    for (int i = 0; i < kMaxRecoveries && recoverFromPenetration(world); ++i) m_touchingContact = true;
    m_currentPosition = m_targetPosition = m_ghostObject->getWorldTransform().getOrigin();
}

bool CKinematicCharacterController::recoverFromPenetration(btCollisionWorld* world) {
    btHashedOverlappingPairCache* pairs = m_ghostObject->getOverlappingPairCache();
    world->getDispatcher()->dispatchAllCollisionPairs(pairs, world->getDispatchInfo(), world->getDispatcher());

    bool found = false;
    m_currentPosition = m_ghostObject->getWorldTransform().getOrigin();
    for (int i = 0; i < pairs->getNumOverlappingPairs(); ++i) {
        btBroadphasePair& pair = pairs->getOverlappingPairArray()[i];
        const auto* a = static_cast<btCollisionObject*>(pair.m_pProxy0->m_clientObject);
        const auto* b = static_cast<btCollisionObject*>(pair.m_pProxy1->m_clientObject);
        if (!pair.m_algorithm) continue;
        m_manifoldArray.resize(0);
        pair.m_algorithm->getAllContactManifolds(m_manifoldArray);
        for (int j = 0; j < m_manifoldArray.size(); ++j) {
            const btPersistentManifold& manifold = *m_manifoldArray[j];
            ReportContacts(manifold, true);
            if (!a->hasContactResponse() || !b->hasContactResponse()) continue;
            const float sign = manifold.getBody0() == m_ghostObject.get() ? -1 : 1;
            for (int k = 0; k < manifold.getNumContacts(); ++k) {
                const btManifoldPoint& point = manifold.getContactPoint(k);
                if (point.getDistance() >= 0) continue;
                m_touchingNormal = point.m_normalWorldOnB * sign;
                m_currentPosition += m_touchingNormal * point.getDistance() * kRecovery;
                found = true;
            }
        }
    }
    m_ghostObject->getWorldTransform().setOrigin(m_currentPosition);
    return found;
}

void CKinematicCharacterController::playerStep(btCollisionWorld*, btScalar seconds) {
    const btVector3 walk = m_currentRotation * m_walkDirection;
    if (!isJumping()) {
        stepUp(m_stepHeight);
        m_onGround = stepDown(m_stepHeight);
        stepForwardAndStrafe(walk);
    } else {
        stepForwardAndStrafe(walk);
        m_jumpSpeed -= m_gravity * seconds;
        if (m_jumpState == eJumpRising) {
            if (m_jumpSpeed <= 0 || stepUp(m_jumpSpeed * seconds)) m_jumpState = eJumpFalling;
        } else {
            m_currentStepOffset = 0;
            m_onGround = stepDown(-m_jumpSpeed * seconds);
            if (m_onGround) {
                m_jumpState = eJumpGrounded;
                landed();
            }
        }
    }
    m_playerStepDone = true;
    m_lastMoveTransf = btTransform(m_currentRotation, m_currentPosition);
}

void CKinematicCharacterController::sweep(const btVector3& from, const btVector3& to,
                                          btKinematicClosestNotMeConvexResultCallback& callback) const {
    const btTransform start(btMatrix3x3::getIdentity(), from), end(btMatrix3x3::getIdentity(), to);
    if (m_useGhostObjectSweepTest) {
        m_ghostObject->convexSweepTest(m_convexShape, start, end, callback);
    } else {
        m_dynamicsWorld->convexSweepTest(m_convexShape, start, end, callback);
    }
}

bool CKinematicCharacterController::stepUp(float height) {
    m_targetPosition = m_currentPosition + getUp() * height;
    btKinematicClosestNotMeConvexResultCallback callback(m_ghostObject.get(), 0, 1);
    sweep(m_currentPosition + getUp() * 0.1f, m_targetPosition, callback);
    m_currentStepOffset = callback.hasHit() ? m_stepHeight * callback.m_closestHitFraction : height;
    m_currentPosition = m_currentPosition.lerp(m_targetPosition, callback.m_closestHitFraction);
    return callback.hasHit();
}

bool CKinematicCharacterController::stepDown(float height) {
    m_targetPosition -= getUp() * (m_currentStepOffset + height);
    btKinematicClosestNotMeConvexResultCallback callback(m_ghostObject.get(), kFloorSlope, 1);
    sweep(m_currentPosition, m_targetPosition, callback);
    const bool onFloor = callback.hasHit() && callback.m_hitNormalWorld.y() > kFloorSlope;
    m_currentPosition = m_currentPosition.lerp(m_targetPosition, onFloor ? callback.m_closestHitFraction : 1);
    return onFloor;
}

bool CKinematicCharacterController::stepForwardAndStrafe(const btVector3& walk) {
    if (walk.length() < SIMD_EPSILON) return false;
    const btVector3 direction = walk.normalized();
    m_targetPosition = m_currentPosition + walk;
    if (m_touchingContact && direction.dot(m_touchingNormal) > 0) {
        updateTargetPositionBasedOnCollision(m_touchingNormal);
    }
    bool hit = false;
    float fraction = 1;
    for (int i = 0; i < kMaxSweeps && fraction > 0.01f; ++i) {
        btKinematicClosestNotMeConvexResultCallback callback(m_ghostObject.get(), 0, kFloorSlope);
        const float margin = m_convexShape->getMargin();
        m_convexShape->setMargin(margin + m_addedMargin);
        sweep(m_currentPosition, m_targetPosition, callback);
        m_convexShape->setMargin(margin);
        fraction -= callback.m_closestHitFraction;
        if (!callback.hasHit()) break;

        hit = true;
        if (callback.m_hitPointWorld.distance(m_currentPosition) > m_addedMargin) {
            m_currentPosition = m_currentPosition.lerp(m_targetPosition, callback.m_closestHitFraction);
        }
        updateTargetPositionBasedOnCollision(callback.m_hitNormalWorld);
        const btVector3 rest = m_targetPosition - m_currentPosition;
        if (rest.length() <= SIMD_EPSILON || rest.dot(direction) <= 0) break;
    }
    m_currentPosition = m_targetPosition;
    return hit;
}

// What is left of the way goes along the surface.
void CKinematicCharacterController::updateTargetPositionBasedOnCollision(const btVector3& normal) {
    const btVector3 move = m_targetPosition - m_currentPosition;
    const float length = move.length();
    if (length <= SIMD_EPSILON) return;
    const btVector3 reflected = computeReflectionDirection(move / length, normal).safeNormalize();
    m_targetPosition = m_currentPosition + perpindicularComponent(reflected, normal) * length;
}

btVector3 CKinematicCharacterController::computeReflectionDirection(const btVector3& direction,
                                                                    const btVector3& normal) {
    return direction - 2 * parallelComponent(direction, normal);
}

btVector3 CKinematicCharacterController::parallelComponent(const btVector3& direction, const btVector3& normal) {
    return normal * direction.dot(normal);
}

btVector3 CKinematicCharacterController::perpindicularComponent(const btVector3& direction, const btVector3& normal) {
    return direction - parallelComponent(direction, normal);
}

void CKinematicCharacterController::debugDraw(btIDebugDraw* drawer) {
    drawer->drawLine(m_currentPosition, m_currentPosition + m_currentRotation * m_walkDirection, btVector3(0, 0, 255));
}

}  // namespace Physics
