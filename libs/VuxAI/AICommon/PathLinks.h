// What a path is made of: the portals that it leads through, and its stretches within cells. All units share the pools.
#pragma once

#include "libs/VuxAI/AICommon/FreeList.h"
#include "libs/VuxAI/AICommon/List.h"
#include "libs/VuxAI/AICommon/Segment.h"
#include "libs/VuxAI/NavMesh/AINavMesh.h"

namespace AI {

struct PortalLink : ListLink<PortalLink> {
    AIPortal* GetPortal() const { return m_pPortal; }
    AINavMesh* GetMesh() const { return m_pPortal->p_parent; }
    AINavCell* GetSourceCell() const { return m_pSourceCell; }
    AINavCell* GetTargetCell() const { return m_pTargetCell; }
    void SetSourceCell(AINavCell* cell) { m_pSourceCell = cell; }
    void SetTargetCell(AINavCell* cell) { m_pTargetCell = cell; }
    // In the world; zero while the cell isn't chosen.
    NVec3 GetSourceCellCentre() const;
    NVec3 GetTargetCellCentre() const;

    AIPortal* m_pPortal = nullptr;                                 // by which the path leaves its mesh
    AINavCell *m_pSourceCell = nullptr, *m_pTargetCell = nullptr;  // on this side, and beyond
};

struct CellLink : ListLink<CellLink> {
    AINavCell* GetCell() const { return m_pCell; }
    AINavMesh* GetMesh() const { return m_pMesh; }
    AIPortal* GetPortalBeg() const { return m_pBegPortal; }
    AIPortal* GetPortalEnd() const { return m_pEndPortal; }
    Segment GetSegment(bool local) const;  // as it is stored, or in the world; at height 0

    AINavCell* m_pCell = nullptr;
    Segment m_segment;
    AINavMesh* m_pMesh = nullptr;
    AIPortal *m_pBegPortal = nullptr, *m_pEndPortal = nullptr;  // right behind a crossing, and right before one
};

using PortalLinkFreeList = FreeList<PortalLink, 256>;
using CellLinkFreeList = FreeList<CellLink, 2048>;
extern constinit PortalLinkFreeList g_portalLinkFreeList;
extern constinit CellLinkFreeList g_cellLinkFreeList;

// Null when the pool is empty.
PortalLink* AcquirePortalLink(AIPortal* portal, AINavCell* source);
CellLink* AcquireCellLink(AINavCell* cell, const NVec3& beg, const NVec3& end, AINavMesh* mesh, AIPortal* begPortal,
                          AIPortal* endPortal);

struct PoolUse {
    template <class Pool>
    PoolUse(const Pool& pool) : current(pool.NumAllocs()), capacity(pool.MaxAllocs()) {}
    uint32_t current, capacity;
};
// Notes how full the searches' pools and the two above have ever been at a call; `show` writes it into the picture.
void OutputMemoryStats(PoolUse cellNodes, PoolUse portalNodes, bool show);

}  // namespace AI
