/*
 * Measures how near straight stretches come to points and to each other. Both tests between two
 * stretches rest on one solver, which yields a share from 0 to 1 along each; the distance is then
 * taken between those two places. Stretches of length 0 are allowed throughout and act as points.
 */
#include "libs/VuxAI/AICommon/Segment.h"

#include <algorithm>

#include "libs/VuxAI/AICommon/AIMath.h"

namespace AI {

namespace {

constexpr float kNegligible = 0.0001f;

struct NearestPlaces {
    float s, t;
};

// A whole of 0 gives 0, which covers stretches without length and parallel ones when the limit is
// 0.
float ShareOf(float part, float whole) { return whole > 0 ? std::clamp(part / whole, 0.0f, 1.0f) : 0; }

// Where w + s * u comes nearest to t * v, both from 0 to 1. Below the limit they count as parallel.
NearestPlaces FindNearestPlaces(const NVec3& u, const NVec3& v, const NVec3& w, float parallelLimit) {
    // Setting both derivatives of the squared distance to zero gives s = (b * e - c * d) /
    // determinant and t = (e + s * b) / c. With u = (2, 0, 0), v = (0, 0, 2) and w = (-1, 0, 1), s
    // is 8 / 16 and t is 2 / 4: they cross at their middles.
    const float a = u.DotProduct(u), b = u.DotProduct(v), c = v.DotProduct(v), d = u.DotProduct(w), e = v.DotProduct(w);
    const float determinant = u.CrossProduct(v).SquaredLength();
    const float s = determinant < parallelLimit ? 0 : ShareOf(b * e - c * d, determinant);
    const float tTimesC = e + s * b;
    // When t leaves its range it is pinned to that end, and s has to be found again for this fixed
    // point. Testing c here also keeps the last line from dividing by 0.
    if (tTimesC < 0 || c == 0) return {ShareOf(-d, a), 0};
    if (tTimesC > c) return {ShareOf(b - d, a), 1};
    return {s, tTimesC / c};
}

float SnapToEnds(float share) { return share < kNegligible ? 0 : share > 1 - kNegligible ? 1 : share; }

}  // namespace

void Segment::Set(const NVec3& beg, const NVec3& end) {
    const NVec3 way = end - beg;
    m_beg = beg;
    m_len = way.Length();
    m_dir = m_len > 0 ? way * (1 / m_len) : NVec3();
}

float Segment::PointOffsetSq(const NVec3& p, float* along) const {
    // The direction has length 1, so the product is a distance in units, not a share.
    const float distance = std::clamp((p - m_beg).DotProduct(m_dir), 0.0f, m_len);
    if (along) *along = distance;
    return PointAtDistance(distance).SquareDistance(p);
}

float Segment::ClosestPass(const Segment& other, float* here, float* there) const {
    const NVec3 u = Seg(), v = other.Seg(), w = m_beg - other.m_beg;
    const auto [s, t] = FindNearestPlaces(u, v, w, 0);
    if (here) *here = SnapToEnds(s);
    if (there) *there = SnapToEnds(t);
    // Uses the shares before snapping, so that snapping can't lengthen the distance.
    const float distance = (w + u * s - v * t).Length();
    return distance < kNegligible ? 0 : distance;
}

bool IntersectionSegmentCapsule(const NVec3& a0, const NVec3& a1, const NVec3& b0, const NVec3& b1, float radius,
                                bool flat) {
    NVec3 u = a1 - a0, v = b1 - b0, w = a0 - b0;
    // Height has to go before the search, or it would shift the places that count as nearest.
    if (flat) u.y = v.y = w.y = 0;
    const auto [s, t] = FindNearestPlaces(u, v, w, kNegligible);
    return (w + u * s - v * t).SquaredLength() <= radius * radius;
}

}  // namespace AI
