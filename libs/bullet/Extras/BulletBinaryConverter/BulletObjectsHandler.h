// Who receives what BulletBinaryConverter reads.
#pragma once

class btCollisionShape;
class btTransform;
class btVector3;

class BulletObjectsHandler {
public:
    virtual ~BulletObjectsHandler() = default;
    // The shape becomes the handler's; deleting it frees all that it is made of. It carries its scaling already.
    virtual void ShapeAdded(btCollisionShape* shape, const btVector3& localScaling, const btTransform& transform) = 0;
    virtual void PrintMessage(const char*) {}
};
