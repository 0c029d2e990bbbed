#include "game/System/Physics/Characters/CPhysicsCharacterController.h"

#include <algorithm>

#include "BulletCollision/NarrowPhaseCollision/btManifoldPoint.h"
#include "game/System/Core/Debug.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/Characters/CBulletCharacterController.h"
#include "game/System/Physics/Convert.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/math/RwV3d.h"

namespace Physics {

namespace {

constexpr float kMaxSinking = 0.1f;     // deeper than this a falling character would end behind the surface
constexpr float kUprightWall = -1e-3f;  // what rounding leaves of the upright part of a wall's normal
constexpr size_t kUsualContacts = 32;
constexpr float kOpposing = -0.9f;         // cosine between a movement and what stops it
constexpr float kBumpSeconds = 1 / 30.0f;  // how long another character's push has the body

}  // namespace

CPhysicsCharacterController::CPhysicsCharacterController(btDiscreteDynamicsWorld* world,
                                                         CBulletCharacterController* character)
    : CPhysicsObject(CBulletPhysics::kMaxCharacters, world), m_character(character) {
    for (auto* contacts : {&m_prevBlockingContacts, &m_currentBlockingContacts}) contacts->reserve(kUsualContacts);
    m_character->setCDUserPointer(this);
    SetCanBlockCharacter(false);
}

CPhysicsCharacterController::~CPhysicsCharacterController() { delete m_character; }

void CPhysicsCharacterController::OnActive(bool active) { m_character->setActive(active); }

void CPhysicsCharacterController::Update(float seconds) {
    UpdateAttachements();
    std::swap(m_prevBlockingContacts, m_currentBlockingContacts);
    m_currentBlockingContacts.clear();
    if (m_NoFrictionDuration > 0) m_NoFrictionDuration -= seconds;
}

void CPhysicsCharacterController::PostStep() { m_character->postStep(); }

void CPhysicsCharacterController::UpdateAttachements() {
    if (!GetAttachedFrame()) return;
    RwV3d position = GetRWVector(m_character->getWorldTransform().getOrigin());
    if (const RwMatrix* attachment = GetAttachementTransform()) position = position + attachment->pos;
    RwMatrix* matrix = RwFrameGetMatrix(GetAttachedFrame());
    matrix->pos = position;
    RwMatrixUpdate(matrix);
    RwFrameUpdateObjects(GetAttachedFrame());
}

// In the air nothing solid holds a character up by its sides or its head: such contacts push it sideways only, and
// don't rub. Those at its feet carry it.
void CPhysicsCharacterController::TweakContact(btManifoldPoint* point, CPhysicsObject* other, bool secondBody) {
    const btVector3& local = secondBody ? point->m_localPointB : point->m_localPointA;
    btVector3& normal = point->m_normalWorldOnB;
    const float towardsMe = secondBody ? -1 : 1;
    const bool atFeet = local.y() <= -m_character->getFeetHeight();

    if (m_character->onGround()) {
        m_NoFrictionDuration = 0;
    } else if (other->GetObjectType() == kRigidBody && normal.y() * towardsMe >= kUprightWall) {
        point->m_combinedFriction = 0;
        if (!atFeet && point->getDistance() > -kMaxSinking) {
            normal.setY(0);
            if (normal.length2() <= 1e-5f) {  // it has no side to push to: from the contact to the centre, then
                const btVector3& contact = secondBody ? point->m_positionWorldOnB : point->m_positionWorldOnA;
                normal = (m_character->getWorldTransform().getOrigin() - contact) * towardsMe;
            }
            normal.safeNormalize();
        }
    }
    if (!atFeet && other->CanBlockCharacter() && other->HasContactResponse()) {
        m_currentBlockingContacts.push_back(GetRWVector(normal * towardsMe));
    }
}

bool CPhysicsCharacterController::HasOpposingContact(const RwV3d& direction) const {
    return std::any_of(m_prevBlockingContacts.begin(), m_prevBlockingContacts.end(),
                       [&](const RwV3d& normal) { return RwV3dDotProduct(direction, normal) <= kOpposing; });
}

void CPhysicsCharacterController::SetMoveVelocity(const RwV3d& move) {
    btVector3 velocity = GetBulletVector(move);
    if (!CheckNaNs(velocity)) return;
    m_walks = velocity.length2() > 1e-5f;
    // In the air nobody pushes on against a wall that he touches. A swimmer does, and slides along it.
    if (m_walks && !m_swims && !IsOnGround() &&
        HasOpposingContact(GetRWVector((m_character->getRotation() * velocity).normalized()))) {
        if (velocity.y() == 0) return;
        velocity = {0, velocity.y(), 0};  // who opens his parasol at a wall still comes down along it
    }
    m_character->setWalkDirection(velocity);
}

// Two who merely touch don't: the ground doesn't rub, and they would keep each other sliding for ever.
// Nor is a walker by another, or when he has all but stopped: in a knot of them none would ever get his legs back.
bool CPhysicsCharacterController::IsBumpedBy(const CPhysicsCharacterController& other, float distance) const {
    constexpr float kOverlap = 0.05f, kCreepingSq = 1;
    const bool shovedAtMe =
        other.m_character->getFullPhysicsControlDuration() > kBumpSeconds &&
        RwV3dDotProduct(other.GetLinearVelocity(), GetTransform().pos - other.GetTransform().pos) > 0;
    const bool walksOn =
        m_walks && (other.m_walks || RwV3dDotProduct(GetLinearVelocity(), GetLinearVelocity()) < kCreepingSq);
    return m_pushable && (shovedAtMe || (!walksOn && (m_walks || other.m_walks || distance < -kOverlap)));
}

bool CPhysicsCharacterController::OnHit(CPhysicsObject* other, const btVector3* localMe, const btVector3* localOther,
                                        const btVector3* worldMe, const btVector3* worldOther, const btVector3* normal,
                                        float distance) {
    const bool solid = other && other->HasContactResponse();
    const bool bumped = solid && other->GetObjectType() == kCharacter &&
                        IsBumpedBy(*static_cast<CPhysicsCharacterController*>(other), distance);
    if (solid) {
        const bool fell = IsFalling();
        m_character->onHit(other, *localMe, *localOther, *normal);
        if (IsAbandoned() || other->IsAbandoned()) return false;
        if (fell && IsOnGround()) UpdateAttachements();  // landing has set it on the ground
    }
    const bool goesOn = CPhysicsObject::OnHit(other, localMe, localOther, worldMe, worldOther, normal, distance);
    // Only now, and never instead of a longer push: its holder doesn't part it from another while the physics has it.
    if (bumped && m_character->getFullPhysicsControlDuration() < kBumpSeconds) {
        m_character->doFullPhysicsControl(kBumpSeconds, true);
    }
    return goesOn;
}

bool CPhysicsCharacterController::HasHitCB() { return !IsAbandoned(); }

void CPhysicsCharacterController::Respot(const RwMatrix* matrix, bool resetVelocity) {
    if (!CheckNaNs(*matrix)) return;
    RWS_ASSERT(_rwMatrixOrthogonalError(matrix) <= 0.01f, "Physics objects require orthogonal matrices!");
    m_character->warp(GetBulletVector(matrix->pos), resetVelocity);
    SetRotation(*matrix);
    UpdateAttachements();
}

RwMatrix CPhysicsCharacterController::GetTransform() const { return GetRWTransform(m_character->getWorldTransform()); }

void CPhysicsCharacterController::GetBoundingBox(RwV3d& min, RwV3d& max) {
    btVector3 bulletMin(0, 0, 0), bulletMax(0, 0, 0);
    m_character->getAabb(bulletMin, bulletMax);
    min = GetRWVector(bulletMin);
    max = GetRWVector(bulletMax);
}

RwV3d CPhysicsCharacterController::GetBoundingBoxSize() {
    RwV3d min, max;
    GetBoundingBox(min, max);
    return max - min;
}

btCollisionShape* CPhysicsCharacterController::GetBulletCollisionShape() { return m_character->getCollisionShape(); }

void CPhysicsCharacterController::SetNoContactResponse(bool noResponse) {
    m_character->SetNoContactResponse(noResponse);
}
void CPhysicsCharacterController::ApplyForce(const RwV3d* force) {
    m_character->applyCentralForce(GetBulletVector(*force));
}
void CPhysicsCharacterController::SetVelocity(const RwV3d* velocity) {
    m_character->setVelocity(GetBulletVector(*velocity));
}
void CPhysicsCharacterController::ClearForces() { m_character->clearForces(); }

void CPhysicsCharacterController::SetRelativeVelocity(const RwV3d& velocity) {
    if (CheckNaNs(velocity)) m_character->setRelativeVelocity(GetBulletVector(velocity));
}
RwV3d CPhysicsCharacterController::GetLinearVelocity() const { return GetRWVector(m_character->getLinearVelocity()); }
RwV3d CPhysicsCharacterController::GetAproxTargetPos(const RwV3d& move) const {
    return GetRWVector(m_character->getApproxTargetPos(GetBulletVector(move)));
}

void CPhysicsCharacterController::SetGravity(float gravity) { m_character->setGravity(gravity); }
void CPhysicsCharacterController::Jump(float maxHeight) {
    m_character->setMaxJumpHeight(maxHeight);
    m_character->jump();
}
float CPhysicsCharacterController::GetJumpSpeed() const { return m_character->GetJumpSpeed(); }
void CPhysicsCharacterController::SetCharacterJumpLandedCB(void (*callback)(void*), void* data) {
    m_character->setJumpLandedCB(callback, data);
}
bool CPhysicsCharacterController::IsJumping() const { return m_character->isJumping(); }
bool CPhysicsCharacterController::IsFalling() const { return m_character->isFalling(); }
bool CPhysicsCharacterController::IsOnGround() const { return m_character->onGround(); }

void CPhysicsCharacterController::DoFullPhysicsControl(float seconds, bool stopWhenResting) {
    m_character->doFullPhysicsControl(seconds, stopWhenResting);
}
void CPhysicsCharacterController::DoFullPhysicsControlWhenResting(float seconds) {
    m_character->doFullPhysicsControlWhenResting(seconds);
}
bool CPhysicsCharacterController::IsUnderFullPhysicsControl() const {
    return m_character->getFullPhysicsControlDuration() > 0;
}

void CPhysicsCharacterController::StickToHeight(bool stick, float height) { m_character->stickToHeight(stick, height); }
void CPhysicsCharacterController::SetSwimming(bool swimming) {
    m_swims = swimming;
    m_character->SetSwimming(swimming);
}
void CPhysicsCharacterController::SetSwinging(bool swinging) { m_character->SetSwinging(swinging); }
void CPhysicsCharacterController::SetAllowUpwardMovement(bool allow) { m_character->AllowUpwardMovement(allow); }
bool CPhysicsCharacterController::GetUpwardMovementAllowed() const { return m_character->GetUpwardMovementAllowed(); }
void CPhysicsCharacterController::SetFullAnimControl(bool control) { m_character->SetFullAnimControl(control); }
bool CPhysicsCharacterController::GetFullAnimControl() const { return m_character->GetFullAnimControl(); }

void CPhysicsCharacterController::SetRotation(const RwMatrix& matrix) {
    if (CheckNaNs(matrix)) m_character->setRotation(GetBulletRotation(matrix));
}
void CPhysicsCharacterController::SetShapeRotation(const RwMatrix& matrix) {
    m_character->setShapeRotation(GetBulletRotation(matrix));
}
void CPhysicsCharacterController::ClearShapeRotation(const RwMatrix& matrix) {
    m_character->clearShapeRotation(GetBulletRotation(matrix));
}

}  // namespace Physics
