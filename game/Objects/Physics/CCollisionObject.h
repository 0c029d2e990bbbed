// The mix-in that gives an entity its collision bodies, as its packet asks for them.
//
// Bodies come from the packet's collision-shape resources, or the entity makes simple ones. They stand where the entity
// stands, in its scale. The masks that the data gives only add up: without any, nothing collides with the bodies.
//
// The mix-in is no event handler: its owner hands packets, messages and PostCreate on, and calls LinkMessages.
#pragma once

#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Entities/CAttributePacket.h"
#include "game/QuorveFrameWork/Messages/CEventId.h"
#include "game/System/Physics/CPhysicsObjectsHolder.h"
#include "game/System/Physics/eCollisionFilterGroup.h"

namespace RWS {
class CResource;
struct CMsg;
}  // namespace RWS

namespace Physics {

class CCollisionObject : public CPhysicsObjectsHolder {
public:
    virtual void HandleAttributes(const RWS::CAttributePacket& packet);
    virtual void HandleSystemCommands(const RWS::CAttributePacket&) {}
    virtual void HandleEvents(RWS::CMsg& msg);
    virtual const RwMatrix* GetCollisionObjectMatrix() const = 0;  // the owner's, with its scale
    virtual void PostCreate(const RWS::CAttributePacket* packet);

    void ChangePhysicsProperties(float mass, int16_t group, int16_t mask) override;

    // A local matrix of null is the entity's place. Without mass the body is fixed, or one that the game moves
    // (kinematic). Null when the world has no room.
    CPhysicsObject* CreateSphereCollider(float radius, const RwMatrix* local, bool kinematic);  // not scaled
    // Group 0: what the mass says, or the data's own choice.
    CPhysicsObject* CreateBoxCollider(const RwV3d& size, const RwMatrix* local, bool kinematic, int16_t group);

    void GetColliderScale(RwV3d* scale) const;
    void GetColliderTransformAndScale(RwMatrix* transform, RwV3d* scale) const;

    void SetOverrideCollisionGroup(int choice);  // of boxes made from now on: 0 none, 1 to 7 as the data's masks
    void SetCollisionDebugName(const char* name) { mp_debugCollisionName = name; }
    bool GetSensorOnly() const { return m_sensorOnly; }

protected:
    // The data names the messages that switch the bodies on and off.
    void LinkMessages(const RWS::CAttributePacket& packet, RWS::CEventHandler& owner);
    void FollowEntity();                                           // puts the bodies where the entity is
    void FollowLoadedMatrix(const RWS::CAttributePacket& packet);  // the same if the packet has placed it

    RWS::CEventId mActivateCDMsg, mDeactivateCDMsg;
    int16_t m_collisionMask = 0;
    int16_t m_collisionGroup = eCollisionFilterStatic;  // of bodies from resources
    float m_mass = 0;
    float m_friction = 0.5f;
    bool m_sensorOnly = false;

private:
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CCollisionObject> kAttributes;
    void ReadMask(const RWS::CAttributeCommand& command);
    void ReadShapes(const RWS::CResource& resource);
    bool HasMass() const;
    int16_t GetGroup(bool kinematic) const;  // as the mass says
    CPhysicsObject* Keep(CPhysicsObject* body, const RwMatrix* local);

    const char* mp_debugCollisionName = nullptr;  // the owner's
    bool mUseOverrideCollisionGroup = false;
    int16_t mOverrideCollisionGroup = eCollisionFilterStatic;
};

}  // namespace Physics
