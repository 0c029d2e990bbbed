// The triangles of a level's world as one shape. It points straight into the sectors, which must outlive it.
#pragma once

#include <memory>

#include "BulletCollision/CollisionShapes/btBvhTriangleMeshShape.h"
#include "BulletCollision/CollisionShapes/btTriangleIndexVertexArray.h"

struct RpWorld;

namespace Physics {

class WorldMeshShape : public btBvhTriangleMeshShape {
public:
    // Null when no sector has triangles.
    static WorldMeshShape* Create(const RpWorld& world);

private:
    explicit WorldMeshShape(std::unique_ptr<btTriangleIndexVertexArray> mesh);

    std::unique_ptr<btTriangleIndexVertexArray> m_meshInterface;
    btTriangleInfoMap m_triangleInfoMap;  // which edges lie inside the surface
};

}  // namespace Physics
