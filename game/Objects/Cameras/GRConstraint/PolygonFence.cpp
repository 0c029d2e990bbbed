/*
 * Turns a ring of corners into flat, upright walls with normals that point inwards, and moves a
 * camera among them. Proc_Poly has to run first, since the other methods read the edges it stores.
 * A move asks FindWall for the first wall in its way, stops just inside it and may go on along it.
 * FindEscape only proposes a displacement, which still has to go through a move to respect the
 * walls.
 */
#include "game/Objects/Cameras/GRConstraint/PolygonFence.h"

#include <algorithm>

#include "game/Objects/Cameras/Aiming.h"

namespace Camera {

// A camera stops so far before a wall: rounding must never leave it outside, from where nothing would hold it.
static constexpr float kFenceClearance = 0.001f;

// Two passes, because each edge needs the mean height and the winding of the whole ring. The sum
// is twice the signed area: a unit square gives 2 or -2, and the sign decides which way is
// inwards.
void PolygonFence::Proc_Poly(const std::vector<RwV3d>& corners) {
    const auto next = [&](size_t index) { return corners[(index + 1) % corners.size()]; };
    float area = 0;
    m_height = 0;
    for (size_t index = 0; index < corners.size(); ++index) {
        area += NVec3(corners[index]).CrossProduct(next(index)).y;
        m_height += corners[index].y / static_cast<float>(corners.size());
    }
    m_EdgeList.clear();
    for (size_t index = 0; index < corners.size(); ++index) {
        const NVec3 from(corners[index].x, m_height, corners[index].z), to(next(index).x, m_height, next(index).z);
        // Equal neighbours, also those that differed in height only, give no direction for a wall.
        if (from == to) continue;
        const NVec3 along = Direction(to - from);
        const NVec3 inwards = GLOBAL_UP_VECTOR.CrossProduct(area < 0 ? -along : along);
        m_EdgeList.push_back(
            {from, to, along, along.DotProduct(from), along.DotProduct(to), inwards, -inwards.DotProduct(from)});
    }
}

// An edge owns one of its ends only, or a ray through a corner would count it twice.
bool PolygonFence::IsPointInPoly(const NVec3& point) const {
    constexpr float kRayLength = 1000;
    const auto crosses = [&](const StPolyEdgeData& edge) {
        if ((edge.m_EndPoint1.x > point.x) == (edge.m_EndPoint2.x > point.x)) return false;
        // How far the edge lies from the point towards lower z. The normal's z is not 0 here,
        // since the ends lie on different sides in x. In a unit square, the middle finds one wall
        // at 0.5 and one at -0.5: one hit, so inside.
        const float way = edge.GetDistance(point) / edge.m_EdgePlaneNormal.z;
        return way > 0 && way <= kRayLength;
    };
    return std::ranges::count_if(m_EdgeList, crosses) % 2 == 1;
}

const StPolyEdgeData* PolygonFence::FindWall(const NVec3& from, const NVec3& way, float& share) const {
    constexpr float kOverlap = 10 * kFenceClearance, kAlongside = 1e-5f;
    const StPolyEdgeData* first = nullptr;
    share = 1;
    for (const StPolyEdgeData& edge : m_EdgeList) {
        const float approach = -edge.m_EdgePlaneNormal.DotProduct(way), distance = edge.GetDistance(from);
        // Skips walls that the move leaves or runs along, and those the point is already well
        // outside of, which is what lets a camera in.
        if (approach < kAlongside || distance < -kOverlap) continue;
        // A share of the whole move: 2.001 from a wall, with 4 of the move going towards it, gives
        // 0.5.
        const float reached = std::fmax(distance - kFenceClearance, 0.0f) / approach;
        const float along = edge.m_EdgeVector.DotProduct(from + way * reached);
        // The overlap closes the gap at corners, where rounding could let a move slip between two
        // walls.
        if (reached >= share || along < edge.m_EdgeCap1 - kOverlap || along > edge.m_EdgeCap2 + kOverlap) continue;
        first = &edge;
        share = reached;
    }
    return first;
}

NVec3 PolygonFence::MoveCamera_Poly(NVec3 camera, const NVec3& destination, bool slide) const {
    constexpr int kMostSteps = 4;
    NVec3 way(destination.x - camera.x, 0, destination.z - camera.z);
    for (int step = 0; step < kMostSteps; ++step) {
        float share;
        const StPolyEdgeData* wall = FindWall(camera, way, share);
        camera += way * share;
        if (!wall) break;
        // Puts the camera exactly at the clearance, so that rounding does not add up over several
        // steps.
        camera += wall->m_EdgePlaneNormal * (kFenceClearance - wall->GetDistance(camera));
        if (!slide) break;
        // Only the unused part that runs along the wall is kept. After four steps any rest is
        // dropped.
        way = wall->m_EdgeVector * (wall->m_EdgeVector.DotProduct(way) * (1 - share));
    }
    return camera;
}

NVec3 PolygonFence::FindEscape(const NVec3& camera, const NVec3& target) const {
    constexpr float kSameCorner = 0.0001f, kReach = 4;
    if (m_EdgeList.empty()) return {};
    const auto fromCamera = [&](const StPolyEdgeData& edge) { return edge.m_EndPoint1.SquareDistance(camera); };
    // The walls form a ring, so looking at first ends alone covers every corner.
    const StPolyEdgeData* best = &*std::ranges::min_element(m_EdgeList, {}, fromCamera);
    const NVec3 corner = best->m_EndPoint1;
    for (const StPolyEdgeData& edge : m_EdgeList) {
        const bool meets =
            std::fmin((edge.m_EndPoint1 - corner).Length(), (edge.m_EndPoint2 - corner).Length()) < kSameCorner;
        // Of the walls at this corner, takes the one the target is farthest from, which leaves
        // most room to get past.
        if (meets && edge.GetDistance(target) > best->GetDistance(target)) best = &edge;
    }
    // If the target is 2 farther from that wall than the camera, the way is 8 long, well beyond
    // the target.
    return best->m_EdgePlaneNormal * (kReach * best->m_EdgePlaneNormal.DotProduct(target - camera));
}

}  // namespace Camera
