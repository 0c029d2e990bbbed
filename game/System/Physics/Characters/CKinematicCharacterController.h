// Moves a character by sweeping its shape through the world: up a step, down to the floor, along the walls.
//
// The game's characters use CDynamicCharacterController. This one needs no solver and isn't pushed. Its walk direction
// is the way of one step. The shape stays its maker's; the user pointer must lead to an object with a holder, or the
// ghost touches nothing.
#pragma once

#include <memory>

#include "BulletCollision/BroadphaseCollision/btCollisionAlgorithm.h"
#include "BulletCollision/CollisionDispatch/btGhostObject.h"
#include "game/System/Physics/Characters/CBulletCharacterController.h"

namespace Physics {

class btKinematicClosestNotMeConvexResultCallback;

inline bool vectorsSimilar(const btVector3& a, const btVector3& b, float epsilon) {
    const btVector3 difference = (a - b).absolute();
    return difference[difference.maxAxis()] < epsilon;
}

class CKinematicCharacterController : public CBulletCharacterController {
public:
    // The up axis is 0 to 2 for x to z.
    CKinematicCharacterController(const btTransform& start, btConvexShape* shape, float stepHeight,
                                  btDiscreteDynamicsWorld* world, int upAxis);
    ~CKinematicCharacterController() override;

    void preStep(btCollisionWorld* world) override;
    void playerStep(btCollisionWorld* world, btScalar seconds) override;
    void debugDraw(btIDebugDraw* drawer) override;

    void setWalkDirection(const btVector3& way) override { m_walkDirection = way; }
    using CBulletCharacterController::warp;
    void warp(const btVector3& position, bool resetVelocity) override;
    bool canJump() const override { return true; }
    using CBulletCharacterController::jump;
    void jump() override;
    bool onGround() const override { return m_onGround; }
    btTransform getWorldTransform() const override { return m_ghostObject->getWorldTransform(); }
    void getBoundingSphere(btVector3& centre, btScalar& radius) const override {
        m_convexShape->getBoundingSphere(centre, radius);
    }
    btConvexShape* getCollisionShape() const override { return m_convexShape; }
    btVector3 getApproxTargetPos(const btVector3& move) const override;
    void setRotation(const btMatrix3x3& rotation) override { m_currentRotation = rotation; }
    const btMatrix3x3& getRotation() const override { return m_currentRotation; }
    void setGravity(float gravity) override { m_gravity = gravity; }
    float GetJumpSpeed() const override { return m_jumpSpeed; }
    void setCDUserPointer(void* pointer) override { m_ghostObject->setUserPointer(pointer); }

    // Of a direction at a surface with this normal.
    static btVector3 computeReflectionDirection(const btVector3& direction, const btVector3& normal);
    static btVector3 parallelComponent(const btVector3& direction, const btVector3& normal);
    static btVector3 perpindicularComponent(const btVector3& direction, const btVector3& normal);

private:
    btVector3 getUp() const { return btMatrix3x3::getIdentity()[m_upAxis]; }
    bool recoverFromPenetration(btCollisionWorld* world);
    bool stepUp(float height);
    bool stepDown(float height);
    bool stepForwardAndStrafe(const btVector3& walk);
    void updateTargetPositionBasedOnCollision(const btVector3& normal);
    void sweep(const btVector3& from, const btVector3& to, btKinematicClosestNotMeConvexResultCallback& callback) const;

    btConvexShape* m_convexShape;
    std::unique_ptr<btPairCachingGhostObject> m_ghostObject;
    btVector3 m_walkDirection{0, 0, 1};
    btVector3 m_currentPosition, m_targetPosition;
    btVector3 m_touchingNormal{0, 0, 0};  // into what it touches
    btMatrix3x3 m_currentRotation = btMatrix3x3::getIdentity();
    btTransform m_lastMoveTransf;  // where the last step has led
    btManifoldArray m_manifoldArray;
    float m_gravity = 10;
    float m_stepHeight;
    float m_addedMargin = 0.02f;  // of the shape while it moves forward
    float m_currentStepOffset = 0;
    int m_upAxis;
    bool m_useGhostObjectSweepTest = true;  // against what is near the ghost, not the whole world
    bool m_playerStepDone = false;
    bool m_touchingContact = false;
    bool m_onGround = false;
};

}  // namespace Physics
