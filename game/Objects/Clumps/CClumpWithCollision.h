// A model with collision bodies: the base of characters, doors and all that can be touched.
//
// Placing the entity (SetPosition, Respot) places its bodies; SetMatrix and animations move the model alone. With
// "attached" in the data it is the other way round: the model follows its first body. Bodies that the data gives
// a mass lose their speed by and by.
#pragma once

#include <optional>

#include "game/Objects/Clumps/CClumpBehaviour.h"
#include "game/Objects/Physics/CCollisionObject.h"

namespace ClumpBehaviour {

class CClumpWithCollision : public CClumpBehaviour, public Physics::CCollisionObject {
public:
    explicit CClumpWithCollision(const RWS::CAttributePacket& packet, bool cloneClump = true);

    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleSystemCommands(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;
    const RwMatrix* GetCollisionObjectMatrix() const override { return GetMatrix(); }

    using CClumpBehaviour::SetPosition;
    void SetPosition(const RwV3d* position) override;
    void Respot(const RwMatrix* matrix) override;
    // For a scaled entity: its matrix, and the bodies' without the scale.
    virtual void Respot(const RwMatrix* matrix, const RwMatrix* bodyMatrix);
    void SetClumpState(const char* name) override;

    virtual void AttachToPhysics();
    virtual void CreateDefaultCollider();  // a box around the model, when the data gave no bodies
    void ChangePhysicsProperties(float mass, int16_t group, int16_t mask) override;

private:
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CClumpWithCollision> kAttributes;

    std::optional<RwMatrix> mScaleMatrix;  // from the model to the first body
    bool mAttachToPhysics = false;
};

}  // namespace ClumpBehaviour
