// Where a clump behaviour is in space.
#include <algorithm>

#include "game/Objects/Clumps/CClumpBehaviour.h"
#include "game/System/toolkits/math/CD.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/math/RwBBox.h"
#include "platform/rw/math/RwV3d.h"

namespace ClumpBehaviour {

void CClumpBehaviour::SetPosition(const RwV3d* position) {
    CBaseBehaviour::SetPosition(position);
    // The place goes into the kept matrix too, because SetScale builds on that one and would
    // otherwise put the clump back where it was.
    mOriginalMatrix.pos = *position;
}

void CClumpBehaviour::SetMatrix(const RwMatrix* matrix) {
    // Kept as given, so a scale that was set earlier is gone after this call.
    mOriginalMatrix = *matrix;
    CBaseBehaviour::SetMatrix(matrix);
}

void CClumpBehaviour::SetScale(const RwV3d& scale) {
    // Starting from the kept matrix stops scales from piling up: 2 and then 3 gives 3, not 6. The
    // scale comes before the matrix, in the clump's own space, so the position stays as it is.
    RwMatrix matrix = mOriginalMatrix;
    RwMatrixScale(&matrix, &scale, rwCOMBINEPRECONCAT);
    CBaseBehaviour::SetMatrix(&matrix);
}

static void Give(const RwBBox& box, RwV3d* min, RwV3d* max) {
    if (min) *min = box.inf;
    if (max) *max = box.sup;
}

bool CClumpBehaviour::GetClumpBounds(RwV3d* min, RwV3d* max) const {
    RwBBox box;
    const bool found = GetClump() && ClumpBehaviour::GetClumpBounds(GetClump(), box);
    Give(box, min, max);
    return found;
}

bool CClumpBehaviour::GetClumpBoundsWorld(RwV3d* min, RwV3d* max) const {
    RwV3d corners[2];
    const bool found = GetClumpBounds(&corners[0], &corners[1]);
    if (GetFrame()) RwV3dTransformPoints(corners, corners, 2, GetMatrix());
    RwBBox box;
    RwBBoxCalculate(&box, corners, 2);
    Give(box, min, max);
    return found;
}

void CClumpBehaviour::GetColliderSphere(RwSphere& sphere) const { sphere = {GetNVecPos(), 5}; }

bool CClumpBehaviour::FindCollisionDistance(float& fraction, const NVec3& from, const NVec3& to) const {
    RwV3d min, max, hit;
    if (!GetClumpBounds(&min, &max)) return false;
    RwMatrix toClump;
    // The box lies along the axes only in the clump's own space, so the ray is taken there instead
    // of the box being taken to the world.
    RwMatrixInvert(&toClump, GetMatrix());
    RwV3d way[2] = {from, to};
    RwV3dTransformPoints(way, way, 2, &toClump);
    if (!UTILS::CD::RayAABBIsec(way[0], way[1], min, max, hit)) return false;
    const float length = RwV3dLength(way[1] - way[0]);
    // A share of a line is the same in both spaces, so the result also holds for the world ray: a
    // hit 4 along a way of 10 gives 0.4. A way without length gives 0 instead of a division by
    // zero.
    fraction = length > 0 ? std::min(RwV3dLength(hit - way[0]) / length, 1.0f) : 0;
    return true;
}

bool CClumpBehaviour::FindClumpRayTestY(float& top, const NVec3& position) const {
    RwV3d min, max;
    if (!GetClumpBounds(&min, &max)) return false;
    const NVec3 place = GetNVecPos(), inside = position - place;
    // The edges themselves count as outside. Height isn't tested, so a position far above or below
    // gets the top as well.
    if (inside.x <= min.x || inside.x >= max.x || inside.z <= min.z || inside.z >= max.z) return false;
    top = place.y + max.y;
    return true;
}

}  // namespace ClumpBehaviour
