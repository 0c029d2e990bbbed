// One unit's way: the portals that it leads through, and straight stretches from the middle of one edge to the next.
//
// The portals are found within the request. The cells are searched mesh by mesh, a bounded number of steps in the
// request and in each Update, so a path is sPathOk long before it is complete. A request is declined only while a
// search runs: Update before anybody asks again, since it is Update that begins the search of the next mesh.
#pragma once

#include <vector>

#include "libs/VuxAI/AICommon/PathLinks.h"
#include "libs/VuxAI/NavMesh/AILocation.h"
#include "libs/VuxAI/Pathfinder/NavSearchNode.h"

namespace AI {

class cAIUnit;
struct PathFollowing;

class UltraPath {
public:
    enum Status {
        sInvalid,
        sPathing,
        sPathOk,  // so far; more meshes may follow
        sPathFail,
        sPathPartial,  // it ends in the first cell of a mesh that can't be crossed
    };
    using PortalLinks = List<PortalLink, PortalLinkFreeList>;
    using CellLinks = List<CellLink, CellLinkFreeList>;
    static constexpr float sc_lookAhead = 1.5f, sc_minSeekAhead = 0.75f, sc_maxSeekAhead = 1.5f;

    UltraPath() = default;
    UltraPath(const UltraPath&) = delete;
    UltraPath& operator=(const UltraPath&) = delete;
    ~UltraPath() { Clear(); }
    void Init(cAIUnit* parent) { m_pParent = parent; }

    // Finding it: UltraPath.cpp. A request is true when a new path is begun. That starts where the unit is; `from` only
    // counts when its agent knows no cell.
    bool RequestPath(cCustomNavFilter* filter, const NVec3& from, NVec3 to);
    void Update(cCustomNavFilter* filter, float seconds);
    void Clear();
    bool FailPath();  // false
    bool IsPathComplete() const;
    bool IsLastCell(const AINavCell* cell) const {
        return !m_cellLinks.Empty() && m_cellLinks.Back()->GetCell() == cell;
    }

    // Following it: UltraPathFollowing.cpp. Points come out in the world, at height 0. With a `seekAhead` of 0 the
    // point to steer at lies the nearer the sharper the path turns.
    bool ProcessPathFollow(NVec3& seekPoint, float seekAhead) const;
    bool MapLocationToPortalLink(PortalLink& out, const AILocation& location) const;  // true where it leaves a mesh
    const CellLink* MapLocationToCellLink(const AILocation& location, const NVec3& position) const;
    const CellLink* AdvanceToLimitingLink(const CellLink* link) const;  // nobody looks beyond the end of the next mesh
    // Distances count from the beginning of `from`. At `to` the point is its end, whatever the distance.
    bool GetClosestPoint(const CellLink* from, const CellLink* to, const NVec3& position, NVec3& point,
                         float& distance) const;
    bool GetPointAtDistance(const CellLink* from, const CellLink* to, float distance, NVec3& point) const;

    Status GetStatus() const { return m_status; }
    const PortalLinks& GetPortalLinks() const { return m_portalLinks; }
    const CellLinks& GetCellLinks() const { return m_cellLinks; }
    float GetTimeSinceValid() const { return m_timeSinceValid; }  // seconds of searching or failure
    void SetTimeSinceValid(float seconds) { m_timeSinceValid = seconds; }
    uint32_t GetPortalFlags() const { return m_flags; }  // those that a portal must have; with 0 none will do
    void SetPortalFlags(uint32_t flags) { m_flags = flags; }
    cAIUnit* GetParent() const { return m_pParent; }

private:
    struct CellSearchLocation {
        AINavCell* mCell = nullptr;
        NVec3 mCoord;  // in its mesh; in the world at the two ends of the path, which have no portal
        AIPortal* mPortal = nullptr;
    };

    bool StillLeadsTo(const AILocation& end, const NVec3& to) const;
    static bool DoPortalSearch(cAIUnit* unit, std::vector<AIPortal*>& portals, AINavMesh* begMesh, AINavMesh* endMesh);
    bool FindPortalLinks();
    bool StartCellSearch(cCustomNavFilter* filter, AINavMesh* mesh, const CellSearchLocation& beg,
                         const CellSearchLocation& end);
    bool StartCellSearch(cCustomNavFilter* filter, AINavMesh* mesh, const CellSearchLocation& beg, PortalLink* link);
    void UpdateCellSearch(int maxSteps);
    void ReleaseCellSearch();
    bool StoreSolution();
    bool AddStretch(AINavCell* cell, const NVec3& beg, const NVec3& end, bool first, AIPortal* endPortal);
    void Advance(cCustomNavFilter* filter);
    bool FindSeekPoint(PathFollowing& following) const;

    cAIUnit* m_pParent = nullptr;
    uint32_t m_flags = 0;
    Status m_status = sInvalid;
    float m_timeSinceValid = 0;
    NVec3 m_begPoint, m_endPoint;
    AINavMesh *m_pBegMesh = nullptr, *m_pEndMesh = nullptr;
    AINavCell *m_pBegCell = nullptr, *m_pEndCell = nullptr;
    PortalLinks m_portalLinks;
    CellLinks m_cellLinks;
    NavPathSearch* m_pCellSearch = nullptr;  // the engine's, and here only while it runs
    AINavMesh* m_pCellSearchMesh = nullptr;
    CellSearchLocation m_cellSearchBeg, m_cellSearchEnd;
};

}  // namespace AI
