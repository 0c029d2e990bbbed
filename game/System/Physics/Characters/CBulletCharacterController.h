// What moves a character in the physics world: an action that Bullet calls in every fixed step.
//
// CPhysicsCharacterController is the game's side of it. Operations that a controller has no use for do nothing.
#pragma once

#include <algorithm>

#include "BulletCollision/CollisionShapes/btConvexShape.h"
#include "BulletDynamics/Character/btCharacterControllerInterface.h"

class btDiscreteDynamicsWorld;
class btRigidBody;

namespace Physics {

class CPhysicsObject;

// CDynamicCharacterController::debugDraw picks its texts by these values, so the order counts.
// Falling does not need a jump before it: whoever drops off a ledge gets there straight from
// grounded.
enum eJumpState { eJumpGrounded, eJumpRising, eJumpFalling, eJumpAnimControl };

// Derived classes supply preStep and playerStep, which updateAction runs. Bullet's own warp and
// jump lead to the overloads below, so a controller implements only those.
class CBulletCharacterController : public btCharacterControllerInterface {
public:
    using JumpLandedCallback = void (*)(void* data);

    // Only keeps the pointer. Putting a body into the world and taking it out again is up to the
    // derived class.
    explicit CBulletCharacterController(btDiscreteDynamicsWorld* world) : m_dynamicsWorld(world) {}
    CBulletCharacterController(const CBulletCharacterController&) = delete;
    CBulletCharacterController& operator=(const CBulletCharacterController&) = delete;

    void updateAction(btCollisionWorld* world, btScalar seconds) override {
        // First, so that playerStep chooses the velocity by a jump state that is up to date.
        preStep(world);
        playerStep(world, seconds);
    }
    void warp(const btVector3& position) override { warp(position, true); }
    // The direction is dropped; how high a jump goes is set beforehand with setMaxJumpHeight.
    void jump(const btVector3&) override { jump(); }
    void reset(btCollisionWorld*) override {}
    void setVelocityForTimeInterval(const btVector3&, btScalar) override {}
    void setUpInterpolate(bool) override {}

    virtual void warp(const btVector3& position, bool resetVelocity) = 0;
    virtual void jump() = 0;
    virtual btTransform getWorldTransform() const = 0;
    virtual void getBoundingSphere(btVector3& /*centre*/, btScalar& /*radius*/) const {}
    virtual btConvexShape* getCollisionShape() const = 0;
    // Null unless a controller overrides it, so callers have to check.
    virtual btRigidBody* getRigidBody() const { return nullptr; }
    virtual btVector3 getApproxTargetPos(const btVector3& move) const = 0;
    virtual void setRotation(const btMatrix3x3& rotation) = 0;
    virtual const btMatrix3x3& getRotation() const = 0;
    virtual void setMaxJumpHeight(float height) { m_maxJumpHeight = height; }
    // Positive is downwards: CDynamicCharacterController turns 10 into the vector (0, -10, 0).
    virtual void setGravity(float gravity) = 0;
    virtual float GetJumpSpeed() const = 0;
    virtual void onHit(CPhysicsObject*, const btVector3& /*localMe*/, const btVector3& /*localOther*/,
                       const btVector3& /*normal*/) {}
    virtual void setActive(bool) {}
    virtual void doFullPhysicsControl(float /*seconds*/, bool /*stopWhenResting*/) {}
    virtual float getFullPhysicsControlDuration() const { return 0; }
    virtual void doFullPhysicsControlWhenResting(float /*seconds*/) {}
    virtual void stickToHeight(bool, float /*height*/) {}
    virtual void setRelativeVelocity(const btVector3&) {}
    virtual void applyCentralForce(const btVector3&) {}
    virtual void setVelocity(const btVector3&) {}
    virtual btVector3 getLinearVelocity() const { return {0, 0, 0}; }
    virtual void postStep() {}
    virtual void getAabb(btVector3& /*min*/, btVector3& /*max*/) const {}
    virtual void clearForces() {}
    virtual void setShapeRotation(const btMatrix3x3&) {}
    virtual void clearShapeRotation(const btMatrix3x3&) {}
    virtual void setCDUserPointer(void*) {}
    virtual void SetSwimming(bool) {}
    virtual void SetSwinging(bool) {}
    virtual void SetNoContactResponse(bool) {}

    // There is one callback; a second call replaces it and null turns it off. The data is handed
    // back as it is and has to live as long as the callback stays set.
    void setJumpLandedCB(JumpLandedCallback callback, void* data) {
        m_pJumpLandedCB = callback;
        m_pJumpLandedCBData = data;
    }
    bool isJumping() const { return m_jumpState == eJumpRising || m_jumpState == eJumpFalling; }
    bool isFalling() const { return m_jumpState == eJumpFalling; }
    void AllowUpwardMovement(bool allow) { m_bAllowUpwardMovement = allow; }
    bool GetUpwardMovementAllowed() const { return m_bAllowUpwardMovement; }
    // Passing false grounds the character whatever its state was, even in mid-jump. If it is in
    // the air, preStep sees that again from its speed.
    void SetFullAnimControl(bool control) { m_jumpState = control ? eJumpAnimControl : eJumpGrounded; }
    bool GetFullAnimControl() const { return m_jumpState == eJumpAnimControl; }

    // Contacts lower than this below the centre are at the feet: 0.8, and less for who is smaller than that.
    float getFeetHeight() const {
        btVector3 min, max;
        getCollisionShape()->getAabb(btTransform::getIdentity(), min, max);
        // The box is taken around the shape's own centre, so -min.y is the half height: 0.9 gives
        // 0.72, while 1 and 1.5 both give 0.8.
        return 0.8f * std::min(1.0f, -min.y());
    }

protected:
    void landed() const {
        if (m_pJumpLandedCB) m_pJumpLandedCB(m_pJumpLandedCBData);
    }

    float m_jumpSpeed = 0;
    float m_maxJumpHeight = 0;
    // While false, playerStep of CDynamicCharacterController cuts off upward speed unless the
    // character is jumping.
    bool m_bAllowUpwardMovement = false;
    eJumpState m_jumpState = eJumpGrounded;
    JumpLandedCallback m_pJumpLandedCB = nullptr;
    void* m_pJumpLandedCBData = nullptr;
    btDiscreteDynamicsWorld* m_dynamicsWorld;
};

}  // namespace Physics
