// The one physics world: it makes and frees every body, steps them, and reports their contacts.
//
// The main loop creates it before any entity and calls Update once in every running tick. That makes fixed steps of
// 1/60 s, each of which sends iMsgPhysicsTick before and iMsgPhysicsPostTick after the characters are updated. y is up.
// Main thread only.
//
// Makers return null when there is no room. A new body belongs to nobody and so collides with nothing: give it to a
// holder before the next Update. A mass of 0 makes a body that only the game moves.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "game/QuorveFrameWork/Containers/CustomAlloc.h"
#include "game/QuorveFrameWork/Messages/CEventId.h"
#include "game/System/Physics/CCollisionShapeRefCounter.h"
#include "game/System/Physics/eCollisionFilterGroup.h"
#include "libs/bullet/Extras/BulletBinaryConverter/BulletObjectsHandler.h"
#include "platform/rw/core/OwnedPtr.h"
#include "platform/rw/math/RwMatrix.h"

class btConvexShape;
class btDiscreteDynamicsWorld;
struct RpWorld;

namespace Physics {

struct BulletWorld;
class CPhysicsCharacterController;
class CPhysicsObject;
class CPhysicsObjectsHolder;
class CPhysicsRigidBody;
struct SRayCastResult;

// The payload of iMsgPhysicsTick.
struct SPhysicsUpdateData {
    float m_timeStep = 0;  // seconds
};

extern RWS::CEventId iMsgPhysicsTick, iMsgPhysicsPostTick;
inline constexpr char iMsgPhysicsTickStr[] = "iMsgPhysicsTick";
inline constexpr char iMsgPhysicsPostTickStr[] = "iMsgPhysicsPostTick";

class CBulletPhysics : public BulletObjectsHandler {
public:
    static constexpr uint32_t kMaxRigidBodies = 1024, kMaxCharacters = 64;

    static void Create();
    static void Release();
    static CBulletPhysics* GetInstance() { return m_pInstance; }  // null before Create and after Release

    void Update(float seconds);

    CPhysicsRigidBody* AddRigidBody(const RwMatrix& start, const CollisionShapeRef& shape, float mass, float friction,
                                    int16_t group, int16_t mask);
    CPhysicsRigidBody* CreateRigidBodySphere(const RwMatrix& start, float radius, float mass, float friction,
                                             int16_t group, int16_t mask);
    CPhysicsRigidBody* CreateRigidBodyBox(const RwMatrix& start, const RwV3d& halfExtents, float mass, float friction,
                                          int16_t group, int16_t mask);
    // Cylinders and capsules stand upright. A capsule's height is the distance between its sphere centres.
    CPhysicsRigidBody* CreateRigidBodyCylinder(const RwMatrix& start, const RwV3d& halfExtents, float mass,
                                               float friction, int16_t group, int16_t mask);
    CPhysicsRigidBody* CreateRigidBodyCapsule(const RwMatrix& start, float radius, float height, float mass,
                                              float friction, int16_t group, int16_t mask);
    // The triangles of all sectors, used in place: the world must outlive the body. Null when there are none.
    CPhysicsRigidBody* CreateRigidBodyWorld(const RwMatrix& start, RpWorld* world, float mass, float friction,
                                            int16_t group, int16_t mask);
    // Another body with the same shape in the same place. Characters can't be copied.
    CPhysicsRigidBody* CopyPhysicsObject(CPhysicsObject* object, float mass, int16_t group, int16_t mask);

    // Takes the shape of a body, which is released. With a mass the controller gets a scaled capsule of its own.
    CPhysicsCharacterController* CreateCharacterController(const RwMatrix& start, CPhysicsObject* object,
                                                           const RwV3d& scale, float mass);
    CPhysicsCharacterController* CreateCharacterController(const RwMatrix& start, const CollisionShapeRef& shape,
                                                           const RwV3d& scale, bool copyShape, float mass);
    // A capsule: its radius, and the distance between its sphere centres.
    CPhysicsCharacterController* CreateCharacterController(const RwMatrix& start, float width, float height,
                                                           float mass);

    void ReleaseObject(CPhysicsObject* object);
    void ReleaseAll();
    void ReleaseAllRigidBodies();
    void ReleaseAllCharacters();

    // The nearest hit among the bodies whose group is in the mask and whose mask holds the group.
    bool RayCast(const RwV3d& start, const RwV3d& end, SRayCastResult& result, int16_t group, int16_t mask,
                 bool ignoreNoContactResponse);

    // Makes the bodies of a collision-shape resource and gives them to the holder, which may be null. The shapes carry
    // their own scale.
    void ReadObject(float mass, const RwV3d& scale, const void* data, uint32_t size, int16_t group, int16_t mask,
                    CPhysicsObjectsHolder* holder, const char* resourceName);

    // Lines over the rendered scene, as the debug menu's switches ask.
    void DebugDraw();

    uint32_t GetNumRigidBodies() const { return m_numRigidBodies; }
    uint32_t GetNumCharacters() const { return m_numCharacters; }
    btDiscreteDynamicsWorld* GetDynamicsWorld() const;

    // For the holders' constructor and destructor.
    void AddHolder(CPhysicsObjectsHolder* holder);
    void RemoveHolder(CPhysicsObjectsHolder* holder);

    // For Bullet and the shape reader.
    void OnTick(SPhysicsUpdateData& data);
    void ShapeAdded(btCollisionShape* shape, const btVector3& localScaling, const btTransform& transform) override;
    void PrintMessage(const char* text) override;

private:
    CBulletPhysics();
    ~CBulletPhysics() override;
    bool Initialize();

    CPhysicsRigidBody* AddRigidBody(const btTransform& start, const CollisionShapeRef& shape, float mass,
                                    float friction, int16_t group, int16_t mask);
    void ForAllHolders(void (CPhysicsObjectsHolder::*hook)());
    template <class Function>
    void ForAllObjects(Function function);
    void ReportContacts();
    void Free(CPhysicsObject* object);

    static CBulletPhysics* m_pInstance;

    OwnedPtr<BulletWorld> m_bullet;
    // In order of construction; null: gone while they were walked.
    std::vector<CPhysicsObjectsHolder*, CustomAlloc::StdAlloc<CPhysicsObjectsHolder*>> m_holders;
    std::array<CPhysicsRigidBody*, kMaxRigidBodies> m_rigidBodies{};
    std::array<CPhysicsCharacterController*, kMaxCharacters> m_characters{};
    uint32_t m_numRigidBodies = 0, m_numCharacters = 0;
    bool m_walkingHolders = false;

    // From the locking to the end of the contact reports Bullet's world keeps every body that it has: what is released
    // in between waits here.
    bool m_stepping = false;
    std::vector<CPhysicsObject*> m_releasedObjects;

    // What ReadObject gives the bodies that it makes, and these bodies.
    float m_addedObjectMass = 0;
    int16_t m_addedObjectsGroup = eCollisionFilterDefault;
    int16_t m_addedObjectsMask = eCollisionFilterAllButCombat;
    std::vector<CPhysicsObject*> m_lastAddedObjects;
};

}  // namespace Physics
