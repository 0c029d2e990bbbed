#include "game/Objects/InteractiveObjects/Moving/CMovingGround.h"

#include "game/AI/Manager.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"

namespace Interaction {

void CMovingGround::MeasureBody() {
    RwV3d min, max;
    NVec3 offset;
    if (Physics::CPhysicsObject* body = GetPhysicsObject(0)) {
        body->GetBoundingBox(min, max);
        if (const RwMatrix* attachment = body->GetAttachementTransform()) offset = attachment->pos;
    } else {
        GetClumpBounds(&min, &max);
        CreateBoxCollider(NVec3(max) - NVec3(min), nullptr, true, 0);
    }
    m_physicsMinBound = NVec3(min) + offset;
    m_physicsMaxBound = NVec3(max) + offset;
    m_physicsSize = m_physicsMaxBound - m_physicsMinBound;
    m_navHeight = m_physicsMaxBound.y;
}

void CMovingGround::CreateMesh(const std::vector<RwMatrix>& boxes, bool makePortals) {
    DestroyMesh();
    AINavMesh* mesh = nullptr;
    AI::Manager::Instance()->CreateDynamicNavMesh(mesh, boxes, {m_physicsSize.x, m_navHeight, m_physicsSize.z},
                                                  makePortals);
    InitialiseDynamicNavMesh(mesh);
}

void CMovingGround::DestroyMesh() {
    AINavMesh* mesh = GetDynamicNavMesh();
    if (!mesh) return;
    InitialiseDynamicNavMesh(nullptr);
    AI::Manager::Instance()->DestroyDynamicNavMesh(mesh);
}

Physics::CPhysicsCharacterController* CMovingGround::GetCarriedBody(const Context* context) {
    const Characters::CCharacterBehaviour* character = context ? context->GetCharacter() : nullptr;
    Physics::CPhysicsCharacterController* body = character ? character->GetPhysicsController() : nullptr;
    return body && (!body->IsJumping() || body->IsFalling()) ? body : nullptr;
}

bool CMovingGround::CastRay(const NVec3& from, const NVec3& to, int16_t groups, Physics::SRayCastResult& result) {
    return Physics::CBulletPhysics::GetInstance()->RayCast(from, to, result, Physics::eCollisionFilterCharacter, groups,
                                                           true);
}

void CMovingGround::Squash(Characters::CCharacterBehaviour& character, const Physics::SHitInfo& hit, float damage) {
    const Physics::CPhysicsCharacterController* body = character.GetPhysicsController();
    if (body && body->HasOpposingContact(-NVec3(hit.m_norm))) character.ReceiveDamage({.damage = damage});
}

}  // namespace Interaction
