#include "libs/bullet/Extras/BulletBinaryConverter/BulletBinaryConverter.h"

#include <cmath>
#include <string>

#include "BulletCollision/CollisionShapes/btBoxShape.h"
#include "BulletCollision/CollisionShapes/btCapsuleShape.h"
#include "BulletCollision/CollisionShapes/btConvexHullShape.h"
#include "BulletCollision/CollisionShapes/btCylinderShape.h"
#include "BulletCollision/CollisionShapes/btSphereShape.h"
#include "BulletCollision/CollisionShapes/btStaticPlaneShape.h"
#include "game/misc/ByteOrder.h"
#include "libs/bullet/Extras/BulletBinaryConverter/BulletObjectsHandler.h"
#include "libs/bullet/Extras/BulletBinaryConverter/OwningShapes.h"

namespace {

constexpr uint32_t kHeaderSize = 20;
constexpr int32_t kLoaderId = 616;
constexpr uint32_t kTransformSize = 48, kShapeHeaderSize = 16, kMeshPartHeaderSize = 20;
constexpr uint32_t kMaxDepth = 16;
constexpr int32_t kShortIndices = 3;
constexpr size_t kMaxTriangles = 1 << 21;  // what Bullet's tree can number

// The format's own numbers; Bullet's enumeration has moved on since.
enum ShapeType : int32_t {
    kBox = 0,
    kConvexHull = 4,
    kSphere = 8,
    kCapsule = 10,
    kCylinder = 13,
    kTriangleMesh = 19,
    kScaledTriangleMesh = 20,
    kGImpact = 23,
    kStaticPlane = 26,
    kCompound = 29,
};
enum GImpactSubtype : int32_t { kGImpactCompound = 0, kGImpactMesh = 2 };

// Far beyond any level. Contacts with bigger things aren't numbers any more, and neither are those with none.
constexpr float kMaxSize = 1e6f;

bool IsSound(float value) { return std::abs(value) <= kMaxSize; }
bool IsSound(const btVector3& v) { return IsSound(v.x()) && IsSound(v.y()) && IsSound(v.z()); }
// A rotation, or at least axes that stand clear of each other. Some tools leave a scale in them.
bool IsSound(const btTransform& t) {
    float volume = 1;
    for (int i = 0; i < 3; ++i) {
        const float length = t.getBasis().getColumn(i).length();
        if (!(length > 0.01f && length < 100)) return false;
        volume *= length;
    }
    return std::abs(t.getBasis().determinant()) > 0.1f * volume && IsSound(t.getOrigin());
}
bool IsSize(const btVector3& v) { return IsSound(v) && v.x() >= 0 && v.y() >= 0 && v.z() >= 0; }
// Shapes divide by their old scaling when they get a new one.
bool IsScaling(const btVector3& v) { return IsSound(v) && v.absolute()[v.absolute().minAxis()] > 1e-6f; }

}  // namespace

bool BulletBinaryConverter::loadFromMemory(const void* buffer, uint32_t size) {
    m_currentBuffer = static_cast<const uint8_t*>(buffer);
    m_currentBufferSize = size;
    m_depth = 0;
    m_lost = false;
    return read();
}

bool BulletBinaryConverter::read() {
    readBuff(kHeaderSize);
    if (readInt() != kLoaderId && !m_lost) lose("unknown loader id");
    const int32_t count = readInt();
    for (int32_t i = 0; i < count && !m_lost; ++i) {
        const btTransform transform = readTransform();
        Shape shape = readCollisionShape();
        if (shape && !IsSound(transform)) shape = leaveOut("its transform is none");
        if (!shape) continue;
        const btVector3 scaling = shape->getLocalScaling();
        m_objHandler->ShapeAdded(shape.release(), scaling, transform);
    }
    return !m_lost;
}

const uint8_t* BulletBinaryConverter::readBuff(uint32_t size) {
    if (size > m_currentBufferSize) lose("the data ends too early");
    if (m_lost) return nullptr;
    const uint8_t* data = m_currentBuffer;
    m_currentBuffer += size;
    m_currentBufferSize -= size;
    return data;
}

int32_t BulletBinaryConverter::readInt() {
    const uint8_t* data = readBuff(4);
    return data ? static_cast<int32_t>(GetLE32(data)) : 0;
}

uint16_t BulletBinaryConverter::readShort() {
    const uint8_t* data = readBuff(2);
    return data ? GetLE16(data) : 0;
}

float BulletBinaryConverter::readFloat() {
    const uint8_t* data = readBuff(4);
    return data ? GetLEReal(data) : 0;
}

btVector3 BulletBinaryConverter::readVector3() {
    const float x = readFloat(), y = readFloat(), z = readFloat();
    return {x, y, z};
}

btTransform BulletBinaryConverter::readTransform() {
    btMatrix3x3 basis;
    for (int row = 2; row >= 0; --row) {
        for (int column = 2; column >= 0; --column) basis[row][column] = readFloat();
    }
    return btTransform(basis, readVector3());
}

uint32_t BulletBinaryConverter::readCount(uint32_t recordSize) {
    const int32_t count = readInt();
    if (count < 0 || static_cast<uint32_t>(count) > m_currentBufferSize / recordSize) lose("an impossible count");
    return m_lost ? 0 : static_cast<uint32_t>(count);
}

BulletBinaryConverter::Shape BulletBinaryConverter::readCollisionShape() {
    const int32_t type = readInt();
    const btVector3 scaling = readVector3();
    if (m_depth == kMaxDepth) lose("shapes are nested too deeply");
    if (m_lost) return nullptr;

    ++m_depth;
    Shape shape = readPayload(type);
    --m_depth;
    if (m_lost || !shape) return nullptr;

    if (type == kStaticPlane) return shape;  // without a size there is nothing to scale
    if (!IsScaling(scaling)) return leaveOut("it is scaled to nothing");
    shape->setLocalScaling(scaling);
    btVector3 min, max;
    shape->getAabb(btTransform::getIdentity(), min, max);
    const bool endless = max.y() >= BT_LARGE_FLOAT;  // there is a plane in it
    if (!endless && (!IsSound(min) || !IsSound(max))) return leaveOut("it is larger than any level");
    return shape;
}

BulletBinaryConverter::Shape BulletBinaryConverter::readPayload(int32_t type) {
    switch (type) {
        case kBox:
            return readBoxShape();
        case kConvexHull:
            return readConvexHullShape();
        case kSphere:
            return readSphereShape();
        case kCapsule:
            return readCapsuleShape();
        case kCylinder:
            return readCylinderShape();
        case kTriangleMesh:
        case kScaledTriangleMesh:
            return readTriMesh();
        case kGImpact:
            return readGimpactCompaundShape();
        case kStaticPlane:
            return readPlaneShape();
        case kCompound:
            return readCompaundShape();
    }
    lose("unknown shape type");
    return nullptr;
}

BulletBinaryConverter::Shape BulletBinaryConverter::readBoxShape() {
    const btVector3 halfExtents = readVector3();
    if (!IsSize(halfExtents)) return leaveOut("a box without a size");
    return std::make_unique<btBoxShape>(halfExtents);
}

BulletBinaryConverter::Shape BulletBinaryConverter::readConvexHullShape() {
    const uint32_t count = readCount(12);
    auto shape = std::make_unique<btConvexHullShape>();
    bool sound = count > 0;
    for (uint32_t i = 0; i < count; ++i) {
        const btVector3 point = readVector3();
        sound = sound && IsSound(point);
        shape->addPoint(point, false);
    }
    if (!sound) return leaveOut("a hull without points");
    shape->recalcLocalAabb();
    return shape;
}

BulletBinaryConverter::Shape BulletBinaryConverter::readSphereShape() {
    const float radius = readFloat();
    if (!IsSize({radius, 0, 0})) return leaveOut("a sphere without a size");
    return std::make_unique<btSphereShape>(radius);
}

BulletBinaryConverter::Shape BulletBinaryConverter::readCapsuleShape() {
    const float radius = readFloat(), height = readFloat();
    if (!IsSize({radius, height, 0})) return leaveOut("a capsule without a size");
    return std::make_unique<btCapsuleShape>(radius, height);
}

BulletBinaryConverter::Shape BulletBinaryConverter::readCylinderShape() {
    const float radius = readFloat(), halfHeight = readFloat();
    if (!IsSize({radius, halfHeight, 0})) return leaveOut("a cylinder without a size");
    return std::make_unique<btCylinderShape>(btVector3(radius, halfHeight, radius));
}

// All parts become one mesh with its numbers packed. The strides in the file are those of the memory that it came from:
// they only have to make sense.
BulletBinaryConverter::Shape BulletBinaryConverter::readTriMesh() {
    auto data = std::make_unique<TriangleData>();
    bool sound = true;
    const uint32_t parts = readCount(kMeshPartHeaderSize);
    for (uint32_t part = 0; part < parts && !m_lost; ++part) sound = readMeshPart(*data) && sound;
    if (m_lost) return nullptr;
    if (!sound) return leaveOut("a damaged triangle mesh");
    if (data->indices.empty() || data->indices.size() / 3 > kMaxTriangles) return leaveOut("a mesh without triangles");

    btIndexedMesh mesh;
    mesh.m_numTriangles = static_cast<int>(data->indices.size() / 3);
    mesh.m_triangleIndexBase = reinterpret_cast<const unsigned char*>(data->indices.data());
    mesh.m_triangleIndexStride = 3 * sizeof(int32_t);
    mesh.m_numVertices = static_cast<int>(data->vertices.size() / 3);
    mesh.m_vertexBase = reinterpret_cast<const unsigned char*>(data->vertices.data());
    mesh.m_vertexStride = 3 * sizeof(float);
    data->array.addIndexedMesh(mesh, PHY_INTEGER);
    return std::make_unique<OwningTriangleMeshShape>(std::move(data));
}

bool BulletBinaryConverter::readMeshPart(TriangleData& data) {
    const int32_t vertices = readInt(), triangles = readInt();
    const bool shortIndices = readInt() == kShortIndices;
    const int32_t vertexStride = readInt(), triangleStride = readInt();
    const uint32_t triangleSize = shortIndices ? 6 : 12;
    if (vertices < 0 || triangles < 0 ||
        uint64_t{12} * vertices + uint64_t{triangleSize} * triangles > m_currentBufferSize) {
        lose("an impossible count");
    }
    if (m_lost) return false;

    bool sound = vertexStride >= 12 && triangleStride >= static_cast<int32_t>(triangleSize);
    const auto first = static_cast<int32_t>(data.vertices.size() / 3);
    for (int32_t i = 0; i < vertices * 3; ++i) {
        data.vertices.push_back(readFloat());
        sound = sound && IsSound(data.vertices.back());
    }
    for (int32_t i = 0; i < triangles * 3; ++i) {
        const int32_t index = shortIndices ? readShort() : readInt();
        sound = sound && index >= 0 && index < vertices;
        data.indices.push_back(sound ? first + index : 0);
    }
    return sound;
}

BulletBinaryConverter::Shape BulletBinaryConverter::readGimpactCompaundShape() {
    switch (readInt()) {
        case kGImpactCompound:
            return readCompaundShape();  // Bullet's own for it can't be scaled, and no ray hits it
        case kGImpactMesh:
            return readTriMesh();
    }
    lose("unknown kind of GImpact shape");
    return nullptr;
}

BulletBinaryConverter::Shape BulletBinaryConverter::readPlaneShape() {
    const btVector3 normal = readVector3();
    const float constant = readFloat();
    if (!IsSound(normal) || !IsSound(constant) || normal.length2() < 1e-6f) return leaveOut("a plane without a normal");
    return std::make_unique<btStaticPlaneShape>(normal, constant);
}

BulletBinaryConverter::Shape BulletBinaryConverter::readCompaundShape() {
    auto compound = std::make_unique<OwningCompoundShape>();
    const uint32_t count = readCount(kTransformSize + kShapeHeaderSize);
    for (uint32_t i = 0; i < count && !m_lost; ++i) {
        const btTransform transform = readTransform();
        Shape child = readCollisionShape();
        if (child && !IsSound(transform)) child = leaveOut("its transform is none");
        if (child) compound->addChildShape(transform, child.release());
    }
    if (count > 0 && compound->getNumChildShapes() == 0) return leaveOut("a compound that has lost all its shapes");
    return compound;
}

BulletBinaryConverter::Shape BulletBinaryConverter::leaveOut(const char* why) {
    if (!m_lost) m_objHandler->PrintMessage((std::string("Collision shape left out: ") + why).c_str());
    return nullptr;
}

void BulletBinaryConverter::lose(const char* why) {
    if (!m_lost) m_objHandler->PrintMessage((std::string("Collision shapes end here: ") + why).c_str());
    m_lost = true;
}
