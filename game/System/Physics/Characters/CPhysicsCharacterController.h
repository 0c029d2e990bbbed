// What a character holds of its body: it asks for movement, the controller inside does it in the physics steps.
//
// Gravity is positive downwards. Velocities given with SetMoveVelocity are in the character's frame (SetRotation), all
// others in the world's. Heights are measured from the capsule's centre.
#pragma once

#include <vector>

#include "game/System/Physics/CPhysicsObject.h"

namespace Physics {

class CBulletCharacterController;

class CPhysicsCharacterController : public CPhysicsObject {
public:
    static constexpr float sc_jumpGroundNormalTreshold = 0.5f;  // a contact that leans more never ends a jump

    RwMatrix GetTransform() const override;
    int GetObjectType() const override { return kCharacter; }
    void SetNoContactResponse(bool noResponse) override;
    void ApplyForce(const RwV3d* force) override;
    void SetVelocity(const RwV3d* velocity) override;
    RwV3d GetVelocity() override { return GetLinearVelocity(); }
    RwV3d GetBoundingBoxSize() override;
    void GetBoundingBox(RwV3d& min, RwV3d& max) override;
    void UpdateAttachements() override;  // only the frame's position: turning it is the character's business
    void ClearForces() override;
    btCollisionShape* GetBulletCollisionShape() override;
    bool HasHitCB() override;

    void Respot(const RwMatrix& matrix) override { Respot(&matrix, true); }
    void Respot(const RwMatrix* matrix, bool resetVelocity);

    // The walking velocity. In the air a character can't walk into a wall that it touches.
    void SetMoveVelocity(const RwV3d& move);
    // Added to the walking velocity: that of a platform, say.
    void SetRelativeVelocity(const RwV3d& velocity);
    RwV3d GetLinearVelocity() const;
    RwV3d GetAproxTargetPos(const RwV3d& move) const;  // where the move leads if nothing is in the way

    void SetGravity(float gravity);
    void Jump(float maxHeight);
    float GetJumpSpeed() const;  // upwards, now
    void SetCharacterJumpLandedCB(void (*callback)(void* data), void* data);
    bool IsJumping() const;  // rising or falling
    bool IsFalling() const;
    bool IsOnGround() const;

    // Knock-backs: only the physics moves the character for so many seconds.
    void DoFullPhysicsControl(float seconds, bool stopWhenResting);
    void DoFullPhysicsControlWhenResting(float seconds);  // while it does not walk
    bool IsUnderFullPhysicsControl() const;
    void DisableFrictionForDuration(float seconds) { m_NoFrictionDuration = seconds; }

    void StickToHeight(bool stick, float height);
    void SetSwimming(bool swimming);
    void SetSwinging(bool swinging);
    void SetAllowUpwardMovement(bool allow);
    void AllowUpwardMovement(bool allow) { SetAllowUpwardMovement(allow); }
    bool GetUpwardMovementAllowed() const;
    // The animation's motion moves the character.
    void SetFullAnimControl(bool control);
    bool GetFullAnimControl() const;

    // Where the character looks; the capsule stays upright unless its shape is turned.
    void SetRotation(const RwMatrix& matrix);
    void SetShapeRotation(const RwMatrix& matrix);
    void ClearShapeRotation(const RwMatrix& matrix);

    // Whether something touched in the last step pushes against this direction.
    bool HasOpposingContact(const RwV3d& direction) const;
    // A pushable character gives way when another bumps into it.
    void SetPushable(bool pushable) { m_pushable = pushable; }
    bool IsPushable() const { return m_pushable; }

    CBulletCharacterController* GetBulletCharacter() const { return m_character; }

    // The world's side.
    void PostStep();
    void Update(float seconds);  // after each fixed step
    void TweakContact(btManifoldPoint* point, CPhysicsObject* other, bool secondBody) override;
    bool OnHit(CPhysicsObject* other, const btVector3* localMe, const btVector3* localOther, const btVector3* worldMe,
               const btVector3* worldOther, const btVector3* normal, float distance) override;

private:
    bool IsBumpedBy(const CPhysicsCharacterController& other, float distance) const;
    friend class CBulletPhysics;
    CPhysicsCharacterController(btDiscreteDynamicsWorld* world, CBulletCharacterController* character);
    ~CPhysicsCharacterController() override;
    void OnActive(bool active) override;

    std::vector<RwV3d> m_prevBlockingContacts, m_currentBlockingContacts;  // normals of the last step and of this one
    CBulletCharacterController* m_character;
    float m_NoFrictionDuration = 0;
    bool m_pushable = true;
    bool m_walks = false, m_swims = false;
};

}  // namespace Physics
