// A rigid body. With mass it falls and is pushed; without, the game moves it and it pushes others.
#pragma once

#include "game/System/Physics/CCollisionShapeRefCounter.h"
#include "game/System/Physics/CPhysicsObject.h"

class btRigidBody;

namespace Physics {

class CPhysicsRigidBody : public CPhysicsObject {
public:
    void Respot(const RwMatrix& matrix) override;
    RwMatrix GetTransform() const override;
    int GetObjectType() const override { return kRigidBody; }
    void SetNoContactResponse(bool noResponse) override;
    bool HasContactResponse() override;
    void ApplyForce(const RwV3d* force) override;
    void SetVelocity(const RwV3d* velocity) override;
    RwV3d GetVelocity() override;
    void SetAngularFactor(float factor) override;
    void SetComesToRest() override;
    bool RayCast(const RwV3d& start, const RwV3d& end, SRayCastResult& result) override;
    void SetLocalScale(const RwV3d* scale) override;
    RwV3d GetBoundingBoxSize() override;
    void GetBoundingBox(RwV3d& min, RwV3d& max) override;
    void UpdateAttachements() override;
    void ClearForces() override;
    bool IsIn(const RwV3d& point) override;
    btCollisionShape* GetBulletCollisionShape() override;

    btRigidBody* GetBulletRigidBody() const { return m_bulletRB; }
    const CollisionShapeRef& GetCollisionShapeRef() const { return m_collisionShape; }
    void SetGravity(const RwV3d* gravity);
    void SetStatic(bool isStatic);
    // At rest, under its own gravity.
    void Reset();

private:
    friend class CBulletPhysics;
    // Takes the Bullet body and its motion state over.
    CPhysicsRigidBody(uint32_t id, btDiscreteDynamicsWorld* world, btRigidBody* body, CollisionShapeRef shape,
                      int16_t group, int16_t mask);
    ~CPhysicsRigidBody() override;
    void OnActive(bool active) override;
    void WakeNeighbours();

    RwV3d m_gravity;  // joining the world gives a body the world's gravity
    btRigidBody* m_bulletRB;
    int16_t m_group, m_mask;
    CollisionShapeRef m_collisionShape;
};

}  // namespace Physics
