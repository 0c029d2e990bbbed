#include "game/Objects/Triggers/UnitBox.h"

#include <cmath>

namespace Triggers {

static constexpr float kHalfEdge = 0.5f;

void UnitBox::SetMatrix(const RwMatrix& matrix) { m_flat = !RwMatrixInvert(&m_InvMatrix, &matrix); }

bool UnitBox::Contains(const RwV3d& point) const {
    RwV3d local;
    RwV3dTransformPoint(&local, &point, &m_InvMatrix);
    return std::abs(local.x) < kHalfEdge && std::abs(local.y) < kHalfEdge && std::abs(local.z) < kHalfEdge && !m_flat;
}

bool UnitBox::MayTouch(const RwLine& line) const {
    RwV3d start, end;
    RwV3dTransformPoint(&start, &line.start, &m_InvMatrix);
    RwV3dTransformPoint(&end, &line.end, &m_InvMatrix);
    const auto beyond = [](float a, float b) {
        return (a > kHalfEdge && b > kHalfEdge) || (a < -kHalfEdge && b < -kHalfEdge);
    };
    return !beyond(start.x, end.x) && !beyond(start.y, end.y) && !beyond(start.z, end.z) && !m_flat;
}

}  // namespace Triggers
