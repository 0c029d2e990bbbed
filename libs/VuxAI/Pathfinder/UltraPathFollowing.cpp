#include <cfloat>

#include "libs/VuxAI/AIAgents/cAIUnit.h"
#include "libs/VuxAI/Pathfinder/PathObserver.h"
#include "libs/VuxAI/Pathfinder/UltraPath.h"

namespace AI {

bool UltraPath::MapLocationToPortalLink(PortalLink& out, const AILocation& location) const {
    for (const PortalLink* link = m_portalLinks.Front(); link; link = link->NextLink()) {
        if (link->GetMesh() != location.p_navMesh) continue;
        const AIPortal& portal = *link->GetPortal();
        if (link->GetSourceCell() == location.p_navCell ||
            (portal.flags & AIPortal::kArea && portal.HasCell(location.p_navCell))) {
            out = *link;
            return true;
        }
    }
    return false;
}

const CellLink* UltraPath::MapLocationToCellLink(const AILocation& location, const NVec3& position) const {
    for (const CellLink* link = m_cellLinks.Front(); link; link = link->NextLink()) {
        if (link->GetMesh() == location.p_navMesh && link->GetCell() == location.p_navCell) return link;
    }
    const CellLink* nearest = nullptr;
    float best = FLT_MAX;
    for (const CellLink* link = m_cellLinks.Front(); link; link = link->NextLink()) {
        if (link->GetMesh() != location.p_navMesh) continue;
        if (const float offsetSq = link->GetSegment(false).PointOffsetSq(position); offsetSq < best) {
            best = offsetSq;
            nearest = link;
        }
    }
    return nearest;
}

const CellLink* UltraPath::AdvanceToLimitingLink(const CellLink* link) const {
    const CellLink* limit = link;
    while (limit && limit->NextLink() && !(limit->GetPortalEnd() && limit->GetMesh() != link->GetMesh())) {
        limit = limit->NextLink();
    }
    return limit;
}

bool UltraPath::GetClosestPoint(const CellLink* from, const CellLink* to, const NVec3& position, NVec3& point,
                                float& distance) const {
    float best = FLT_MAX, passed = 0;
    for (const CellLink* link = from; link; link = link == to ? nullptr : link->NextLink()) {
        const Segment stretch = link->GetSegment(false);
        float along;
        if (const float offsetSq = stretch.PointOffsetSq(position, &along); offsetSq < best) {
            best = offsetSq;
            point = stretch.PointAtDistance(along);
            distance = passed + along;
        }
        passed += stretch.Len();
    }
    return best < FLT_MAX;
}

bool UltraPath::GetPointAtDistance(const CellLink* from, const CellLink* to, float distance, NVec3& point) const {
    for (const CellLink* link = from; link; link = link->NextLink()) {
        const Segment stretch = link->GetSegment(false);
        if (link == to || distance <= stretch.Len()) {
            point = link == to ? stretch.End() : stretch.PointAtDistance(distance);
            return true;
        }
        distance -= stretch.Len();
    }
    return false;
}

bool UltraPath::FindSeekPoint(PathFollowing& way) const {
    cAIAgent& agent = *m_pParent->GetParent();
    const NVec3 position = agent.GetPos();
    way.link = MapLocationToCellLink(agent.GetLastValidAILocation(), position);
    way.limit = AdvanceToLimitingLink(way.link);
    if (!GetClosestPoint(way.link, way.limit, position, way.nearestPoint, way.distance)) return false;
    way.stage = PathFollowing::kNearest;
    if (!GetPointAtDistance(way.link, way.limit, way.distance + sc_lookAhead, way.lookPoint)) return false;
    way.stage = PathFollowing::kLookedAhead;

    if (!(way.seekAhead > 0)) {
        NVec3 look = way.lookPoint - position;
        look.Normalize();
        const float align = Clamp(way.link->GetSegment(false).Dir().DotProduct(look), 0, 1);
        way.seekAhead = sc_minSeekAhead + align * (sc_maxSeekAhead - sc_minSeekAhead);
    }
    return GetPointAtDistance(way.link, way.limit, way.distance + way.seekAhead, way.seekPoint);
}

bool UltraPath::ProcessPathFollow(NVec3& seekPoint, float seekAhead) const {
    PathFollowing following;
    following.seekAhead = seekAhead;
    const bool found = FindSeekPoint(following);
    if (found) seekPoint = following.seekPoint;
    if (g_pathObserver.follow) g_pathObserver.follow(*this, following);
    return found;
}

}  // namespace AI
