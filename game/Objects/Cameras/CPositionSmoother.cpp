/*
 * Keeps the last positions in a ring and returns their mean; the first point, or one beyond the
 * jump tolerance, fills the whole ring, so that no older place drags on the mean.
 */
#include "game/Objects/Cameras/CPositionSmoother.h"

#include "game/System/Core/Debug.h"

namespace Camera {

void CPositionSmoother::SetNumPoints(uint32_t count) {
    mp_smoothArray.assign(count, m_smoothedPosition);
    m_currentPoint = 0;
}

const NVec3& CPositionSmoother::AddPoint(const NVec3* point) {
    // The jump is measured from the mean, not from the previous point. The test for an empty ring
    // also keeps the modulo below from dividing by 0.
    if (!m_valid || mp_smoothArray.empty() || (*point - m_smoothedPosition).Length() > m_jumpTolerance) {
        JumpToPoint(point);
        return m_smoothedPosition;
    }
    mp_smoothArray[m_currentPoint] = *point;
    m_currentPoint = (m_currentPoint + 1) % mp_smoothArray.size();
    NVec3 sum;
    for (const NVec3& stored : mp_smoothArray) sum += stored;
    return m_smoothedPosition = sum / static_cast<float>(mp_smoothArray.size());
}

const NVec3& CPositionSmoother::AddPoint(const RwV3d* point) {
    const NVec3 position = *point;
    return AddPoint(&position);
}

void CPositionSmoother::JumpToPoint(const NVec3* point) {
    m_smoothedPosition = *point;
    for (NVec3& stored : mp_smoothArray) stored = m_smoothedPosition;
    m_valid = true;
}

const NVec3& CPositionSmoother::GetPosition() const {
    RWS_ASSERT(m_valid, "Position smoother has no valid position.");
    return m_smoothedPosition;
}

}  // namespace Camera
