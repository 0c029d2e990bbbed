// How the world makes, copies and frees its objects, and its ray cast.

#include <algorithm>

#include "game/System/Core/Debug.h"
#include "game/System/Physics/BulletWorld.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/CPhysicsObjectsHolder.h"
#include "game/System/Physics/CPhysicsRigidBody.h"
#include "game/System/Physics/Characters/CDynamicCharacterController.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"
#include "game/System/Physics/Convert.h"
#include "game/System/Physics/WorldMeshShape.h"
#include "libs/bullet/Extras/BulletBinaryConverter/BulletBinaryConverter.h"

namespace Physics {

namespace {

constexpr float kCopyFriction = 0.5f;

CollisionShapeRef Share(btCollisionShape* shape) { return new CCollisionShapeRefCounter(shape); }

// A plane, or something with one in it: nothing that could fall.
bool IsEndless(const btCollisionShape& shape) {
    btVector3 min, max;
    shape.getAabb(btTransform::getIdentity(), min, max);
    return max.y() >= BT_LARGE_FLOAT;
}

// Only capsules can be copied. Null for any other shape.
btCollisionShape* CopyShape(const btCollisionShape& shape, const RwV3d& scale) {
    RWS_ASSERT(shape.getShapeType() == CAPSULE_SHAPE_PROXYTYPE, "Unsupported shape copy!");
    if (shape.getShapeType() != CAPSULE_SHAPE_PROXYTYPE) return nullptr;
    const auto& capsule = static_cast<const btCapsuleShape&>(shape);
    const btVector3 old = capsule.getLocalScaling();  // in the sizes already, and the copy gets it again
    auto* copy =
        new btCapsuleShape(capsule.getRadius() / old.x() * scale.x, 2 * capsule.getHalfHeight() / old.y() * scale.y);
    copy->setLocalScaling(old);
    return copy;
}

class OurClosestRayResultCallback : public btCollisionWorld::ClosestRayResultCallback {
public:
    OurClosestRayResultCallback(const btVector3& from, const btVector3& to, int group, int mask, bool ignore)
        : ClosestRayResultCallback(from, to), m_ignoreNoContactResponse(ignore) {
        m_collisionFilterGroup = group;
        m_collisionFilterMask = mask;
    }
    btScalar addSingleResult(btCollisionWorld::LocalRayResult& hit, bool normalInWorldSpace) override {
        if (m_ignoreNoContactResponse && !hit.m_collisionObject->hasContactResponse()) return m_closestHitFraction;
        return ClosestRayResultCallback::addSingleResult(hit, normalInWorldSpace);
    }

private:
    bool m_ignoreNoContactResponse;
};

template <class Table, class Object>
void PutIntoFreeSlot(Table& table, uint32_t& count, Object* object) {
    const auto slot = std::find(table.begin(), table.end(), nullptr);
    *slot = object;
    object->SetID(static_cast<uint32_t>(slot - table.begin()));
    ++count;
}

template <class Table, class Object>
bool TakeOut(Table& table, uint32_t& count, Object* object) {
    if (object->GetID() >= table.size() || table[object->GetID()] != object) return false;
    table[object->GetID()] = nullptr;
    --count;
    return true;
}

}  // namespace

CPhysicsRigidBody* CBulletPhysics::AddRigidBody(const btTransform& start, const CollisionShapeRef& shape, float mass,
                                                float friction, int16_t group, int16_t mask) {
    RWS_ASSERT(m_numRigidBodies < kMaxRigidBodies, "Too many rigid bodies!");
    if (m_numRigidBodies == kMaxRigidBodies) return nullptr;

    const bool dynamic = mass >= SIMD_EPSILON && !IsEndless(*shape->GetShape());
    btVector3 inertia(0, 0, 0);
    if (dynamic) shape->GetShape()->calculateLocalInertia(mass, inertia);
    btRigidBody::btRigidBodyConstructionInfo info(dynamic ? mass : 0, new btDefaultMotionState(start),
                                                  shape->GetShape(), inertia);
    info.m_friction = friction;
    auto* bulletBody = new btRigidBody(info);
    if (!dynamic) {
        bulletBody->setCollisionFlags(btCollisionObject::CF_KINEMATIC_OBJECT);
        bulletBody->setActivationState(DISABLE_DEACTIVATION);
    }
    if (dynamic_cast<const WorldMeshShape*>(shape->GetShape())) {
        SetCollisionFlag(*bulletBody, btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK, true);
    }
    auto* body = new CPhysicsRigidBody(kMaxRigidBodies, &m_bullet->m_dynamicsWorld, bulletBody, shape, group, mask);
    PutIntoFreeSlot(m_rigidBodies, m_numRigidBodies, body);
    body->SetFilter(static_cast<eCollisionFilterGroup>(group));
    body->SetCanBlockCharacter(group != eCollisionFilterDefault);
    body->Lock(m_stepping);
    return body;
}

CPhysicsRigidBody* CBulletPhysics::AddRigidBody(const RwMatrix& start, const CollisionShapeRef& shape, float mass,
                                                float friction, int16_t group, int16_t mask) {
    return AddRigidBody(GetBulletTransform(start), shape, mass, friction, group, mask);
}

CPhysicsRigidBody* CBulletPhysics::CreateRigidBodySphere(const RwMatrix& start, float radius, float mass,
                                                         float friction, int16_t group, int16_t mask) {
    return AddRigidBody(start, Share(new btSphereShape(radius)), mass, friction, group, mask);
}

CPhysicsRigidBody* CBulletPhysics::CreateRigidBodyBox(const RwMatrix& start, const RwV3d& halfExtents, float mass,
                                                      float friction, int16_t group, int16_t mask) {
    return AddRigidBody(start, Share(new btBoxShape(GetBulletVector(halfExtents))), mass, friction, group, mask);
}

CPhysicsRigidBody* CBulletPhysics::CreateRigidBodyCylinder(const RwMatrix& start, const RwV3d& halfExtents, float mass,
                                                           float friction, int16_t group, int16_t mask) {
    return AddRigidBody(start, Share(new btCylinderShape(GetBulletVector(halfExtents))), mass, friction, group, mask);
}

CPhysicsRigidBody* CBulletPhysics::CreateRigidBodyCapsule(const RwMatrix& start, float radius, float height, float mass,
                                                          float friction, int16_t group, int16_t mask) {
    return AddRigidBody(start, Share(new btCapsuleShape(radius, height)), mass, friction, group, mask);
}

CPhysicsRigidBody* CBulletPhysics::CreateRigidBodyWorld(const RwMatrix& start, RpWorld* world, float mass,
                                                        float friction, int16_t group, int16_t mask) {
    WorldMeshShape* shape = WorldMeshShape::Create(*world);
    return shape ? AddRigidBody(start, Share(shape), mass, friction, group, mask) : nullptr;
}

CPhysicsRigidBody* CBulletPhysics::CopyPhysicsObject(CPhysicsObject* object, float mass, int16_t group, int16_t mask) {
    if (object->GetObjectType() != CPhysicsObject::kRigidBody) return nullptr;
    const auto* body = static_cast<CPhysicsRigidBody*>(object);
    auto* copy = AddRigidBody(body->GetTransform(), body->GetCollisionShapeRef(), mass, kCopyFriction, group, mask);
    if (copy && body->GetBulletRigidBody()->getLinearDamping() > 0) copy->SetComesToRest();
    return copy;
}

CPhysicsCharacterController* CBulletPhysics::CreateCharacterController(const RwMatrix& start, CPhysicsObject* object,
                                                                       const RwV3d& scale, float mass) {
    const bool convex =
        object->GetObjectType() == CPhysicsObject::kRigidBody && object->GetBulletCollisionShape()->isConvex();
    RWS_ASSERT(convex, "convex shape required for character controller");
    if (!convex) return nullptr;
    const CollisionShapeRef shape = static_cast<CPhysicsRigidBody*>(object)->GetCollisionShapeRef();
    CPhysicsCharacterController* character = CreateCharacterController(start, shape, scale, mass != 0, 1);
    ReleaseObject(object);
    return character;
}

CPhysicsCharacterController* CBulletPhysics::CreateCharacterController(const RwMatrix& start, float width, float height,
                                                                       float mass) {
    return CreateCharacterController(start, Share(new btCapsuleShape(width, height)), {1, 1, 1}, false, mass);
}

CPhysicsCharacterController* CBulletPhysics::CreateCharacterController(const RwMatrix& start,
                                                                       const CollisionShapeRef& shape,
                                                                       const RwV3d& scale, bool copyShape, float mass) {
    RWS_ASSERT(m_numCharacters < kMaxCharacters, "Too many characters!");
    if (m_numCharacters == kMaxCharacters) return nullptr;
    btCollisionShape* copy = copyShape ? CopyShape(*shape->GetShape(), scale) : nullptr;
    if (copyShape && !copy) return nullptr;

    auto* controller = new CDynamicCharacterController(GetBulletTransform(start), copy ? Share(copy) : shape,
                                                       &m_bullet->m_dynamicsWorld, mass);
    auto* character = new CPhysicsCharacterController(&m_bullet->m_dynamicsWorld, controller);
    PutIntoFreeSlot(m_characters, m_numCharacters, character);
    character->SetFilter(eCollisionFilterCharacter);
    m_bullet->m_dynamicsWorld.addAction(controller);
    character->Lock(m_stepping);
    return character;
}

void CBulletPhysics::ReleaseObject(CPhysicsObject* object) {
    bool known = false;
    if (object && object->GetObjectType() == CPhysicsObject::kCharacter) {
        known = TakeOut(m_characters, m_numCharacters, object);
        RWS_ASSERT(known, "Releasing invalid character!");
    } else {
        known = object && TakeOut(m_rigidBodies, m_numRigidBodies, object);
        RWS_ASSERT(known, "Releasing invalid rigid body!");
    }
    if (!known) return;
    object->Abandon();
    if (m_stepping) {
        m_releasedObjects.push_back(object);
    } else {
        Free(object);
    }
}

void CBulletPhysics::Free(CPhysicsObject* object) {
    if (object->GetObjectType() == CPhysicsObject::kCharacter) {
        m_bullet->m_dynamicsWorld.removeAction(static_cast<CPhysicsCharacterController*>(object)->GetBulletCharacter());
    }
    delete object;
    m_bullet->ForgetIfEmpty();
}

bool CBulletPhysics::RayCast(const RwV3d& start, const RwV3d& end, SRayCastResult& result, int16_t group, int16_t mask,
                             bool ignoreNoContactResponse) {
    result.m_physicsObject = nullptr;
    const btVector3 from = GetBulletVector(start), to = GetBulletVector(end);
    if (!CheckNaNs(from) || !CheckNaNs(to)) return false;
    OurClosestRayResultCallback closest(from, to, group, mask, ignoreNoContactResponse);
    m_bullet->m_dynamicsWorld.rayTest(from, to, closest);
    if (!closest.hasHit()) return false;
    result = {GetPhysicsObject(closest.m_collisionObject), GetRWVector(closest.m_hitNormalWorld),
              GetRWVector(closest.m_hitPointWorld)};
    return true;
}

void CBulletPhysics::ReadObject(float mass, const RwV3d&, const void* data, uint32_t size, int16_t group, int16_t mask,
                                CPhysicsObjectsHolder* holder, const char* resourceName) {
    m_addedObjectMass = mass;
    m_addedObjectsGroup = group;
    m_addedObjectsMask = mask;
    m_lastAddedObjects.clear();
    BulletBinaryConverter(this).loadFromMemory(data, size);
    if (!holder) return;
    for (CPhysicsObject* body : m_lastAddedObjects) {
        const RwMatrix offset = body->GetTransform();
        holder->AddPhysicsObject(body, &offset);
        if (resourceName) body->SetStreamNameHash(resourceName);
    }
}

void CBulletPhysics::ShapeAdded(btCollisionShape* shape, const btVector3&, const btTransform& transform) {
    CPhysicsObject* body =
        AddRigidBody(transform, Share(shape), m_addedObjectMass, 0, m_addedObjectsGroup, m_addedObjectsMask);
    if (body) m_lastAddedObjects.push_back(body);
}

void CBulletPhysics::PrintMessage(const char* text) { RWS_WARNING(text); }

}  // namespace Physics
