/*
 * Makes navigation meshes at run time from a list of boxes, links them to the cells around by jump
 * portals, and takes them down again. A new mesh joins the navigation data and the manager's edge
 * sets together, and its edge set later tells whether it still belongs to that data. The portal
 * builders and moving platforms are kept here in plain lists of pointers, and the builders get
 * their turns in rotation.
 */
#include <algorithm>

#include "game/AI/AIDebug.h"
#include "game/AI/DynamicPortalBuilder.h"
#include "game/AI/Manager.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/InteractiveObjects/Moving/CMovingPlatform.h"
#include "libs/VuxAI/GeometryTests/AIGeometryTests.h"
#include "libs/VuxAI/NavMesh/RunTimeRecords.h"

namespace AI {

void Manager::CreateDynamicNavMesh(AINavMesh*& mesh, const std::vector<RwMatrix>& boxes, const NVec3& size,
                                   bool makePortals) {
    RWS_ASSERT(!mesh, "Pointer should be null, leaking a mesh or not initialized?");
    if (boxes.empty()) return;
    Debug::AddMatrixArray(boxes);
    mesh = CreateRectangleMesh(size);
    if (makePortals) AddPortalsAroundBoxes(mesh, boxes);
    // AddPortalsAroundBoxes leaves the mesh at the last box it tried, so the final placing has to
    // come after it.
    SetNavMeshMatrix(mesh, boxes[0]);
    AddNavMesh(GetAIData(), mesh);  // only now, or it would have found itself
    AddEdgeSet(mesh);
}

RwMatrix Manager::GetSurroundings(const RwMatrix& box) {
    constexpr float kAround = 3, kAboveAndBelow = 1;
    RwMatrix surroundings;
    ExpandMatrix(surroundings, box, kAround, kAround, kAboveAndBelow, kAboveAndBelow);
    return surroundings;
}

void Manager::AddPortalsAroundBoxes(AINavMesh* mesh, const std::vector<RwMatrix>& boxes) {
    constexpr unsigned kFlags = AIPortal::kEnabled | AIPortal::kJump | AIPortal::kForHeroes;
    constexpr char kName[] = "DynamicPortal";
    NavCellSelection rim;
    GetAllNavCells(mesh, rim);
    // Cells in the middle of the mesh are dropped, so that only those with an outer edge serve as
    // places to jump from or to.
    std::erase_if(rim.cells, [](const AINavCell* cell) { return cell->GetNumBorderEdges() == 0; });

    for (const RwMatrix& box : boxes) {
        RwMatrix landing;  // jumps are judged from where it lands; a box has its size as well
        RwMatrixOrthoNormalize(&landing, &box);
        SetNavMeshMatrix(mesh, landing);
        std::vector<NavCellSelection> shores;
        GetCellsInCubeDifference(GetAIData(), box, GetSurroundings(box), shores);
        for (const NavCellSelection& shore : shores) {
            if (!CAIController::DetermineJumpPossible(rim, shore)) continue;
            AIPortal* aboard = CreateAIPortal(rim, kFlags, kName);
            // The portal on the mesh keeps the box as it came in, size included, and not the
            // orthonormal matrix used for the jump test.
            aboard->mat = box;
            ConnectPortals(CreateAIPortal(shore, kFlags, kName), aboard);
        }
    }
}

// A mesh loses its set when ForgetNavigation clears them all. It is retired in either case, and
// the pointer is nulled so that CreateDynamicNavMesh accepts it again.
void Manager::DestroyDynamicNavMesh(AINavMesh*& mesh) {
    if (!mesh) return;
    // Without a set it has outlived the navigation data that it was made for.
    if (std::erase_if(m_edgeSets, [&](const NavMeshEdgeSet& set) { return set.pMesh == mesh; }) != 0) {
        RemoveNavMesh(GetAIData(), mesh);
    }
    RetireNavMesh(mesh);
    mesh = nullptr;
}

void Manager::RegisterPortalBuilder(DynamicPortalBuilder* builder) {
    if (builder) m_portalBuilders.push_back(builder);
}

void Manager::UnRegisterPortalBuilder(DynamicPortalBuilder* builder) {
    if (std::erase(m_portalBuilders, builder) == 0) return;
    // With three builders and the next index at 2, removing one leaves two, so the index becomes
    // 1. The max keeps the subtraction from wrapping below zero when the last builder goes.
    const auto last = static_cast<uint32_t>(std::max<size_t>(m_portalBuilders.size(), 1) - 1);
    m_nextIndexForPortalBuilder = std::min(m_nextIndexForPortalBuilder, last);
}

void Manager::RefreshDynamicPortals() {
    unsigned boxesInATick = 4;
    // Each builder gets at most one turn in a call, and the index is kept between calls, so the
    // next call goes on where this one stopped when the boxes ran out.
    for (size_t left = m_portalBuilders.size(); left > 0 && boxesInATick > 0; --left) {
        if (m_nextIndexForPortalBuilder >= m_portalBuilders.size()) m_nextIndexForPortalBuilder = 0;
        m_portalBuilders[m_nextIndexForPortalBuilder++]->UpdatePortalRefresh(boxesInATick);
    }
}

void Manager::UnRegisterMovingPlatform(Interaction::CMovingPlatform* platform) {
    const bool known = std::erase(m_movingPlatformArray, platform) != 0;
    RWS_ASSERT(known, "Failed to find moving platform in aimanager");
}

Interaction::CMovingPlatform* Manager::FindMovingPlatform(const AINavMesh* mesh) const {
    for (Interaction::CMovingPlatform* platform : m_movingPlatformArray) {
        if (platform->GetDynamicNavMesh() == mesh) return platform;
    }
    return nullptr;
}

}  // namespace AI
