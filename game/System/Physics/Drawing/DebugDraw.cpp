// The physics world's wireframes for developers.

#include "game/System/Core/Build.h"
#include "game/System/Physics/BulletWorld.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/Characters/CBulletCharacterController.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"
#include "game/System/Physics/Drawing/DebugSwitches.h"

namespace Physics {

void RestingWorld::debugDrawObject(const btTransform& place, const btCollisionShape* shape, const btVector3& color) {
    if (shape->getShapeType() == TRIANGLE_MESH_SHAPE_PROXYTYPE && !g_drawTriangleMesh) return;
    getDebugDrawer()->drawTransform(place, 1);
    btDiscreteDynamicsWorld::debugDrawObject(place, shape, color);
}

void CBulletPhysics::DebugDraw() {
    if constexpr (!kDeveloper) return;
    if (!g_debugShowPhysics) return;
    RwBulletDebugDrawer& drawer = m_bullet->m_drawer;
    const int mode = drawer.getDebugMode();  // Bullet draws what it names
    if (!g_debugShowCollisionObjects) drawer.setDebugMode(mode & btIDebugDraw::DBG_DrawContactPoints);
    m_bullet->m_dynamicsWorld.btCollisionWorld::debugDrawWorld();  // without the characters: they have their own switch
    drawer.setDebugMode(mode);
    if (mode && g_debugShowCharacters) {
        for (CPhysicsCharacterController* character : m_characters) {
            if (character) character->GetBulletCharacter()->debugDraw(&drawer);
        }
    }
    drawer.Flush();
}

}  // namespace Physics
