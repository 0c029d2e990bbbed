#include "game/System/Physics/WorldMeshShape.h"

#include "BulletCollision/CollisionDispatch/btInternalEdgeUtility.h"
#include "platform/rw/world/RpWorld.h"

namespace Physics {

namespace {

// The compressed tree numbers its parts with 10 bits, the map of edges with 11.
constexpr int kMaxCompressedParts = 1024, kMaxSmoothParts = 2048;

}  // namespace

WorldMeshShape* WorldMeshShape::Create(const RpWorld& world) {
    auto mesh = std::make_unique<btTriangleIndexVertexArray>();
    for (const auto& sector : world.sectors) {
        const RpMesh& geometry = sector->mesh;
        if (geometry.triangles.empty()) continue;
        btIndexedMesh part;
        part.m_numTriangles = static_cast<int>(geometry.triangles.size());
        part.m_triangleIndexBase = reinterpret_cast<const unsigned char*>(geometry.triangles.data());
        part.m_triangleIndexStride = sizeof(RpTriangle);
        part.m_numVertices = static_cast<int>(geometry.vertices.size());
        part.m_vertexBase = reinterpret_cast<const unsigned char*>(geometry.vertices.data());
        part.m_vertexStride = sizeof(RwV3d);
        mesh->addIndexedMesh(part, PHY_SHORT);
    }
    return mesh->getNumSubParts() > 0 ? new WorldMeshShape(std::move(mesh)) : nullptr;
}

WorldMeshShape::WorldMeshShape(std::unique_ptr<btTriangleIndexVertexArray> mesh)
    : btBvhTriangleMeshShape(mesh.get(), mesh->getNumSubParts() <= kMaxCompressedParts),
      m_meshInterface(std::move(mesh)) {
    if (m_meshInterface->getNumSubParts() <= kMaxSmoothParts) btGenerateInternalEdgeInfo(this, &m_triangleInfoMap);
}

}  // namespace Physics
