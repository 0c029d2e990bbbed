/*
 * Runs the physics tick in a fixed order and keeps the lists it walks. Update lets the holders
 * prepare, locks the objects, steps Bullet, settles characters and attachments, reports contacts,
 * frees what was released meanwhile, unlocks, and calls the holders again. Game code that runs in
 * between may release objects or destroy holders, so released objects wait until the reports are
 * done, and a holder that goes during a walk is nulled, not erased.
 */
#include "game/System/Physics/CBulletPhysics.h"

#include <algorithm>
#include <memory>

#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/System/Core/Debug.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/Physics/BulletWorld.h"
#include "game/System/Physics/CPhysicsObjectsHolder.h"
#include "game/System/Physics/CPhysicsRigidBody.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"
#include "game/System/Physics/Drawing/DebugSwitches.h"

namespace Physics {

RWS::CEventId iMsgPhysicsTick, iMsgPhysicsPostTick;
CBulletPhysics* CBulletPhysics::m_pInstance = nullptr;

namespace {

constexpr float kFixedStep = 1 / 60.0f;  // seconds
constexpr int kMaxSteps = 2;             // a tick; what is left of its time is dropped

}  // namespace

void CBulletPhysics::Create() {
    RWS_ASSERT(!m_pInstance, "Instance already exists.");
    if (m_pInstance) return;
    m_pInstance = new CBulletPhysics;
    // Called outside the assertion, so it doesn't depend on the macro evaluating its argument.
    const bool initialized = m_pInstance->Initialize();
    RWS_ASSERT(initialized, "Can't initialize bullet physics");
}

void CBulletPhysics::Release() {
    delete m_pInstance;
    m_pInstance = nullptr;
}

CBulletPhysics::CBulletPhysics() {
    InstallBulletAllocator();
    RWS::DebugMenu::CEntry* folder = RWS::DebugMenu::Add("Physics");
    RWS::DebugMenu::Add("Show Physics", g_debugShowPhysics, folder);
    RWS::DebugMenu::Add("Show Characters", g_debugShowCharacters, folder);
    RWS::DebugMenu::Add("Show Collision Objects", g_debugShowCollisionObjects, folder);
    RWS::DebugMenu::Add("Show Triangle Meshes", g_drawTriangleMesh, folder);
    RWS::DebugMenu::Add("UpdatePhysics", g_UpdatePhysics, folder);
}

bool CBulletPhysics::Initialize() {
    m_bullet = std::make_unique<BulletWorld>();
    RWS::CEventHandler::RegisterMsg(iMsgPhysicsTick, iMsgPhysicsTickStr, "SPhysicsUpdateData*");
    RWS::CEventHandler::RegisterMsg(iMsgPhysicsPostTick, iMsgPhysicsPostTickStr);
    return true;
}

CBulletPhysics::~CBulletPhysics() {
    // Must run while m_bullet still exists; the members go after this body. As released objects
    // leave their holders, a holder that outlives the world has none left to release through a
    // null instance.
    ReleaseAll();
    RWS::CEventHandler::UnRegisterMsg(iMsgPhysicsTick);
    RWS::CEventHandler::UnRegisterMsg(iMsgPhysicsPostTick);
}

btDiscreteDynamicsWorld* CBulletPhysics::GetDynamicsWorld() const { return &m_bullet->m_dynamicsWorld; }

void CBulletPhysics::Update(float seconds) {
    // The skipped time is not handed to Bullet, so nothing is caught up when the switch comes back
    // on.
    if (!g_UpdatePhysics) return;
    ForAllHolders(&CPhysicsObjectsHolder::OnPrePhysicsStep);

    m_stepping = true;
    ForAllObjects([](CPhysicsObject* object) { object->Lock(true); });
    // With nothing carried over, 0.06 s calls for three steps: two are made, the third's time is
    // lost and about 0.01 s stays for the next call. A short tick may make no step, yet everything
    // below still runs.
    m_bullet->m_dynamicsWorld.stepSimulation(seconds, kMaxSteps, kFixedStep);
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

// A body that was released or switched off in an earlier report has left the world as far as the game can tell.
static bool Reports(const CPhysicsObject* object) { return !object || (object->IsActive() && !object->IsAbandoned()); }

void ReportContacts(const btPersistentManifold& manifold, bool untilRefused) {
    CPhysicsObject* a = GetPhysicsObject(manifold.getBody0());
    CPhysicsObject* b = GetPhysicsObject(manifold.getBody1());
    if (!Reports(a) || !Reports(b)) return;
    if (!(a && a->HasHitCB()) && !(b && b->HasHitCB())) return;
    RWS_ASSERT(!a || !b || a->GetHolder() != b->GetHolder(),
               "Colliders shouldn't collide if they belong to same holder");

    // A refusal ends the reports only if the caller asked for that. A release ends them in either
    // case: an abandoned object has no holder or callback left to hear more.
    const auto ends = [&](bool answer) {
        return (untilRefused && !answer) || (a && a->IsAbandoned()) || (b && b->IsAbandoned());
    };
    const int count = manifold.getNumContacts();
    for (int i = 0; i < manifold.getNumContacts(); ++i) {
        // A copy, so both sides get the same values whatever the first OnHit does to the manifold.
        const btManifoldPoint point = manifold.getContactPoint(i);
        const btVector3 opposite = -point.m_normalWorldOnB;
        if (a && ends(a->OnHit(b, &point.m_localPointA, &point.m_localPointB, &point.m_positionWorldOnA,
                               &point.m_positionWorldOnB, &point.m_normalWorldOnB, point.m_distance1))) {
            return;
        }
        // The second body sees the hit from its own side, with points swapped and normal negated:
        // where a is given (0, 1, 0), b gets (0, -1, 0).
        if (b && ends(b->OnHit(a, &point.m_localPointB, &point.m_localPointA, &point.m_positionWorldOnB,
                               &point.m_positionWorldOnA, &opposite, point.m_distance1))) {
            return;
        }
        RWS_ASSERT(manifold.getNumContacts() == count, "Something changing contacts mainfold in illegal place!");
    }
}

void CBulletPhysics::ReportContacts() {
    for (int i = 0; i < m_bullet->m_dispatcher.getNumManifolds(); ++i) {
        Physics::ReportContacts(*m_bullet->m_dispatcher.getManifoldByIndexInternal(i), false);
    }
}

void CBulletPhysics::AddHolder(CPhysicsObjectsHolder* holder) { m_holders.push_back(holder); }

void CBulletPhysics::RemoveHolder(CPhysicsObjectsHolder* holder) {
    const auto found = std::find(m_holders.rbegin(), m_holders.rend(), holder);
    if (found == m_holders.rend()) return;
    // ForAllHolders goes by index, so erasing now would shift the next holder into a place already
    // passed and skip it.
    if (m_walkingHolders) {
        *found = nullptr;
    } else {
        // A reverse iterator's base() is one element further on, hence the next: in [A, B, C] with
        // B found, found.base() is C and next(found).base() is B.
        m_holders.erase(std::next(found).base());
    }
}

// The hooks may make and destroy holders; new ones are called, too.
void CBulletPhysics::ForAllHolders(void (CPhysicsObjectsHolder::*hook)()) {
    m_walkingHolders = true;
    // Index and size are used afresh each time because a hook may add a holder and make the vector
    // reallocate. A hook must not start another walk: it would erase entries under this one.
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
    ReleaseAllRigidBodies();
    ReleaseAllCharacters();
}

void CBulletPhysics::ReleaseAllRigidBodies() {
    for (CPhysicsRigidBody* body : m_rigidBodies) {
        if (body) ReleaseObject(body);
    }
}

void CBulletPhysics::ReleaseAllCharacters() {
    for (CPhysicsCharacterController* character : m_characters) {
        if (character) ReleaseObject(character);
    }
}

}  // namespace Physics
