// The mix-in by which an entity owns its bodies.
//
// Objects of one holder never collide with each other, and an object without a holder collides with nothing. The world
// knows every holder from its constructor to its destructor: it asks WantsCollision when two bodies come near for the
// first time, calls the steps' hooks and reports contacts. All of these may create and release bodies and holders, this
// one included.
#pragma once

#include <cstdint>
#include <vector>

#include "platform/rw/core/OwnedPtr.h"
#include "platform/rw/math/RwMatrix.h"

namespace Combat {
class CCollisionContext;
class CDamageReceiver;
}  // namespace Combat
namespace Cursor {
struct SelectRequest;
}
namespace RWS {
class CEventHandler;
}

namespace Physics {

class CPhysicsObject;
struct SHitInfo;
struct SRayCastResult;

struct SBulletObjectData {
    CPhysicsObject* m_bulletObj;
    RwMatrix m_localTransform;  // relative to the entity
};

class CPhysicsObjectsHolder {
public:
    CPhysicsObjectsHolder();
    CPhysicsObjectsHolder(const CPhysicsObjectsHolder&) = delete;
    CPhysicsObjectsHolder& operator=(const CPhysicsObjectsHolder&) = delete;
    virtual ~CPhysicsObjectsHolder();

    virtual void OnHit(const SHitInfo&) {}  // every contact point of its objects, after each tick's steps
    virtual void OnAfterPhysicsStep() {}
    virtual void OnPrePhysicsStep() {}
    virtual Combat::CCollisionContext* GetCollisionContext(unsigned) { return nullptr; }
    virtual RWS::CEventHandler* PhysicsObjectGetEventHandler() { return nullptr; }
    virtual Combat::CDamageReceiver* GetDamageReceiver() { return nullptr; }
    // Asked often for a pair that is refused, never again for one that is accepted: cheap, and without side effects.
    virtual bool WantsCollision(CPhysicsObjectsHolder*) { return true; }
    virtual bool IsPlayerCollider() { return false; }
    virtual void GetCursorDebugInfo(Cursor::SelectRequest*) {}
    // Remakes every rigid body with these; hit callbacks, attached frames and names are not carried over.
    virtual void ChangePhysicsProperties(float mass, int16_t group, int16_t mask);

    // A local transform of null is the identity.
    void AddPhysicsObject(CPhysicsObject* object, const RwMatrix* localTransform);
    void RemovePhysicsObject(CPhysicsObject* object);  // does not release it
    void DestroyAllPhysicsObjects();

    bool ContainsPhysicsObject(const CPhysicsObject* object) const { return GetPhysicsObjectData(object) != nullptr; }
    uint32_t GetPhysicsObjectsCount() const { return static_cast<uint32_t>(m_bulletObjects.size()); }
    // Null past the end or for a stranger.
    CPhysicsObject* GetPhysicsObject(uint32_t index) const;
    RwMatrix* GetPhysicsObjectLocalTransform(uint32_t index) const;
    RwMatrix* GetPhysicsObjectLocalTransform(const CPhysicsObject* object) const;
    SBulletObjectData* GetPhysicsObjectData(const CPhysicsObject* object) const;

    // To every object.
    void SetVelocity(const RwV3d* velocity);
    void ApplyForce(const RwV3d* force);
    void SetLocalScale(const RwV3d* scale);
    void SetSensorOnly(bool sensorOnly);
    void SetPhysicsDebugName(const char* name);
    // These two hold for objects that come later, too.
    void SetPhysicsActive(bool active);
    bool GetPhysicsActive() const { return m_isPhysicsActive; }
    void SetCanLandOn(bool canLandOn);
    bool CanLandOn() const { return m_canLandOn; }

    bool IsIn(const RwV3d& point) const;
    // The first object in order of joining that is hit, not the nearest.
    bool RayCast(const RwV3d& start, const RwV3d& end, SRayCastResult* result, bool ignoreNoContactResponse) const;
    RwV3d GetBoundingBoxSize() const;  // of all objects together
    float GetCollisionRadius() const { return 0; }
    // Puts every object where the entity is.
    void RespotCollisionObjects(const RwMatrix* transform);

protected:
    bool m_fullPhysicsControl = false;  // for derived classes

private:
    std::vector<OwnedPtr<SBulletObjectData>> m_bulletObjects;
    bool m_isPhysicsActive = true;
    bool m_canLandOn = true;
};

}  // namespace Physics
