/*
 * Hands out the links that a path is strung from, and brings their stored positions into the
 * world. Both kinds come from pools with a fixed number of records, so a caller has to expect
 * null. Positions are stored in a mesh's own coordinates, and a mesh may move, so world positions
 * are worked out anew at each call.
 */
#include "libs/VuxAI/AICommon/PathLinks.h"

#include <algorithm>

#include "game/System/Core/DebugUtils/DebugLib.h"

namespace AI {

constinit PortalLinkFreeList g_portalLinkFreeList;
constinit CellLinkFreeList g_cellLinkFreeList;

static NVec3 GetCentreAtPortal(const AIPortal* portal, const AINavCell* cell) {
    return portal && cell ? portal->p_parent->ToWorld(cell->center) : NVec3();
}

NVec3 PortalLink::GetSourceCellCentre() const { return GetCentreAtPortal(m_pPortal, m_pSourceCell); }

NVec3 PortalLink::GetTargetCellCentre() const {
    // The target cell belongs to the mesh beyond, so only the other portal's parent has the matrix
    // that fits it.
    return GetCentreAtPortal(m_pPortal ? m_pPortal->p_otherPortal : nullptr, m_pTargetCell);
}

Segment CellLink::GetSegment(bool local) const {
    if (local || (!m_pBegPortal && !m_pMesh->Moves())) return m_segment;
    // Right behind a crossing the two ends are in different coordinates: the beginning in those of
    // the portal's mesh, the end in those of the link's own. Each goes through its own mesh, and
    // is levelled again because a tilted matrix can add height.
    const AINavMesh* first = m_pBegPortal ? m_pBegPortal->p_parent : m_pMesh;
    return {Level(first->ToWorld(m_segment.Beg())), Level(m_pMesh->ToWorld(m_segment.End()))};
}

PortalLink* AcquirePortalLink(AIPortal* portal, AINavCell* source) {
    PortalLink* link = g_portalLinkFreeList.Alloc();
    // Sets every member, the list's two pointers included: the pool hands out records as they were
    // left, and a stale next would lead List::Clear into foreign links.
    if (link) *link = {{}, portal, source};
    return link;
}

CellLink* AcquireCellLink(AINavCell* cell, const NVec3& beg, const NVec3& end, AINavMesh* mesh, AIPortal* begPortal,
                          AIPortal* endPortal) {
    CellLink* link = g_cellLinkFreeList.Alloc();
    if (link) *link = {{}, cell, {Level(beg), Level(end)}, mesh, begPortal, endPortal};
    return link;
}

void OutputMemoryStats(PoolUse cellNodes, PoolUse portalNodes, bool show) {
    constexpr const char* kNames[] = {"AStar Cell Nodes", "AStar Portal Nodes", "Active Cell Links",
                                      "Active Portal Links"};
    static uint32_t s_highest[std::size(kNames)];
    // In the order of kNames: one index ties name, pool and highest value together.
    const PoolUse pools[] = {cellNodes, portalNodes, g_cellLinkFreeList, g_portalLinkFreeList};
    for (size_t i = 0; i < std::size(kNames); ++i) {
        const auto [current, capacity] = pools[i];
        s_highest[i] = std::max(s_highest[i], current);
        if (show)
            DebugLib::Print("%s = Current = %u/%u, Highest = %u/%u", kNames[i], current, capacity, s_highest[i],
                            capacity);
    }
}

}  // namespace AI
