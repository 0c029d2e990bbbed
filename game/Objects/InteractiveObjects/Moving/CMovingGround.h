// What platforms and blocks have in common: a body that characters ride on, and a navigation mesh on top of it that
// goes along and is joined to the meshes that it passes.
#pragma once

#include "game/AI/DynamicPortalBuilder.h"
#include "game/Objects/InteractiveObjects/CInteractiveObject.h"

namespace Physics {
class CPhysicsCharacterController;
}

namespace Interaction {

class CMovingGround : public CInteractiveObject, public AI::DynamicPortalBuilder {
public:
    ~CMovingGround() override { DestroyMesh(); }

    NVec3 GetPhysicsSize() const override { return m_physicsSize; }
    NVec3 GetPhysicsMinBound() const override { return m_physicsMinBound; }
    NVec3 GetPhysicsMaxBound() const override { return m_physicsMaxBound; }
    const RwMatrix* GetCurrentMatrix() const override { return GetMatrix(); }

protected:
    static constexpr uint32_t kNumChecks = 8;
    static constexpr float kGroundRange = 4;  // how far above and below a rider his ground is looked for
    static constexpr int16_t kSolidGroups =
        Physics::eCollisionFilterDefault | Physics::eCollisionFilterStatic | Physics::eCollisionFilterKinematic;

    using CInteractiveObject::CInteractiveObject;

    // The checks of the portal builder are kNumChecks commands in a row.
    void ReadCheck(const RWS::CAttributeCommand& command, uint32_t firstCommand) {
        EnableCheck(static_cast<CheckType>(command.GetCommandId() - firstCommand), command.GetAs_bool());
    }

    // While the first body still stands in the model's space. Without one it makes a box of the model's size.
    void MeasureBody();
    void CreateMesh(const std::vector<RwMatrix>& boxes, bool makePortals);  // the first box is where it begins
    void DestroyMesh();

    // Null for a character without a body, and for one on his way up.
    static Physics::CPhysicsCharacterController* GetCarriedBody(const Context* context);
    // As a character would meet the bodies of these groups.
    static bool CastRay(const NVec3& from, const NVec3& to, int16_t groups, Physics::SRayCastResult& result);
    // He is hurt if something holds him against the contact.
    static void Squash(Characters::CCharacterBehaviour& character, const Physics::SHitInfo& hit, float damage);

    NVec3 m_physicsSize, m_physicsMinBound, m_physicsMaxBound;  // in the model's space
    float m_navHeight = 0;                                      // of the mesh
};

}  // namespace Interaction
