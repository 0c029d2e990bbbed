// Reads collision-shape resources ("BDYN") and hands every shape to a BulletObjectsHandler.
//
// Layout, little-endian: 20 bytes, the loader id, the number of objects; an object is a transform (its basis last
// element first, then its origin) and a shape: type, scaling, payload. Compounds nest.
//
// Whatever the bytes are, Bullet only gets shapes that it can bear. A shape that can't be built is left out and reading
// goes on behind it; where that place is lost, reading ends. The handler gets a line for each.
#pragma once

#include <cstdint>
#include <memory>

class BulletObjectsHandler;
class btCollisionShape;
class btTransform;
class btVector3;
struct TriangleData;

class BulletBinaryConverter {
public:
    explicit BulletBinaryConverter(BulletObjectsHandler* handler) : m_objHandler(handler) {}

    // False when not all of it could be read; the handler has what came before.
    bool loadFromMemory(const void* buffer, uint32_t size);

private:
    using Shape = std::unique_ptr<btCollisionShape>;  // null: left out

    bool read();
    const uint8_t* readBuff(uint32_t size);
    int32_t readInt();
    uint16_t readShort();
    float readFloat();
    btVector3 readVector3();
    btTransform readTransform();
    // A number of records of at least so many bytes each.
    uint32_t readCount(uint32_t recordSize);

    Shape readCollisionShape();
    Shape readPayload(int32_t type);
    Shape readBoxShape();
    Shape readConvexHullShape();
    Shape readSphereShape();
    Shape readCapsuleShape();
    Shape readCylinderShape();
    Shape readTriMesh();
    bool readMeshPart(TriangleData& data);
    Shape readGimpactCompaundShape();
    Shape readPlaneShape();
    Shape readCompaundShape();

    Shape leaveOut(const char* why);
    void lose(const char* why);

    BulletObjectsHandler* m_objHandler;
    const uint8_t* m_currentBuffer = nullptr;
    uint32_t m_currentBufferSize = 0;  // bytes left
    uint32_t m_depth = 0;
    bool m_lost = false;
};
