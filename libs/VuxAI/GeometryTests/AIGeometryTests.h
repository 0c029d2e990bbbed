// Boxes, which navigation knows as the matrix that maps the unit cube onto them.
#pragma once

#include "game/System/toolkits/math/NVec3.h"
#include "platform/rw/math/RwMatrix.h"

inline constexpr NVec3 c_unitCubeVerts[] = {{-0.5f, 0.5f, -0.5f}, {-0.5f, 0.5f, 0.5f},   {0.5f, 0.5f, 0.5f},
                                            {0.5f, 0.5f, -0.5f},  {-0.5f, -0.5f, -0.5f}, {-0.5f, -0.5f, 0.5f},
                                            {0.5f, -0.5f, 0.5f},  {0.5f, -0.5f, -0.5f}};

namespace AIGeometryTests {

// Whether the two have a point in common.
bool TriangleInUnitCube(const NVec3& a, const NVec3& b, const NVec3& c);

}  // namespace AIGeometryTests

namespace AI {

NVec3 Extend(const NVec3& v, float amount);  // longer by that much
// Its height grows by the mean of the last two amounts, and it rises by half their difference.
void ExpandMatrix(RwMatrix& out, const RwMatrix& in, float growRight, float growAt, float growUp, float growDown);

}  // namespace AI
