// The physics world's wireframes for developers.

#include "game/System/Core/Build.h"
#include "game/System/Physics/BulletWorld.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/Characters/CBulletCharacterController.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"
#include "game/System/Physics/Drawing/DebugSwitches.h"

namespace Physics {

namespace {

btVector3 ColorOf(const btCollisionObject& object) {
    switch (object.getActivationState()) {
        case ACTIVE_TAG:
            return {1, 1, 1};
        case ISLAND_SLEEPING:
            return {0, 1, 0};
        case WANTS_DEACTIVATION:
            return {0, 1, 1};
        case DISABLE_SIMULATION:
            return {1, 1, 0};
    }
    return {1, 0, 0};
}

void DrawContacts(BulletWorld& bullet) {
    for (int i = 0; i < bullet.m_dispatcher.getNumManifolds(); ++i) {
        const btPersistentManifold& manifold = *bullet.m_dispatcher.getManifoldByIndexInternal(i);
        for (int j = 0; j < manifold.getNumContacts(); ++j) {
            const btManifoldPoint& point = manifold.getContactPoint(j);
            bullet.m_drawer.drawContactPoint(point.m_positionWorldOnB, point.m_normalWorldOnB, point.getDistance(),
                                             point.getLifeTime(), {1, 1, 0});
        }
    }
}

void DrawObjects(BulletWorld& bullet) {
    const btCollisionObjectArray& objects = bullet.m_dynamicsWorld.getCollisionObjectArray();
    for (int i = 0; i < objects.size(); ++i) {
        const btCollisionObject& object = *objects[i];
        if (object.getCollisionShape()->getShapeType() == TRIANGLE_MESH_SHAPE_PROXYTYPE && !g_drawTriangleMesh)
            continue;
        bullet.m_drawer.drawTransform(object.getWorldTransform(), 1);
        bullet.m_dynamicsWorld.debugDrawObject(object.getWorldTransform(), object.getCollisionShape(), ColorOf(object));
    }
}

}  // namespace

void CBulletPhysics::DebugDraw() {
    if constexpr (!kDeveloper) return;
    if (!g_debugShowPhysics) return;
    DrawContacts(*m_bullet);
    if (g_debugShowCollisionObjects) DrawObjects(*m_bullet);
    if (g_debugShowCharacters) {
        for (CPhysicsCharacterController* character : m_characters) {
            if (character) character->GetBulletCharacter()->debugDraw(&m_bullet->m_drawer);
        }
    }
    m_bullet->m_drawer.Flush();
}

}  // namespace Physics
