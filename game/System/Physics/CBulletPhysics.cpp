#include "game/System/Physics/CBulletPhysics.h"

#include <algorithm>

#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/System/Core/Debug.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/Physics/BulletWorld.h"
#include "game/System/Physics/CPhysicsCharacterController.h"
#include "game/System/Physics/CPhysicsObjectsHolder.h"
#include "game/System/Physics/CPhysicsRigidBody.h"
#include "game/System/Physics/DebugSwitches.h"

namespace Physics {

RWS::CEventId iMsgPhysicsTick, iMsgPhysicsPostTick;
CBulletPhysics* CBulletPhysics::m_pInstance = nullptr;

namespace {

constexpr float kFixedStep = 1 / 60.0f;  // seconds
constexpr int kMaxSteps = 2;             // a tick; what is left of its time is dropped

}  // namespace

void CBulletPhysics::Create() {
    RWS_ASSERT(!m_pInstance, "Instance already exists.");
    if (!m_pInstance) m_pInstance = new CBulletPhysics;
}

void CBulletPhysics::Release() {
    delete m_pInstance;
    m_pInstance = nullptr;
}

CBulletPhysics::CBulletPhysics() {
    InstallBulletAllocator();
    m_bullet = std::make_unique<BulletWorld>();
    RWS::CEventHandler::RegisterMsg(iMsgPhysicsTick, iMsgPhysicsTickStr, "SPhysicsUpdateData*");
    RWS::CEventHandler::RegisterMsg(iMsgPhysicsPostTick, iMsgPhysicsPostTickStr);

    RWS::DebugMenu::CEntry* folder = RWS::DebugMenu::Add("Physics");
    RWS::DebugMenu::Add("Show Physics", g_debugShowPhysics, folder);
    RWS::DebugMenu::Add("Show Characters", g_debugShowCharacters, folder);
    RWS::DebugMenu::Add("Show Collision Objects", g_debugShowCollisionObjects, folder);
    RWS::DebugMenu::Add("Show Triangle Meshes", g_drawTriangleMesh, folder);
    RWS::DebugMenu::Add("UpdatePhysics", g_UpdatePhysics, folder);
}

CBulletPhysics::~CBulletPhysics() {
    ReleaseAll();
    RWS::CEventHandler::UnRegisterMsg(iMsgPhysicsTick);
    RWS::CEventHandler::UnRegisterMsg(iMsgPhysicsPostTick);
}

btDiscreteDynamicsWorld* CBulletPhysics::GetDynamicsWorld() const { return &m_bullet->world; }

void CBulletPhysics::Update(float seconds) {
    if (!g_UpdatePhysics) return;
    ForAllHolders(&CPhysicsObjectsHolder::OnPrePhysicsStep);

    m_stepping = true;
    ForAllObjects([](CPhysicsObject* object) { object->Lock(true); });
    m_bullet->world.stepSimulation(seconds, kMaxSteps, kFixedStep);
    for (CPhysicsCharacterController* character : m_characters) {
        if (character) character->PostStep();
    }
    for (CPhysicsRigidBody* body : m_rigidBodies) {
        if (body) body->UpdateAttachements();
    }
    ReportContacts();
    m_stepping = false;
    for (CPhysicsObject* object : m_releasedObjects) Free(object);
    m_releasedObjects.clear();
    ForAllObjects([](CPhysicsObject* object) { object->Lock(false); });

    ForAllHolders(&CPhysicsObjectsHolder::OnAfterPhysicsStep);
}

void CBulletPhysics::OnTick(SPhysicsUpdateData& data) {
    for (CPhysicsCharacterController* character : m_characters) {
        if (character) character->Update(data.m_timeStep);
    }
}

namespace {

// A body that was released or switched off in an earlier report has left the world as far as the game can tell.
bool Reports(const CPhysicsObject* object) { return !object || (object->IsActive() && !object->IsAbandoned()); }

void ReportContacts(const btPersistentManifold& manifold) {
    CPhysicsObject* a = GetPhysicsObject(manifold.getBody0());
    CPhysicsObject* b = GetPhysicsObject(manifold.getBody1());
    if (!Reports(a) || !Reports(b)) return;
    if (!(a && a->HasHitCB()) && !(b && b->HasHitCB())) return;
    RWS_ASSERT(!a || !b || a->GetHolder() != b->GetHolder(),
               "Colliders shouldn't collide if they belong to same holder");

    const int count = manifold.getNumContacts();
    for (int i = 0; i < manifold.getNumContacts(); ++i) {
        const btManifoldPoint point = manifold.getContactPoint(i);
        if (a) {
            a->OnHit(b, &point.m_localPointA, &point.m_localPointB, &point.m_positionWorldOnA,
                     &point.m_positionWorldOnB, &point.m_normalWorldOnB, point.m_distance1);
            if (a->IsAbandoned() || (b && b->IsAbandoned())) return;
        }
        if (b) {
            const btVector3 normal = -point.m_normalWorldOnB;
            b->OnHit(a, &point.m_localPointB, &point.m_localPointA, &point.m_positionWorldOnB,
                     &point.m_positionWorldOnA, &normal, point.m_distance1);
            if (b->IsAbandoned() || (a && a->IsAbandoned())) return;
        }
        RWS_ASSERT(manifold.getNumContacts() == count, "Something changing contacts mainfold in illegal place!");
    }
}

}  // namespace

void CBulletPhysics::ReportContacts() {
    for (int i = 0; i < m_bullet->dispatcher.getNumManifolds(); ++i) {
        Physics::ReportContacts(*m_bullet->dispatcher.getManifoldByIndexInternal(i));
    }
}

void CBulletPhysics::AddHolder(CPhysicsObjectsHolder* holder) { m_holders.push_back(holder); }

void CBulletPhysics::RemoveHolder(CPhysicsObjectsHolder* holder) {
    const auto found = std::find(m_holders.rbegin(), m_holders.rend(), holder);
    if (found == m_holders.rend()) return;
    if (m_walkingHolders) {
        *found = nullptr;
    } else {
        m_holders.erase(std::next(found).base());
    }
}

// The hooks may make and destroy holders; new ones are called, too.
void CBulletPhysics::ForAllHolders(void (CPhysicsObjectsHolder::*hook)()) {
    m_walkingHolders = true;
    for (size_t i = 0; i < m_holders.size(); ++i) {
        if (m_holders[i]) (m_holders[i]->*hook)();
    }
    m_walkingHolders = false;
    std::erase(m_holders, nullptr);
}

template <class Function>
void CBulletPhysics::ForAllObjects(Function function) {
    for (CPhysicsCharacterController* character : m_characters) {
        if (character) function(character);
    }
    for (CPhysicsRigidBody* body : m_rigidBodies) {
        if (body) function(body);
    }
}

void CBulletPhysics::ReleaseAll() {
    for (CPhysicsRigidBody* body : m_rigidBodies) {
        if (body) ReleaseObject(body);
    }
    for (CPhysicsCharacterController* character : m_characters) {
        if (character) ReleaseObject(character);
    }
}

}  // namespace Physics
