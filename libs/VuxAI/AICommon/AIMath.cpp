/*
 * Stateless geometry for navigation: headings, limited turns, line crossings and keeping a move
 * clear of an edge. Headings, turns and crossings are worked out in the XZ plane.
 */
#include "libs/VuxAI/AICommon/AIMath.h"

namespace AI {

RwMatrix MatrixFromDir2d(const NVec3& position, const NVec3& direction) {
    RwMatrix matrix;
    matrix.pos = position;
    // Without a usable heading the matrix keeps the axes it was made with.
    if (const NVec3 at = Vec2dToPoint({}, direction); at != NVec3()) {
        matrix.at = at;
        matrix.right = {at.z, 0, -at.x};
    }
    return matrix;
}

// Returns true when out reaches the target's heading, false when maxAngle, in radians, stops it
// short or a heading is missing.
bool RotateVec2d(NVec3& out, const NVec3& from, const NVec3& to, float maxAngle, bool* turnedPositive) {
    constexpr float kSameWay = 0.0001f;
    const NVec3 heading = Vec2dToPoint({}, from), target = Vec2dToPoint({}, to);
    if (turnedPositive) *turnedPositive = false;
    if (heading == NVec3() || target == NVec3()) {
        out = from;
        return false;
    }
    out = target;
    if (1 - heading.DotProduct(target) < kSameWay) return true;

    // With a heading along +z, a target towards -x is a positive turn.
    const bool positive = target.DotProduct({heading.z, 0, -heading.x}) < 0;
    if (turnedPositive) *turnedPositive = positive;
    // By the angle, not by the side on which the turn ends: that fails for who looks straight away, or turns far.
    if (maxAngle >= std::acos(Clamp(heading.DotProduct(target), -1, 1))) return true;
    out = heading;
    out.RotateAboutOriginInXZPlane(positive ? maxAngle : -maxAngle);
    out.Normalize();
    return false;
}

// Measured on the endless line: for an edge from x 0 to 10, a point at x 15 gives x 15, not the
// end.
NVec3 GetClosestPoint(const NVec3& p, const AILine& line) {
    const NVec3 way = line.end - line.start;
    const float lengthSq = way.SquaredLength();
    RWS_ASSERT(lengthSq > 0, "Zero length edge?");
    return lengthSq > 0 ? line.start + way * ((p - line.start).DotProduct(way) / lengthSq) : line.start;
}

bool LineIntersect(const AILine& a, const AILine& b, float* alongA, float* alongB) {
    const NVec3 wayA = a.end - a.start, wayB = b.end - b.start, apart = a.start - b.start;
    // Heights are ignored, and parallel lines never meet, even when they overlap. For (0, 0) to
    // (10, 0) and (4, -2) to (4, 6) in x and z this is 80, which gives 0.4 along a and 0.25 along
    // b.
    const float denominator = wayB.z * wayA.x - wayB.x * wayA.z;
    if (denominator == 0) return false;
    const float onA = (wayB.x * apart.z - wayB.z * apart.x) / denominator;
    const float onB = (wayA.x * apart.z - wayA.z * apart.x) / denominator;
    if (!InRange(onA, 0.0f, 1.0f) || !InRange(onB, 0.0f, 1.0f)) return false;
    if (alongA) *alongA = onA;
    if (alongB) *alongB = onB;
    return true;
}

bool EdgeDeflect(AILine& out, const AILine& move, const AILine& edge, float radius) {
    NVec3 away = Level(move.end - GetClosestPoint(move.end, edge));
    const float distance = away.Length();
    if (distance > radius) return false;
    // An end right on the line gives no direction to push in, so the edge's perpendicular serves.
    if (distance == 0) away = GLOBAL_UP_VECTOR.CrossProduct(edge.end - edge.start);  // into the edge's cell
    away.Normalize();
    // Pushes the end out to the radius: at distance 0.2 with radius 0.5 it moves by 0.3. The start
    // stays.
    out = {move.start, move.end + away * (radius - distance)};
    return true;
}

}  // namespace AI
