// Bullet leaves the parts of a shape to its maker. These shapes free theirs.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "BulletCollision/CollisionShapes/btBvhTriangleMeshShape.h"
#include "BulletCollision/CollisionShapes/btCompoundShape.h"
#include "BulletCollision/CollisionShapes/btTriangleIndexVertexArray.h"

class OwningCompoundShape : public btCompoundShape {
public:
    ~OwningCompoundShape() override {
        for (int i = 0; i < getNumChildShapes(); ++i) delete getChildShape(i);
    }
};

struct TriangleData {
    std::vector<float> vertices;   // x, y, z
    std::vector<int32_t> indices;  // three a triangle
    btTriangleIndexVertexArray array;
};

class OwningTriangleMeshShape : public btBvhTriangleMeshShape {
public:
    explicit OwningTriangleMeshShape(std::unique_ptr<TriangleData> data)
        : btBvhTriangleMeshShape(&data->array, true), m_data(std::move(data)) {}

private:
    std::unique_ptr<TriangleData> m_data;
};
