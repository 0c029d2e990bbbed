// Moves a character with a real body: walking sets its horizontal velocity, gravity and contacts do the rest.
//
// A character that stands still is pulled back to where it stopped, so that slopes and pushes don't carry it away.
// After a knock the physics may have the body for a while (full physics control).
#pragma once

#include <memory>

#include "game/System/Physics/CCollisionShapeRefCounter.h"
#include "game/System/Physics/Characters/CBulletCharacterController.h"

namespace Physics {

class CDynamicCharacterController : public CBulletCharacterController {
public:
    CDynamicCharacterController(const btTransform& start, CollisionShapeRef shape, btDiscreteDynamicsWorld* world,
                                float mass);
    ~CDynamicCharacterController() override;

    void preStep(btCollisionWorld* world) override;
    void playerStep(btCollisionWorld* world, btScalar seconds) override;
    void postStep() override { m_groundSpeed = 0; }  // until the reports say what it still stands on
    void debugDraw(btIDebugDraw* drawer) override;

    void setWalkDirection(const btVector3& velocity) override { m_walkDirection = velocity; }
    using CBulletCharacterController::warp;
    void warp(const btVector3& position, bool resetVelocity) override;
    bool canJump() const override { return !isFalling(); }
    using CBulletCharacterController::jump;
    void jump() override;
    bool onGround() const override { return !isJumping(); }
    btTransform getWorldTransform() const override;
    btConvexShape* getCollisionShape() const override;
    btRigidBody* getRigidBody() const override { return m_rigidBody.get(); }
    btVector3 getApproxTargetPos(const btVector3& move) const override;
    void setRotation(const btMatrix3x3& rotation) override { m_currentRotation = rotation; }
    const btMatrix3x3& getRotation() const override { return m_currentRotation; }
    void setGravity(float gravity) override;
    float GetJumpSpeed() const override;
    void onHit(CPhysicsObject* other, const btVector3& localMe, const btVector3& localOther,
               const btVector3& normal) override;
    void setActive(bool active) override;
    void doFullPhysicsControl(float seconds, bool stopWhenResting) override;
    float getFullPhysicsControlDuration() const override { return m_fullPhysicsControlDuration; }
    void doFullPhysicsControlWhenResting(float seconds) override { m_restFullPhysicsControlDuration = seconds; }
    void stickToHeight(bool stick, float height) override;
    void setRelativeVelocity(const btVector3& velocity) override { m_relativeVelocity = velocity; }
    void applyCentralForce(const btVector3& force) override;
    void setVelocity(const btVector3& velocity) override;
    btVector3 getLinearVelocity() const override;
    void getAabb(btVector3& min, btVector3& max) const override;
    void setShapeRotation(const btMatrix3x3& rotation) override;
    void clearShapeRotation(const btMatrix3x3& rotation) override;
    void setCDUserPointer(void* pointer) override;
    void SetSwimming(bool swimming) override { m_bSwimming = swimming; }
    void SetSwinging(bool swinging) override { m_bSwinging = swinging; }
    void SetNoContactResponse(bool noResponse) override;
    virtual void ClearForces();

private:
    void addToWorld();
    void setVerticalVelocity(float speed);
    btVector3 standStill(const btVector3& velocity, btScalar seconds);
    float getSpeedOffGround() const;  // upwards
    void land(CPhysicsObject& ground, const btVector3& localMe, const btVector3& localGround, const btVector3& normal);
    void stepOut(const btVector3& foot, const btVector3& ground, const btVector3& normal);
    void pushOff(const btVector3& normal);

    btVector3 m_walkDirection{0, 0, 1};  // in the character's frame
    btMatrix3x3 m_currentRotation = btMatrix3x3::getIdentity();
    btVector3 m_lastRestPosition;
    btVector3 m_gravity{0, 0, 0};
    btVector3 m_relativeVelocity{0, 0, 0};
    CollisionShapeRef m_shape;
    std::unique_ptr<btRigidBody> m_rigidBody;
    float m_fullPhysicsControlDuration = 0;      // seconds left in which only the physics moves the body
    float m_restFullPhysicsControlDuration = 0;  // the same, while the character doesn't walk
    float m_stickHeight = 0;
    float m_fallingSpeed = 0.1f;  // downwards: from there on it counts as falling
    float m_groundSpeed = 0;      // upwards, of what it stands on: never above 0
    bool m_lastRestPositionSaved = true;
    bool m_stickToHeight = false;
    bool m_bSwimming = false;
    bool m_bSwinging = false;
    bool m_isActive = true;
    bool m_tookOff = false;  // since the last step
    bool m_stopFullPhysicsWhenResting = false;
};

}  // namespace Physics
