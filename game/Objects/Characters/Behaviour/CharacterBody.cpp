// CCharacterBehaviour: its body in the physics world.
#include <algorithm>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Combat/CCharacterCombatContext.h"
#include "game/Objects/InteractiveObjects/CCharacterInteractionContext.h"
#include "game/System/Core/Debug.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"

namespace Characters {

// Its combat capsules are bodies too, and may have come first.
void CCharacterBehaviour::CreateDefaultCollider() {
    // The first body that isn't a combat capsule gives its shape to the controller. The walk ends
    // at the first null, and if nothing was found the controller is sized from the clump instead.
    for (uint32_t i = 0; Physics::CPhysicsObject* body = GetPhysicsObject(i); ++i) {
        if (body->GetCollisionFilter() != Physics::eCollisionFilterCombat) return CreatePhysicsController(body);
    }
    CreatePhysicsController(nullptr);
}

void CCharacterBehaviour::CreatePhysicsController(Physics::CPhysicsObject* shape) {
    constexpr float kLeastMass = 1e-5f;
    // Written as a negation so that a mass that is not a number is caught along with zero and
    // negative ones.
    if (!(m_mass >= kLeastMass)) m_mass = kLeastMass;
    RwMatrix place;
    RwV3d scale;
    GetColliderTransformAndScale(&place, &scale);
    Physics::CBulletPhysics& physics = *Physics::CBulletPhysics::GetInstance();
    if (shape) {
        // The shape's place relative to the model, turned round, gives the model's place relative
        // to the body. Its offset is then stretched axis by axis, to suit a body that is made with
        // a scale.
        RwMatrixInvert(&m_modelDisplacement, GetPhysicsObjectLocalTransform(shape));
        const RwV3d offset = m_modelDisplacement.pos;
        m_modelDisplacement.pos = {offset.x * mScale.x, offset.y * mScale.y, offset.z * mScale.z};
        m_physicsController = physics.CreateCharacterController(shape->GetTransform(), shape, scale, m_mass);
    } else {
        RwV3d low, high;
        GetClumpBounds(&low, &high);
        // A clump 2 high and 0.8 by 0.6 wide has halves of 1, 0.4 and 0.3: the body gets 0.4 and
        // 1, is raised by 1, and the model hangs 1 below its centre.
        const NVec3 half = (NVec3(high) - NVec3(low)) * 0.5f;
        m_modelDisplacement = {.pos = {0, -half.y, 0}};
        place.pos.y += half.y;
        m_physicsController = physics.CreateCharacterController(place, std::max(half.x, half.z), half.y, m_mass);
    }
    RWS_ASSERT(m_physicsController, "Failed to create physics controller!");
    if (!m_physicsController) return;
    m_physicsController->SetGravity(-mGravityValue);
    m_physicsController->SetPushable(mPhysicsPushable);
    m_physicsController->SetCharacterJumpLandedCB(JumpLandedCB, this);
    // The holder places its bodies by this; without it the character would begin half in the floor.
    RwMatrix centre;
    RwMatrixInvert(&centre, &m_modelDisplacement);
    AddPhysicsObject(m_physicsController, &centre);
}

void CCharacterBehaviour::AttachToPhysics() {
    // Does nothing until a controller has been created.
    if (m_physicsController) m_physicsController->AttachFrame(GetFrame(), &m_modelDisplacement);
}

void CCharacterBehaviour::DestroyPhysics() {
    // The capsules go before the holder's bodies are destroyed. The controller is one of those
    // bodies, so its pointer is only cleared here.
    DisposeCombatSkeleton();
    DestroyAllPhysicsObjects();
    m_physicsController = nullptr;
}

void CCharacterBehaviour::SetBodiesActive(bool active) {
    SetPhysicsActive(active);
    // Waking the bodies must not arm the character, so the capsules follow whether the combat
    // context is active.
    if (active) EnableCombatSkeleton(m_combatContext->IsActive());
}

void CCharacterBehaviour::UpdateScaleMatrix() const {
    RwMatrix* matrix = GetMatrix();
    // Without this the scale would pile up: at a scale of 2, a second call would make it 4. The
    // method is const, yet it changes the matrix itself.
    RwMatrixOrthoNormalize(matrix, matrix);
    RwMatrixScale(matrix, &mScale, rwCOMBINEPRECONCAT);
    RwMatrixUpdate(matrix);
}

const RwMatrix* CCharacterBehaviour::GetCollisionObjectMatrix() const {
    // Asking for the matrix also renews the scale in it.
    UpdateScaleMatrix();
    return GetMatrix();
}

Combat::CCollisionContext* CCharacterBehaviour::GetCollisionContext(unsigned kind) {
    if (kind == Combat::eCollisionContext_Combat) return m_combatContext.get();
    // Kinds other than these two, damage areas among them, give null.
    return kind == Combat::eCollisionContext_Interaction ? m_interactionContext.get() : nullptr;
}

// Heroes walk through each other.
bool CCharacterBehaviour::WantsCollision(CPhysicsObjectsHolder* other) {
    // A null other doesn't prevent contact; water jumping prevents it with everyone.
    return !IsWaterJumping() && !(other && IsPlayerCollider() && other->IsPlayerCollider());
}

void CCharacterBehaviour::OnPrePhysicsStep() {
    CAnimBehaviour::OnPrePhysicsStep();
    // Cleared before each step, so whatever slows the character has to say so again every time.
    SetSlowed(false);
}

}  // namespace Characters
