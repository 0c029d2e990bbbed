// A straight stretch in space. One of length 0 has the direction 0.
#pragma once

#include "game/System/toolkits/math/NVec3.h"

namespace AI {

class Segment {
public:
    constexpr Segment() = default;
    Segment(const NVec3& beg, const NVec3& end) { Set(beg, end); }
    void Set(const NVec3& beg, const NVec3& end);

    const NVec3& Beg() const { return m_beg; }
    NVec3 End() const { return m_beg + Seg(); }
    NVec3 Seg() const { return m_dir * m_len; }
    const NVec3& Dir() const { return m_dir; }
    float Len() const { return m_len; }
    NVec3 PointAtDistance(float distance) const { return m_beg + m_dir * distance; }
    NVec3 PointAtParametric(float share) const { return PointAtDistance(share * m_len); }

    // The squared distance from the point, and how far along the nearest place lies.
    float PointOffsetSq(const NVec3& p, float* along = nullptr) const;
    // The distance between the two, and where it is found, from 0 to 1 along each.
    float ClosestPass(const Segment& other, float* here = nullptr, float* there = nullptr) const;

private:
    NVec3 m_beg, m_dir;
    float m_len = 0;
};

// Whether a0-a1 and b0-b1 come as near as the radius; `flat`: seen from above.
bool IntersectionSegmentCapsule(const NVec3& a0, const NVec3& a1, const NVec3& b0, const NVec3& b1, float radius,
                                bool flat);

}  // namespace AI
