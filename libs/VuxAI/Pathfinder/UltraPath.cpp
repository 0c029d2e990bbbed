#include "libs/VuxAI/Pathfinder/UltraPath.h"

#include "libs/VuxAI/AIAgents/JumpFilters.h"
#include "libs/VuxAI/AIEngine/cAIEngine.h"
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"
#include "libs/VuxAI/Pathfinder/AStarSearch.h"
#include "libs/VuxAI/Pathfinder/PathObserver.h"
#include "libs/VuxAI/Pathfinder/PortalSearchNode.h"

namespace AI {

namespace {

constexpr int kCellStepsAtOnce = 128, kMaxPortalSteps = 100;
constexpr float kSameDestinationSq = 0.25f;

// The first through which no cells have been searched yet, or null.
PortalLink* FindUnreachedLink(const UltraPath::PortalLinks& links) {
    PortalLink* link = links.Front();
    while (link && link->GetSourceCell()) link = link->NextLink();
    return link;
}

}  // namespace

void UltraPath::Clear() {
    m_portalLinks.Clear(g_portalLinkFreeList);
    m_cellLinks.Clear(g_cellLinkFreeList);
    m_status = sInvalid;
    ReleaseCellSearch();
}

void UltraPath::ReleaseCellSearch() {
    if (m_pCellSearch) cAIEngine::ReleaseNavPathSearch(m_pCellSearch);
}

bool UltraPath::FailPath() {
    Clear();
    m_status = sPathFail;
    return false;
}

bool UltraPath::IsPathComplete() const {
    return (m_status == sPathOk || m_status == sPathPartial) && !FindUnreachedLink(m_portalLinks) &&
           IsLastCell(m_pEndCell);
}

bool UltraPath::StillLeadsTo(const AILocation& end, const NVec3& to) const {
    for (const PortalLink* link = m_portalLinks.Front(); link; link = link->NextLink()) {
        if (!(link->GetPortal()->flags & AIPortal::kEnabled)) return false;
    }
    return IsPathComplete() && end.p_navCell == m_pEndCell && end.p_navMesh == m_pEndMesh &&
           to.SquareDistance(m_endPoint) < kSameDestinationSq;
}

bool UltraPath::RequestPath(cCustomNavFilter* filter, const NVec3& from, NVec3 to) {
    cAIAgent& agent = *m_pParent->GetParent();
    if (m_status == sPathing || agent.IsJumping() || agent.IsJumpPending()) return false;
    AILocation end;
    GetPositionOnNavMesh(&end, to, kDefaultTolerance);
    if (StillLeadsTo(end, to)) return false;

    AILocation beg = agent.GetCurrentAILocation();
    if (!beg.p_navMesh) GetPositionOnNavMesh(&beg, from, kDefaultTolerance);
    Clear();
    m_status = sPathing;
    m_begPoint = m_pParent->GetPos();
    m_endPoint = to;
    m_pBegMesh = beg.p_navMesh;
    m_pBegCell = beg.p_navCell;
    m_pEndMesh = end.p_navMesh;
    m_pEndCell = end.p_navCell;
    if (!m_pBegMesh || !m_pEndMesh) return FailPath();

    const CellSearchLocation start{m_pBegCell, m_begPoint};
    const bool started = m_pBegMesh == m_pEndMesh
                             ? StartCellSearch(filter, m_pBegMesh, start, CellSearchLocation{m_pEndCell, m_endPoint})
                             : FindPortalLinks() && StartCellSearch(filter, m_pBegMesh, start, m_portalLinks.Front());
    if (!started) return FailPath();
    UpdateCellSearch(kCellStepsAtOnce);
    return true;
}

// The portals on the way, without the one by which it arrives in the last mesh.
bool UltraPath::DoPortalSearch(cAIUnit* unit, std::vector<AIPortal*>& portals, AINavMesh* begMesh, AINavMesh* endMesh) {
    static PortalSearch s_search(PortalSearchNode::kMaxNodes);
    portals.clear();
    if (!begMesh || !endMesh || !begMesh->p_firstPortal || !endMesh->p_firstPortal) return false;
    if (!s_search.SetStartAndGoalStates({begMesh->p_firstPortal}, {endMesh->p_firstPortal}, unit, nullptr))
        return false;
    SearchState state = SEARCH_STATE_SEARCHING;
    for (int step = 0; step < kMaxPortalSteps && state == SEARCH_STATE_SEARCHING; ++step) state = s_search.SearchStep();
    if (state == SEARCH_STATE_SUCCEEDED) {
        for (auto* node = s_search.GetSolutionStart(); node; node = s_search.GetSolutionNext()) {
            portals.push_back(node->p_portal);
        }
        portals.pop_back();
    }
    s_search.Cleanup();
    return !portals.empty();
}

// Keeps those by which a mesh is left. The search began at the first portal of the unit's mesh, not where it stands.
bool UltraPath::FindPortalLinks() {
    static std::vector<AIPortal*> s_route;
    if (!DoPortalSearch(m_pParent, s_route, m_pBegMesh, m_pEndMesh)) return false;
    size_t first = s_route.size() - 1;
    while (s_route[first]->p_parent != m_pBegMesh) --first;
    for (size_t i = first; i < s_route.size(); ++i) {
        AIPortal* portal = s_route[i];
        const bool arrives = i > first && s_route[i - 1]->p_otherPortal == portal;
        const bool passes = (!m_portalLinks.Empty() && m_portalLinks.Back()->GetMesh() == portal->p_parent) ||
                            (i + 1 < s_route.size() && s_route[i + 1]->p_parent == portal->p_parent);
        if (arrives || passes) continue;
        PortalLink* link = AcquirePortalLink(portal, nullptr);
        if (!link) return false;
        m_portalLinks.PushBack(link);
    }
    return !m_portalLinks.Empty();
}

bool UltraPath::StartCellSearch(cCustomNavFilter* filter, AINavMesh* mesh, const CellSearchLocation& beg,
                                const CellSearchLocation& end) {
    const bool begInMesh = GetCellIsInNavMesh(mesh, beg.mCell), endInMesh = GetCellIsInNavMesh(mesh, end.mCell);
    RWS_ASSERT(begInMesh, "AI::UltraPath::StartCellSearch - Beg cell not in mesh.");
    RWS_ASSERT(endInMesh, "AI::UltraPath::StartCellSearch - End cell not in mesh.");
    if (!begInMesh || !endInMesh || NavSearchNodeTestBlocked(end.mCell, filter)) return false;

    ReleaseCellSearch();
    if (!cAIEngine::CreateNavPathSearch(m_pCellSearch, NavSearchNode::kMaxNodes)) return false;
    m_pCellSearchMesh = mesh;
    m_cellSearchBeg = beg;
    m_cellSearchEnd = end;
    if (!m_pCellSearch->SetStartAndGoalStates({beg.mCell}, {end.mCell}, mesh, filter)) return false;
    if (g_pathObserver.setStartAndGoal) g_pathObserver.setStartAndGoal(filter, mesh, beg.mCell, end.mCell);
    return true;
}

// Chooses where the link's portal is crossed, and searches the way there.
bool UltraPath::StartCellSearch(cCustomNavFilter* filter, AINavMesh* mesh, const CellSearchLocation& beg,
                                PortalLink* link) {
    if (!GetCellIsInNavMesh(mesh, beg.mCell)) {
        DebugLib::LogTTY("ERROR pathing from %s::%s, start cell not part of %s\n", beg.mPortal ? beg.mPortal->name : "",
                         beg.mPortal ? beg.mPortal->p_parent->name : "", mesh->name);
        return false;
    }
    cJumpSourceNavFilter sources(m_pParent->GetParent(), m_pParent);
    cJumpTargetNavFilter targets(m_pParent->GetParent(), m_pParent);
    AIPortal* portal = link->GetPortal();
    link->SetSourceCell(GetClosestFreePortalCell(mesh->ToWorld(beg.mCell->center), portal, &sources));
    // Who walks across lands on nobody: otherwise a few who stand beyond a seam would close it to all others.
    cCustomNavFilter* arrivals =
        portal->flags & AIPortal::kWalkOff ? static_cast<cCustomNavFilter*>(&sources) : &targets;
    link->SetTargetCell(GetBestJumpTargetCell(link->GetSourceCellCentre(), portal->p_otherPortal, arrivals));
    if (link->GetSourceCell() && link->GetTargetCell()) {
        AINavCell* source = GetClosestFreePortalCell(link->GetTargetCellCentre(), portal, &sources);
        link->SetSourceCell(source);
        if (source && StartCellSearch(filter, mesh, beg, CellSearchLocation{source, source->center, portal}))
            return true;
    }
    link->SetSourceCell(nullptr);
    link->SetTargetCell(nullptr);
    return false;
}

void UltraPath::UpdateCellSearch(int maxSteps) {
    if (!m_pCellSearch || m_status != sPathing) return;
    SearchState state = SEARCH_STATE_SEARCHING;
    for (int step = 0; step < maxSteps && state == SEARCH_STATE_SEARCHING; ++step) state = m_pCellSearch->SearchStep();
    if (state == SEARCH_STATE_SEARCHING) return;
    if (kDeveloper && state == SEARCH_STATE_LOOP) m_pCellSearch->AStarDebugDump();
    RWS_ASSERT(state != SEARCH_STATE_LOOP,
               "AI::UltraPath::UpdateCellSearch - Infinite loop in AStar (see debug dump).");

    if (state == SEARCH_STATE_SUCCEEDED && StoreSolution()) {
        m_status = sPathOk;
    } else if (m_cellLinks.Empty()) {
        m_status = sPathFail;
    } else {
        m_status = sPathPartial;
        AINavCell* entry = m_cellSearchBeg.mCell;
        if (state != SEARCH_STATE_SUCCEEDED) {
            AddStretch(entry, m_cellLinks.Back()->GetSegment(true).End(), entry->center, true, nullptr);
        }
    }
    ReleaseCellSearch();
}

bool UltraPath::AddStretch(AINavCell* cell, const NVec3& beg, const NVec3& end, bool first, AIPortal* endPortal) {
    CellLink* link =
        AcquireCellLink(cell, beg, end, m_pCellSearchMesh, first ? m_cellSearchBeg.mPortal : nullptr, endPortal);
    if (link) m_cellLinks.PushBack(link);
    return link != nullptr;
}

// False when the pool of links has run out on the way.
bool UltraPath::StoreSolution() {
    const AINavMesh* mesh = m_pCellSearchMesh;
    const auto inMesh = [&](const CellSearchLocation& location) {
        return Level(location.mPortal ? location.mCoord : mesh->FromWorld(location.mCoord));
    };
    NVec3 point = m_cellLinks.Empty() ? inMesh(m_cellSearchBeg) : m_cellLinks.Back()->GetSegment(true).End();
    bool first = true;
    AINavCell* cell = m_pCellSearch->GetSolutionStart()->m_pNavCell;
    while (cell != m_cellSearchEnd.mCell) {
        const NavSearchNode* next = m_pCellSearch->GetSolutionNext();
        RWS_ASSERT(next, "AI::UltraPath::UpdatePath - Last search node not end!");
        if (!next) return false;
        unsigned side = 0;
        if (!FindConnectingEdge(mesh, cell, next->m_pNavCell, side)) {
            DebugLib::LogTTY("AI::UltraPath::UpdatePath - Failed to find connecting edge in tris!");
        }
        if (const NVec3 middle = Level(cell->GetEdge(side).MidPoint()); middle != point) {
            if (!AddStretch(cell, point, middle, std::exchange(first, false), nullptr)) return false;
            point = middle;
        }
        cell = next->m_pNavCell;
    }
    // The last stretch tells that its cell is reached, so it stays however short it is, unless there is no way to go.
    const NVec3 end = inMesh(m_cellSearchEnd);
    if (end == point && m_cellLinks.Empty() && m_portalLinks.Empty()) return true;
    return AddStretch(cell, point, end, first, m_cellSearchEnd.mPortal);
}

// Begins the search of the next mesh.
void UltraPath::Advance(cCustomNavFilter* filter) {
    if (m_status != sPathOk) return;
    const auto beyond = [](const PortalLink& link) {
        return CellSearchLocation{link.GetTargetCell(), link.GetTargetCell()->center, link.GetPortal()};
    };
    if (PortalLink* link = FindUnreachedLink(m_portalLinks)) {
        RWS_ASSERT(link->PrevLink(), "Failed PRE-condition: pPortalLink != m_portalLinks.Front()");
        if (!link->PrevLink() || !(link->GetPortal()->flags & AIPortal::kEnabled)) return;
        if (StartCellSearch(filter, link->GetMesh(), beyond(*link->PrevLink()), link)) m_status = sPathing;
    } else if (!m_cellLinks.Empty() && !IsLastCell(m_pEndCell)) {
        const PortalLink* last = m_portalLinks.Back();
        RWS_ASSERT(last, "AI::UltraPath::Advance - Expected portals to be preset.");
        if (!last) return;
        if (last->GetPortal()->p_otherPortal->p_parent != m_pEndMesh) {
            RWS_WARNING("AI::UltraPath::Advance - Last Portal in path does not link to destination Mesh.");
        }
        const CellSearchLocation end{m_pEndCell, m_endPoint};
        if (StartCellSearch(filter, m_pEndMesh, beyond(*last), end)) m_status = sPathing;
    }
}

void UltraPath::Update(cCustomNavFilter* filter, float seconds) {
    UpdateCellSearch(kCellStepsAtOnce);
    Advance(filter);
    if (m_status == sPathOk || m_status == sInvalid) m_timeSinceValid = 0;
    if (m_status == sPathing || m_status == sPathFail) m_timeSinceValid += seconds;
}

}  // namespace AI
