// Moves a transform to its end in a fixed time, along the arc of a throw; it may spin on the way.
// Nothing in the game moves so.
#pragma once

#include "game/System/toolkits/math/NVec3.h"
#include "platform/rw/math/RwMatrix.h"

namespace Physics {

class CArcMover {
public:
    void Setup(const NVec3& start, const NVec3& end, float duration, float gravity);  // gravity pulls down
    void Setup(const NVec3& start, const NVec3& end, float duration, float gravity, const NVec3& axis,
               unsigned long turns);
    void SetupNoMove(const NVec3& position, float duration);

    void Update(float seconds);
    const RwMatrix& GetTransform() const { return m_transform; }

private:
    void Arrive();

    bool m_enableCArcMover = false;
    NVec3 m_start, m_end;
    float m_duration = 0;  // seconds
    float m_gravity = 0;
    float m_rotationSpeed = 0;  // degrees a second
    NVec3 m_rotAxis;
    RwMatrix m_transform;
    float m_time = 0;
    float m_initialUpVelocity = 0;
};

}  // namespace Physics
