#include "game/Objects/Triggers/Areas/AreaTrigger2DPoly.h"

#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "platform/rw/math/RwV3d.h"

namespace Triggers {

const RWS::ClassId AreaTrigger2DPoly::kClassId = RWS::CClassFactory::Registrar<AreaTrigger2DPoly>("AreaTrigger2DPoly");

const RWS::AttributeTable<AreaTrigger2DPoly> AreaTrigger2DPoly::kAttributes = {
    {0, &AreaTrigger2DPoly::m_EnterEvent},
    {1, &AreaTrigger2DPoly::m_ExitEvent},
};

std::span<const RwV3d> AreaTrigger2DPoly::GetCorners() const {
    const PolygonArea::RwPolygonAreaDef* polygon = m_PolyArea.GetData();
    if (!polygon || polygon->vertexlist.size() < 3) return {};
    return polygon->vertexlist;
}

// Inside is who has an odd number of edges between himself and +x.
bool AreaTrigger2DPoly::PointInsideGeometry(const RwV3d* point) const {
    const RwBBox& bounds = m_PolyArea.GetBoundingBox();
    const float x = point->x, z = point->z;
    if (x < bounds.inf.x || z < bounds.inf.z || x >= bounds.sup.x || z >= bounds.sup.z) return false;
    const std::span<const RwV3d> corners = GetCorners();
    bool inside = false;
    for (size_t i = 0; i < corners.size(); ++i) {
        const RwV3d &from = corners[i], &to = corners[(i + 1) % corners.size()];
        if ((from.z <= z) == (to.z <= z)) continue;
        if (x < from.x + (z - from.z) / (to.z - from.z) * (to.x - from.x)) inside = !inside;
    }
    return inside;
}

// Seen from above, on which side of a line a point is. In line with it: -1 before its start, 1 behind its end, else 0.
static int SideOfLine(const RwLine& line, const RwV3d& point) {
    const RwV3d along = line.end - line.start, towards = point - line.start;
    if (along.x * towards.z < along.z * towards.x) return 1;
    if (along.x * towards.z > along.z * towards.x) return -1;
    if (along.x * towards.x < 0 || along.z * towards.z < 0) return -1;
    return along.x * along.x + along.z * along.z < towards.x * towards.x + towards.z * towards.z ? 1 : 0;
}

bool AreaTrigger2DPoly::LineIntersectGeometry(const RwLine* line) const {
    const auto parts = [](const RwLine& one, const RwLine& other) {
        return SideOfLine(one, other.start) * SideOfLine(one, other.end) <= 0;
    };
    const std::span<const RwV3d> corners = GetCorners();
    for (size_t i = 0; i < corners.size(); ++i) {
        const RwLine edge{corners[i], corners[(i + 1) % corners.size()]};
        if (parts(*line, edge) && parts(edge, *line)) return true;
    }
    return false;
}

}  // namespace Triggers
