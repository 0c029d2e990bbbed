/*
 * Holds what characters and rigid bodies have in common: defaults for requests, delayed switching
 * and the delivery of hits. Between Lock(true) and Lock(false) SetActive only notes a change,
 * which the unlocking passes to OnActive. A contact arrives as Bullet vectors, is packed into an
 * SHitInfo and goes to the holder first, then to the callback. Abandon cuts all these ties before
 * the object is freed.
 */
#include "game/System/Physics/CPhysicsObject.h"

#include <utility>

#include "game/System/Core/Debug.h"
#include "game/System/Physics/CPhysicsObjectsHolder.h"
#include "game/System/Physics/Convert.h"
#include "game/misc/StringHash.h"

namespace Physics {

CPhysicsObject::~CPhysicsObject() = default;

void CPhysicsObject::SetOnHitCallback(HitCallback callback, void* data) {
    m_hitCB = callback;
    m_hitCBData = data;
}

// Defaults for objects that don't support a request: it is ignored, and RayCast reports a miss
// without touching the result.
void CPhysicsObject::Respot(const RwMatrix&) {}
RwMatrix CPhysicsObject::GetTransform() const { return {}; }
void CPhysicsObject::SetNoContactResponse(bool) {}
void CPhysicsObject::ApplyForce(const RwV3d*) {}
void CPhysicsObject::SetVelocity(const RwV3d*) {}
void CPhysicsObject::SetAngularFactor(float) {}
bool CPhysicsObject::RayCast(const RwV3d&, const RwV3d&, SRayCastResult&) { return false; }
void CPhysicsObject::SetLocalScale(const RwV3d*) {}
void CPhysicsObject::TweakContact(btManifoldPoint*, CPhysicsObject*, bool) {}

bool CPhysicsObject::IsIn(const RwV3d&) {
    RWS_ASSERT(false, "Not implemented!");
    return false;
}

void CPhysicsObject::SetFilter(eCollisionFilterGroup group) {
    RWS_ASSERT(group != eCollisionFilterAllButCombat && group != eCollisionFilterAll, "Invalid filter group!");
    m_filterGroup = group;
}

void CPhysicsObject::SetActive(bool active) {
    if (active == m_isActive) return;
    // Changes at once even when locked, so contact reports already skip the object while OnActive
    // still waits.
    m_isActive = active;
    // Off and on again within one step is no change at all.
    if (m_locked) {
        m_activationPending = !m_activationPending;
    } else {
        OnActive(active);
    }
}

void CPhysicsObject::Lock(bool locked) {
    if (locked == m_locked) return;
    m_locked = locked;
    const bool pending = std::exchange(m_activationPending, false);
    // Pending is set only after an odd number of changes, so OnActive hears just of a real
    // difference. It is cleared beforehand, and a SetActive from within OnActive takes effect
    // directly.
    if (!locked && pending) OnActive(m_isActive);
}

void CPhysicsObject::SetStreamNameHash(const char* name) { mStreamNameHash = UTILS::GetStringHashCI(name); }

void CPhysicsObject::AttachFrame(RwFrame* frame, RwMatrix* attachment) {
    m_frame = frame;
    m_localTransform = attachment;
}

void CPhysicsObject::Abandon() {
    if (m_holder) m_holder->RemovePhysicsObject(this);
    m_holder = nullptr;
    m_hitCB = nullptr;
    AttachFrame(nullptr, nullptr);
    m_abandoned = true;
}

bool CPhysicsObject::OnHit(CPhysicsObject* other, const btVector3* localMe, const btVector3* localOther,
                           const btVector3* worldMe, const btVector3* worldOther, const btVector3* normal,
                           float distance) {
    SHitInfo hit;
    hit.m_mineCollObject = this;
    hit.m_otherCollObject = other;
    hit.m_localMePt = GetRWVector(*localMe);
    hit.m_globalMePt = GetRWVector(*worldMe);
    hit.m_localOtherPt = GetRWVector(*localOther);
    hit.m_globalOtherPt = GetRWVector(*worldOther);
    hit.m_norm = GetRWVector(*normal);
    hit.m_distance = distance;
    return OnHit(hit);
}

bool CPhysicsObject::OnHit(const SHitInfo& hit) {
    // The holder may release this object here. Abandon then clears m_hitCB, so the callback is
    // read only afterwards and is not called. The hit lives on the caller's stack: receivers must
    // copy what they keep.
    if (m_holder) m_holder->OnHit(hit);
    return m_hitCB ? m_hitCB(hit) : true;
}

}  // namespace Physics
