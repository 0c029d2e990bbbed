/*
 * Ends a shape with its counter; delete needs the complete btCollisionShape included here.
 */
#include "game/System/Physics/CCollisionShapeRefCounter.h"

#include "BulletCollision/CollisionShapes/btCollisionShape.h"

namespace Physics {

CCollisionShapeRefCounter::~CCollisionShapeRefCounter() { delete m_bulletCollisionShape; }

}  // namespace Physics
