// Shares one Bullet shape between bodies. Deleting the shape frees all that it is made of.
#pragma once

#include "game/System/Physics/RefCounter.h"

class btCollisionShape;

namespace Physics {

class CCollisionShapeRefCounter : public RefCounter {
public:
    explicit CCollisionShapeRefCounter(btCollisionShape* shape) : m_bulletCollisionShape(shape) {}
    ~CCollisionShapeRefCounter() override;

    btCollisionShape* GetShape() const { return m_bulletCollisionShape; }

private:
    btCollisionShape* m_bulletCollisionShape;
};

using CollisionShapeRef = RefCountedObjPtr<CCollisionShapeRefCounter>;

}  // namespace Physics
