/*
 * Tests triangles against the unit cube, and grows boxes that are stored as matrices. The cube is
 * centred on the origin and reaches 0.5 each way, so a box's axis vectors are as long as its full
 * sides.
 */
#include "libs/VuxAI/GeometryTests/AIGeometryTests.h"

#include <algorithm>

#include "game/System/Core/Debug.h"

// They are apart exactly when their shadows are, on one of thirteen axes.
bool AIGeometryTests::TriangleInUnitCube(const NVec3& a, const NVec3& b, const NVec3& c) {
    const auto overlapOn = [&](const NVec3& axis) {
        // Half the cube's shadow on this axis: 1 for (1, 1, 0). The axis needn't have length 1, as
        // both shadows scale alike. An edge parallel to a cube axis gives a zero axis, on which 0
        // <= 0 holds, so it never separates anything.
        const float reach = (std::fabs(axis.x) + std::fabs(axis.y) + std::fabs(axis.z)) / 2;
        const auto [low, high] = std::minmax({axis.DotProduct(a), axis.DotProduct(b), axis.DotProduct(c)});
        return low <= reach && high >= -reach;
    };
    for (const NVec3& axis : {NVec3(1, 0, 0), NVec3(0, 1, 0), NVec3(0, 0, 1)}) {
        if (!overlapOn(axis)) return false;
        for (const NVec3& edge : {b - a, c - b, a - c}) {
            if (!overlapOn(axis.CrossProduct(edge))) return false;
        }
    }
    return overlapOn((b - a).CrossProduct(c - a));
}

namespace AI {

NVec3 Extend(const NVec3& v, float amount) {
    const float length = v.Length();
    RWS_ASSERT(length > 0, "Cannot extend zero length vector, direction unknown.");
    // An amount below minus the length turns the vector round: length 2 and amount -3 give a
    // factor of -0.5.
    return length > 0 ? v * ((length + amount) / length) : v;
}

void ExpandMatrix(RwMatrix& out, const RwMatrix& in, float growRight, float growAt, float growUp, float growDown) {
    out = in;
    // The centre stays, so each side moves by half: a width of 2 grown by 1 becomes 3.
    out.right = Extend(out.right, growRight);
    out.up = Extend(out.up, (growUp + growDown) / 2);
    out.at = Extend(out.at, growAt);
    out.pos.y += (growUp - growDown) / 2;
    RwMatrixUpdate(&out);
}

}  // namespace AI
