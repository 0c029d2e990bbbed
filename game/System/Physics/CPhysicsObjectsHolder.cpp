/*
 * Treats the bodies of one owner as a unit that is placed, switched and queried together. A holder
 * signs on with the physics world for its hooks and releases its bodies when it is destroyed. Each
 * body is listed with its local transform, which RespotCollisionObjects combines with the owner's
 * matrix. The list entry and the body's holder pointer must change together, or a release would
 * reach into the wrong list.
 */
#include "game/System/Physics/CPhysicsObjectsHolder.h"

#include <algorithm>
#include <limits>

#include "game/System/Core/Debug.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/CPhysicsRigidBody.h"

namespace Physics {

CPhysicsObjectsHolder::CPhysicsObjectsHolder() {
    RWS_ASSERT(CBulletPhysics::GetInstance(), "A holder needs the physics world");
    if (CBulletPhysics* world = CBulletPhysics::GetInstance()) world->AddHolder(this);
}

CPhysicsObjectsHolder::~CPhysicsObjectsHolder() {
    DestroyAllPhysicsObjects();
    if (CBulletPhysics* world = CBulletPhysics::GetInstance()) world->RemoveHolder(this);
}

void CPhysicsObjectsHolder::AddPhysicsObject(CPhysicsObject* object, const RwMatrix* localTransform) {
    RWS_ASSERT(!object->GetHolder(), "This object already has holder!");
    // The old holder gives the object up first, so that two lists never release the same one.
    if (object->GetHolder()) object->GetHolder()->RemovePhysicsObject(object);

    OwnedPtr data(new SBulletObjectData{object, localTransform ? *localTransform : RwMatrix{}});
    RwMatrixOptimize(&data->m_localTransform);
    // Respot takes orthonormal matrices, and this one becomes a factor of what it is given.
    RWS_ASSERT(_rwMatrixOrthogonalError(&data->m_localTransform) <= 0.1f, "Matrix not orthogonal");
    m_bulletObjects.push_back(std::move(data));

    object->SetHolder(this);
    // The holder's switches override the object's own: added to a switched-off holder, it leaves
    // the world too, after the step if it is locked.
    object->SetActive(m_isPhysicsActive);
    object->SetCanLandOn(m_canLandOn);
}

void CPhysicsObjectsHolder::RemovePhysicsObject(CPhysicsObject* object) {
    // An object that is not in this list keeps its holder pointer. Removing does not release the
    // body.
    if (std::erase_if(m_bulletObjects, [&](const auto& data) { return data->m_bulletObj == object; })) {
        object->SetHolder(nullptr);
    }
}

void CPhysicsObjectsHolder::DestroyAllPhysicsObjects() {
    // The member is emptied first and each holder pointer cleared, so nothing that a release calls
    // can alter the list being walked.
    for (const auto& data : std::exchange(m_bulletObjects, {})) {
        data->m_bulletObj->SetHolder(nullptr);
        CBulletPhysics::GetInstance()->ReleaseObject(data->m_bulletObj);
    }
}

void CPhysicsObjectsHolder::ChangePhysicsProperties(float mass, int16_t group, int16_t mask) {
    CBulletPhysics* world = CBulletPhysics::GetInstance();
    for (const auto& data : m_bulletObjects) {
        CPhysicsObject* old = data->m_bulletObj;
        // Mass and collision filters are settled when a body is made, so each body is replaced.
        // The copy exists beside the old one for a moment and needs a free place of its own. If
        // none can be made, as for a character, the old body stays with its old properties.
        CPhysicsObject* copy = world->CopyPhysicsObject(old, mass, group, mask);
        if (!copy) continue;
        // Otherwise the release below would call RemovePhysicsObject and erase an entry from the
        // list in mid-walk. The entry itself stays, and with it the local transform.
        old->SetHolder(nullptr);
        copy->SetHolder(this);
        copy->SetActive(old->IsActive());
        copy->SetNoContactResponse(!old->HasContactResponse());
        copy->SetCanLandOn(old->CanLandOn());
        data->m_bulletObj = copy;
        world->ReleaseObject(old);
    }
}

CPhysicsObject* CPhysicsObjectsHolder::GetPhysicsObject(uint32_t index) const {
    return index < m_bulletObjects.size() ? m_bulletObjects[index]->m_bulletObj : nullptr;
}

RwMatrix* CPhysicsObjectsHolder::GetPhysicsObjectLocalTransform(uint32_t index) const {
    // Points into the separately allocated entry, so it stays valid when the list grows, until the
    // object is removed.
    return index < m_bulletObjects.size() ? &m_bulletObjects[index]->m_localTransform : nullptr;
}

RwMatrix* CPhysicsObjectsHolder::GetPhysicsObjectLocalTransform(const CPhysicsObject* object) const {
    SBulletObjectData* data = GetPhysicsObjectData(object);
    return data ? &data->m_localTransform : nullptr;
}

SBulletObjectData* CPhysicsObjectsHolder::GetPhysicsObjectData(const CPhysicsObject* object) const {
    for (const auto& data : m_bulletObjects) {
        if (data->m_bulletObj == object) return data.get();
    }
    return nullptr;
}

void CPhysicsObjectsHolder::SetVelocity(const RwV3d* velocity) {
    for (const auto& data : m_bulletObjects) data->m_bulletObj->SetVelocity(velocity);
}

void CPhysicsObjectsHolder::ApplyForce(const RwV3d* force) {
    for (const auto& data : m_bulletObjects) data->m_bulletObj->ApplyForce(force);
}

void CPhysicsObjectsHolder::SetLocalScale(const RwV3d* scale) {
    for (const auto& data : m_bulletObjects) data->m_bulletObj->SetLocalScale(scale);
}

// Reaches only the bodies held now. Unlike activity and landing, the setting is not remembered for
// bodies added later.
void CPhysicsObjectsHolder::SetSensorOnly(bool sensorOnly) {
    for (const auto& data : m_bulletObjects) data->m_bulletObj->SetNoContactResponse(sensorOnly);
}

void CPhysicsObjectsHolder::SetPhysicsDebugName(const char* name) {
    for (const auto& data : m_bulletObjects) data->m_bulletObj->SetDebugName(name);
}

void CPhysicsObjectsHolder::SetPhysicsActive(bool active) {
    // Compares the holder's own flag, not the bodies: if one body was switched off by itself while
    // the holder is active, passing true leaves it off.
    if (active == m_isPhysicsActive) return;
    for (const auto& data : m_bulletObjects) data->m_bulletObj->SetActive(active);
    m_isPhysicsActive = active;
}

void CPhysicsObjectsHolder::SetCanLandOn(bool canLandOn) {
    for (const auto& data : m_bulletObjects) data->m_bulletObj->SetCanLandOn(canLandOn);
    m_canLandOn = canLandOn;
}

bool CPhysicsObjectsHolder::IsIn(const RwV3d& point) const {
    return std::any_of(m_bulletObjects.begin(), m_bulletObjects.end(),
                       [&](const auto& data) { return data->m_bulletObj->IsIn(point); });
}

bool CPhysicsObjectsHolder::RayCast(const RwV3d& start, const RwV3d& end, SRayCastResult* result,
                                    bool ignoreNoContactResponse) const {
    for (const auto& data : m_bulletObjects) {
        CPhysicsObject* object = data->m_bulletObj;
        if (ignoreNoContactResponse && !object->HasContactResponse()) continue;
        // The first body hit in list order wins, which need not be the nearest one. The result
        // must not be null.
        if (object->RayCast(start, end, *result)) return true;
    }
    result->m_physicsObject = nullptr;
    return false;
}

RwV3d CPhysicsObjectsHolder::GetBoundingBoxSize() const {
    if (m_bulletObjects.empty()) return {};
    constexpr float kMax = std::numeric_limits<float>::max();
    // Starts inside out, so the first body sets both corners. Bodies spanning x from 0 to 2 and
    // from 5 to 6 give a size of 6, gap included. An empty list returned earlier, as these start
    // values would overflow in the subtraction.
    RwV3d min{kMax, kMax, kMax}, max{-kMax, -kMax, -kMax};
    for (const auto& data : m_bulletObjects) {
        RwV3d objectMin, objectMax;
        data->m_bulletObj->GetBoundingBox(objectMin, objectMax);
        min = {std::min(min.x, objectMin.x), std::min(min.y, objectMin.y), std::min(min.z, objectMin.z)};
        max = {std::max(max.x, objectMax.x), std::max(max.y, objectMax.y), std::max(max.z, objectMax.z)};
    }
    return {max.x - min.x, max.y - min.y, max.z - min.z};
}

void CPhysicsObjectsHolder::RespotCollisionObjects(const RwMatrix* transform) {
    for (const auto& data : m_bulletObjects) {
        RwMatrix matrix;
        // The local transform applies first: a body 1 above the owner's origin ends at (5, 1, 0)
        // when an unrotated owner moves to (5, 0, 0). The transform must carry no scale, since
        // Respot wants an orthonormal product.
        RwMatrixMultiply(&matrix, &data->m_localTransform, transform);
        data->m_bulletObj->Respot(matrix);
    }
}

}  // namespace Physics
