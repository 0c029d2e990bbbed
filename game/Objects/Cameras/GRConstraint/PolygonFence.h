// Upright walls along the edges of a polygon, which hold in what is inside and let in what is outside.
#pragma once

#include <vector>

#include "game/System/toolkits/math/NVec3.h"

namespace Camera {

struct StPolyEdgeData {
    float GetDistance(const NVec3& point) const { return m_EdgePlaneNormal.DotProduct(point) + m_EdgePlaneD; }

    NVec3 m_EndPoint1, m_EndPoint2;
    NVec3 m_EdgeVector;            // of length 1
    float m_EdgeCap1, m_EdgeCap2;  // the ends, measured along it
    NVec3 m_EdgePlaneNormal;       // inwards
    float m_EdgePlaneD;
};

class PolygonFence {
public:
    void Proc_Poly(const std::vector<RwV3d>& corners);  // either way round; the last leads back to the first

    float GetHeight() const { return m_height; }  // the corners' mean
    const std::vector<StPolyEdgeData>& GetEdges() const { return m_EdgeList; }

    bool IsPointInPoly(const NVec3& point) const;
    // Where a move ends: at the first wall, or as far along the walls as it slides. It keeps its height.
    NVec3 MoveCamera_Poly(NVec3 camera, const NVec3& destination, bool slide) const;
    // The way out of the nearest corner, past a target that has driven the camera into it.
    NVec3 FindEscape(const NVec3& camera, const NVec3& target) const;

private:
    const StPolyEdgeData* FindWall(const NVec3& from, const NVec3& way, float& share) const;

    std::vector<StPolyEdgeData> m_EdgeList;
    float m_height = 0;
};

}  // namespace Camera
