/*
 * Turns the mass, masks and shapes of an entity's packet into bodies of the physics world. The
 * numbers are read first and kept in members; shapes and simple colliders use those members when
 * they make a body. The entity's matrix is split in two: a rotation with position, which places
 * the bodies, and a scale, which goes into boxes and resource shapes. Messages that the data names
 * switch the bodies on and off.
 */
#include "game/Objects/Physics/CCollisionObject.h"

#include <iterator>

#include "game/QuorveFrameWork/Entities/AttachedResources.h"
#include "game/QuorveFrameWork/Entities/CAttributeHandler.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/CPhysicsRigidBody.h"
#include "game/misc/StringHash.h"
#include "platform/rw/math/RwV3d.h"

namespace Physics {

// In the order in which the data chooses among them.
static constexpr int16_t kGroups[] = {
    eCollisionFilterCharacter, eCollisionFilterCombat,     eCollisionFilterStatic,   eCollisionFilterDefault,
    eCollisionFilterKinematic, eCollisionFilterProjectile, eCollisionFilterCustom01,
};
// Ids 6 to 12 pick the seven entries of kGroups: id 8 gives kGroups[2], the static group. Ids 4
// and 5 are not in the attribute table, because LinkMessages reads them in a pass of its own.
static constexpr uint32_t kFirstMask = 6, kActivateMsg = 4, kDeactivateMsg = 5;

const RWS::ClassId CCollisionObject::kClassId = RWS::CAttributeHandler::RegisterClassName("CCollisionObject");

const RWS::AttributeTable<CCollisionObject> CCollisionObject::kAttributes = {
    {1, &CCollisionObject::m_sensorOnly},
    {2, &CCollisionObject::m_mass},
    {kFirstMask, kFirstMask + std::size(kGroups) - 1, &CCollisionObject::ReadMask},
    {13, [](CCollisionObject& self, const auto& command) { self.SetCanLandOn(command.GetAs_bool()); }},
    {14, [](CCollisionObject& self, const auto& command) { self.SetOverrideCollisionGroup(command.GetAs_int()); }},
};

void CCollisionObject::HandleAttributes(const RWS::CAttributePacket& packet) {
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
    // Shapes need the mass and the masks.
    RWS::ForAllResources(packet, [this](const RWS::CResource& resource) { ReadShapes(resource); });
}

void CCollisionObject::ReadMask(const RWS::CAttributeCommand& command) {
    if (command.GetAs_bool()) m_collisionMask |= kGroups[command.GetCommandId() - kFirstMask];
}

void CCollisionObject::ReadShapes(const RWS::CResource& resource) {
    if (!UTILS::StringsEqualCI(resource.GetType(), "BDYN")) return;
    RwV3d scale;
    GetColliderScale(&scale);
    // A body with mass can move, so it leaves the static group that the member starts with.
    if (HasMass()) m_collisionGroup = eCollisionFilterDefault;
    CBulletPhysics::GetInstance()->ReadObject(m_mass, scale, resource.GetData(), resource.GetSize(), m_collisionGroup,
                                              m_collisionMask, this, resource.GetName());
}

void CCollisionObject::LinkMessages(const RWS::CAttributePacket& packet, RWS::CEventHandler& owner) {
    for (RWS::CAttributeCommandIterator command(packet, kClassId); !command.IsFinished(); ++command) {
        if (command->GetCommandId() == kActivateMsg) owner.ReplaceLinkedMsg(mActivateCDMsg, command->GetAs_char_ptr());
        if (command->GetCommandId() == kDeactivateMsg) {
            owner.ReplaceLinkedMsg(mDeactivateCDMsg, command->GetAs_char_ptr());
        }
    }
}

void CCollisionObject::HandleEvents(RWS::CMsg& msg) {
    if (msg == mActivateCDMsg) {
        SetPhysicsActive(true);
    } else if (msg == mDeactivateCDMsg) {
        SetPhysicsActive(false);
    }
}

void CCollisionObject::PostCreate(const RWS::CAttributePacket*) {
    FollowEntity();
    if (m_sensorOnly) SetSensorOnly(true);
}

void CCollisionObject::FollowEntity() {
    RwMatrix transform;
    RwV3d scale;
    // The scale is not used here: only the place is passed on, so a new scale of the entity
    // doesn't resize its bodies.
    GetColliderTransformAndScale(&transform, &scale);
    RespotCollisionObjects(&transform);
}

void CCollisionObject::FollowLoadedMatrix(const RWS::CAttributePacket& packet) {
    for (RWS::CAttributeCommandIterator command(packet, RWS::CSystemCommands::GetClassId()); !command.IsFinished();
         ++command) {
        // FollowEntity reads the owner's matrix and not the command's, so the owner must have
        // taken in the command before.
        if (command->GetCommandId() == RWS::CSystemCommands::LoadMatrix) FollowEntity();
    }
}

void CCollisionObject::ChangePhysicsProperties(float mass, int16_t group, int16_t mask) {
    CPhysicsObjectsHolder::ChangePhysicsProperties(mass, group, mask);
    // Kept for bodies made later: the mask for all of them, the group for resource shapes without
    // mass.
    m_collisionGroup = group;
    m_collisionMask = mask;
}

void CCollisionObject::SetOverrideCollisionGroup(int choice) {
    mUseOverrideCollisionGroup = choice != 0;
    // Choices count from 1 so that 0 can mean none: 3 gives kGroups[2], the static group.
    if (choice >= 1 && choice <= static_cast<int>(std::size(kGroups))) mOverrideCollisionGroup = kGroups[choice - 1];
}

void CCollisionObject::GetColliderScale(RwV3d* scale) const {
    // The rows of the matrix are the entity's axes, so their lengths are its scale: a right row of
    // (0, 0, 3) gives 3 for x, however the entity is turned.
    const RwMatrix* matrix = GetCollisionObjectMatrix();
    *scale = {RwV3dLength(matrix->right), RwV3dLength(matrix->up), RwV3dLength(matrix->at)};
}

void CCollisionObject::GetColliderTransformAndScale(RwMatrix* transform, RwV3d* scale) const {
    GetColliderScale(scale);
    RwMatrixOrthoNormalize(transform, GetCollisionObjectMatrix());
}

// Not for a number that makes no sense either.
bool CCollisionObject::HasMass() const { return m_mass >= 1e-5f; }

static RwMatrix PlaceOf(const RwMatrix& entity, const RwMatrix* local) {
    RwMatrix place = entity;
    // The local matrix acts first, the entity's second. Callers pass an entity matrix without
    // scale, so a local offset of 2 stays 2 units even when the entity is scaled by 3.
    if (local) RwMatrixMultiply(&place, local, &entity);
    return place;
}

int16_t CCollisionObject::GetGroup(bool kinematic) const {
    if (HasMass()) return eCollisionFilterDefault;
    return kinematic ? eCollisionFilterKinematic : eCollisionFilterStatic;
}

CPhysicsObject* CCollisionObject::CreateSphereCollider(float radius, const RwMatrix* local, bool kinematic) {
    RwMatrix transform;
    RwV3d scale;
    GetColliderTransformAndScale(&transform, &scale);
    const int16_t group = GetGroup(kinematic);
    return Keep(CBulletPhysics::GetInstance()->CreateRigidBodySphere(
                    PlaceOf(transform, local), radius, HasMass() ? m_mass : 0, m_friction, group, m_collisionMask),
                local);
}

CPhysicsObject* CCollisionObject::CreateBoxCollider(const RwV3d& size, const RwMatrix* local, bool kinematic,
                                                    int16_t group) {
    RwMatrix transform;
    RwV3d scale;
    GetColliderTransformAndScale(&transform, &scale);
    // Bullet takes a mass of exactly 0 for a body that forces don't move, so tiny and negative
    // masses must become 0.
    if (!HasMass()) m_mass = 0;
    // The caller's group wins, then the data's choice, then the mass; an override therefore holds
    // even for a box with mass.
    if (!group && mUseOverrideCollisionGroup) group = mOverrideCollisionGroup;
    if (!group) group = GetGroup(kinematic);
    // Bullet measures a box from its centre: size 1 at scale 4 gives a half extent of 2.
    const RwV3d halfExtents{size.x * scale.x / 2, size.y * scale.y / 2, size.z * scale.z / 2};
    return Keep(CBulletPhysics::GetInstance()->CreateRigidBodyBox(PlaceOf(transform, local), halfExtents, m_mass,
                                                                  m_friction, group, m_collisionMask),
                local);
}

CPhysicsObject* CCollisionObject::Keep(CPhysicsObject* body, const RwMatrix* local) {
    if (!body) return nullptr;
    AddPhysicsObject(body, local);
    body->SetDebugName(mp_debugCollisionName);
    return body;
}

}  // namespace Physics
