/*
 * Moves a transform from start to end along a parabola in a fixed time, optionally spinning it.
 * Setup fixes the launch speed, Update advances the clock, and Arrive puts the transform exactly
 * on the end.
 */
#include "game/Objects/Physics/CArcMover.h"

namespace Physics {

void CArcMover::Setup(const NVec3& start, const NVec3& end, float duration, float gravity) {
    m_enableCArcMover = true;
    m_start = start;
    m_end = end;
    m_duration = duration;
    m_gravity = gravity;
    m_rotationSpeed = 0;
    m_time = 0;
    m_transform.pos = start;
    if (duration > 0) {
        // Solved so that the height is right on arrival: rising 2 in 2 seconds under gravity 10
        // needs 1 + 10 = 11, and 11 * 2 - 5 * 4 = 2.
        m_initialUpVelocity = (end.y - start.y) / duration + gravity * 0.5f * duration;
    } else {
        Arrive();
    }
}

void CArcMover::Setup(const NVec3& start, const NVec3& end, float duration, float gravity, const NVec3& axis,
                      unsigned long turns) {
    // Must come first, as it sets the rotation speed to 0.
    Setup(start, end, duration, gravity);
    m_rotAxis = axis;
    if (duration > 0) m_rotationSpeed = static_cast<float>(turns) * 360 / duration;
}

void CArcMover::SetupNoMove(const NVec3& position, float duration) {
    Setup(position, position, duration, 0);
    // After Setup, which switches movement on. Update then just counts the time.
    m_enableCArcMover = false;
}

void CArcMover::Update(float seconds) {
    if (m_time >= m_duration) return;
    m_time += seconds;
    if (m_time >= m_duration) {
        Arrive();
        return;
    }
    if (!m_enableCArcMover) return;
    m_transform.pos = m_start + (m_end - m_start) * (m_time / m_duration);
    m_transform.pos.y = m_start.y + m_initialUpVelocity * m_time - m_time * (m_gravity * 0.5f * m_time);
    if (m_rotationSpeed != 0) {
        const RwV3d axis = m_rotAxis;
        // Combined in front, the turn is about the object's own origin and leaves the position
        // alone.
        RwMatrixRotate(&m_transform, &axis, m_rotationSpeed * seconds, rwCOMBINEPRECONCAT);
    }
    RwMatrixUpdate(&m_transform);
}

void CArcMover::Arrive() {
    m_time = m_duration;
    // Drops the rotation gathered so far.
    m_transform = {};
    m_transform.pos = m_end;
}

}  // namespace Physics
