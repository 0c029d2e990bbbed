// The mean of the last few positions. One that lies far from it is taken at once.
#pragma once

#include <cstdint>
#include <vector>

#include "game/System/toolkits/math/NVec3.h"

namespace Camera {

class CPositionSmoother {
public:
    void SetNumPoints(uint32_t count);  // 0 or 1: no smoothing
    void SetJumpDistance(float distance) { m_jumpTolerance = distance; }

    const NVec3& AddPoint(const NVec3* point);  // returns the new mean
    const NVec3& AddPoint(const RwV3d* point);
    void JumpToPoint(const NVec3* point);

    bool IsValid() const { return m_valid; }  // it has had a point
    const NVec3& GetPosition() const;

private:
    bool m_valid = false;
    NVec3 m_smoothedPosition;
    float m_jumpTolerance = 3;
    size_t m_currentPoint = 0;
    std::vector<NVec3> mp_smoothArray;
};

}  // namespace Camera
