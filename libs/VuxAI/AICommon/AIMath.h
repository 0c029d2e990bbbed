// Geometry along the ground: y is up, and counts only where that is said.
#pragma once

#include "game/System/toolkits/math/MathUtils.h"
#include "game/System/toolkits/math/NVec3.h"
#include "platform/rw/math/RwMatrix.h"

struct AILine {
    constexpr NVec3 MidPoint() const { return (start + end) * 0.5f; }

    NVec3 start, end;
};

namespace AI {

using RWS::Clamp;
template <class T>
constexpr bool InRange(T value, T low, T high) {
    return low <= value && value <= high;
}

constexpr NVec3 Level(const NVec3& v) { return {v.x, 0, v.z}; }
// Goes by the matrix's numbers, whatever its flags say.
constexpr NVec3 Transformed(const NVec3& p, const RwMatrix& m) {
    return NVec3(m.right) * p.x + NVec3(m.up) * p.y + NVec3(m.at) * p.z + NVec3(m.pos);
}

constexpr bool InRange2d(const NVec3& a, const NVec3& b, float range) {
    return Level(b - a).SquaredLength() <= range * range;
}
constexpr bool InConstraint(const NVec3& p, const NVec3* centre, float radius) {
    return !centre || InRange2d(*centre, p, radius);
}

// The level direction from one point to another, of length 1; zero when one is above the other.
inline NVec3 Vec2dToPoint(const NVec3& from, const NVec3& to) {
    NVec3 way = Level(to - from);
    way.Normalize();
    return way;
}
RwMatrix MatrixFromDir2d(const NVec3& position, const NVec3& direction);

// Turns a heading towards another by no more than the angle, in radians. True when it has got there.
bool RotateVec2d(NVec3& out, const NVec3& from, const NVec3& to, float maxAngle, bool* turnedPositive = nullptr);

// The side of an edge on which its cell lies. The line itself belongs to it.
constexpr bool IsRight(const NVec3& a, const NVec3& b, const NVec3& p) { return (b - a).CrossProduct(p - a).y >= 0; }
constexpr bool IsPointRightOf2DLine(const NVec3& p, const AILine& line) { return IsRight(line.start, line.end, p); }

NVec3 GetClosestPoint(const NVec3& p, const AILine& line);  // in space, and also beyond the line's ends
// Whether they cross between their ends, and where, from 0 to 1 along each. Parallel ones never do.
bool LineIntersect(const AILine& a, const AILine& b, float* alongA = nullptr, float* alongB = nullptr);
// Pushes the end of a move away from the edge's line, to the radius. False when it is farther already.
bool EdgeDeflect(AILine& out, const AILine& move, const AILine& edge, float radius);

}  // namespace AI
