// What the game holds of a body: a rigid body or a character's controller.
//
// Only CBulletPhysics makes objects, and only its ReleaseObject ends them, also from inside a contact report or a
// physics message: the object leaves its holder at once and is freed when the step is over. Whatever is asked of an
// object while the world steps (m_locked) is safe; being switched on or off takes effect after the contact reports.
#pragma once

#include <cstdint>
#include <string>

#include "game/System/Physics/SHitInfo.h"
#include "game/System/Physics/SRayCastResult.h"
#include "game/System/Physics/eCollisionFilterGroup.h"
#include "platform/rw/math/RwMatrix.h"

class btCollisionShape;
class btDiscreteDynamicsWorld;
class btManifoldPoint;
class btVector3;
struct RwFrame;

namespace Physics {

class CPhysicsObjectsHolder;

class CPhysicsObject {
public:
    using HitCallback = bool (*)(const SHitInfo& hit);
    enum { kCharacter = 0, kRigidBody = 1 };  // GetObjectType

    CPhysicsObject(const CPhysicsObject&) = delete;
    CPhysicsObject& operator=(const CPhysicsObject&) = delete;

    // The data is kept beside the callback for its owner. What the callback returns changes nothing in the world.
    virtual void SetOnHitCallback(HitCallback callback, void* data);
    // Takes an orthonormal matrix; velocities stay.
    virtual void Respot(const RwMatrix& matrix);
    virtual RwMatrix GetTransform() const;
    virtual int GetObjectType() const = 0;
    // Without response the object reports contacts, but neither pushes nor is pushed.
    virtual void SetNoContactResponse(bool noResponse);
    virtual bool HasContactResponse() { return true; }
    virtual void ApplyForce(const RwV3d* force);
    virtual void SetVelocity(const RwV3d* velocity);
    virtual RwV3d GetVelocity() { return {}; }
    virtual void SetAngularFactor(float factor);
    // For things that lie about: the ground has no friction, so they lose speed by themselves, and sleep once at rest.
    virtual void SetComesToRest() {}
    // Against this object alone.
    virtual bool RayCast(const RwV3d& start, const RwV3d& end, SRayCastResult& result);
    // Scales the shape, and with it every body that shares it.
    virtual void SetLocalScale(const RwV3d* scale);
    virtual RwV3d GetBoundingBoxSize() = 0;
    virtual void GetBoundingBox(RwV3d& min, RwV3d& max) = 0;
    virtual void UpdateAttachements() {}
    virtual void ClearForces() {}
    virtual bool IsIn(const RwV3d& point);
    virtual btCollisionShape* GetBulletCollisionShape() { return nullptr; }
    virtual bool HasHitCB() { return m_hitCB || m_holder; }

    CPhysicsObjectsHolder* GetHolder() const { return m_holder; }
    void SetHolder(CPhysicsObjectsHolder* holder) { m_holder = holder; }
    uint32_t GetID() const { return m_id; }  // its place in the world's table
    void SetID(uint32_t id) { m_id = id; }
    eCollisionFilterGroup GetCollisionFilter() const { return m_filterGroup; }
    // For who asks the object; what collides was settled when it was made.
    void SetFilter(eCollisionFilterGroup group);

    // An inactive object is out of the world: no contacts, no ray hits.
    void SetActive(bool active);
    bool IsActive() const { return m_isActive; }
    bool IsLocked() const { return m_locked; }

    void SetCanLandOn(bool canLandOn) { m_canLandOn = canLandOn; }
    bool CanLandOn() const { return m_canLandOn; }
    void SetCanBlockCharacter(bool canBlock) { m_canBlockCharacter = canBlock; }
    bool CanBlockCharacter() const { return m_canBlockCharacter; }

    void SetDebugName(const char* name) { m_debugName = name ? name : ""; }
    const char* GetDebugName() const { return m_debugName.c_str(); }
    // Of the collision-shape resource that the body was read from; 0 if none.
    void SetStreamNameHash(const char* name);
    uint32_t GetStreamNameHash() const { return mStreamNameHash; }

    // The frame follows the object after every step: attachment first, then the object's matrix. Both may be null and
    // stay their owner's.
    void AttachFrame(RwFrame* frame, RwMatrix* attachment);
    RwFrame* GetAttachedFrame() const { return m_frame; }
    RwMatrix* GetAttachementTransform() const { return m_localTransform; }

    // The world's side.
    void Lock(bool locked);
    // Released: nobody outside knows it any more, or hears of it.
    void Abandon();
    bool IsAbandoned() const { return m_abandoned; }
    // Shapes a contact point before it is solved. The second body must read the normal negated.
    virtual void TweakContact(btManifoldPoint* point, CPhysicsObject* other, bool secondBody);
    // False when the hit callback says so.
    virtual bool OnHit(CPhysicsObject* other, const btVector3* localMe, const btVector3* localOther,
                       const btVector3* worldMe, const btVector3* worldOther, const btVector3* normal, float distance);

protected:
    friend class CBulletPhysics;
    CPhysicsObject(uint32_t id, btDiscreteDynamicsWorld* world) : m_dynamicsWorld(world), m_id(id) {}
    virtual ~CPhysicsObject();

    virtual void OnActive(bool) {}
    bool OnHit(const SHitInfo& hit);

    btDiscreteDynamicsWorld* m_dynamicsWorld;

private:
    std::string m_debugName = "<not set>";
    uint32_t mStreamNameHash = 0;
    uint32_t m_id;
    RwFrame* m_frame = nullptr;
    RwMatrix* m_localTransform = nullptr;
    HitCallback m_hitCB = nullptr;
    void* m_hitCBData = nullptr;
    CPhysicsObjectsHolder* m_holder = nullptr;
    eCollisionFilterGroup m_filterGroup = eCollisionFilterDefault;
    bool m_locked = false;
    bool m_isActive = true;
    bool m_activationPending = false;
    bool m_abandoned = false;
    bool m_canLandOn = true;
    bool m_canBlockCharacter = true;
};

}  // namespace Physics
