#include "game/AI/DynamicPortalBuilder.h"

#include <cmath>

#include "game/AI/AIDebug.h"
#include "game/AI/Manager.h"
#include "game/Objects/Zone/CZoneCollision.h"
#include "libs/VuxAI/AICommon/DebugAddress.h"
#include "libs/VuxAI/NavMesh/CellSelector.h"

namespace AI {

static constexpr const char* kDynamicPortalNames[] = {"DynPortHorzLt", "DynPortHorzRt", "DynPortHorzUp",
                                                      "DynPortHorzDn", "DynPortVertLt", "DynPortVertRt",
                                                      "DynPortVertUp", "DynPortVertDn", "DynPortNone"};

DynamicPortalBuilder::~DynamicPortalBuilder() {
    if (Manager::Exists()) Manager::Instance()->UnRegisterPortalBuilder(this);
}

void DynamicPortalBuilder::InitialiseDynamicNavMesh(AINavMesh* mesh) {
    m_dynamicMesh.cells.clear();
    GetAllNavCells(mesh, m_dynamicMesh);
}

void DynamicPortalBuilder::MeasureHeight() {
    const NVec3 position = GetCurrentMatrix()->pos;
    const float top = GetPhysicsMaxBound().y;
    const NVec3 ground = SnapToGround(position, std::fabs(top), std::fabs(GetPhysicsMinBound().y));
    m_topHeightAboveGround = ground == position ? GetPhysicsSize().y : position.y + top - ground.y;
}

void DynamicPortalBuilder::UpdatePortalRefresh(unsigned& budget) {
    if (m_refreshNeeded && m_nextCheckType == ckNone) m_nextCheckType = ckHorzLt;
    MeasureHeight();
    for (; budget > 0 && m_nextCheckType != ckNone; --budget) {
        if (m_topHeightAboveGround >= 0 && m_enabledChecks[m_nextCheckType]) {
            GeneratePortalsForBox(GenerateBoxMatrix(m_nextCheckType), m_nextCheckType);
        }
        m_nextCheckType = static_cast<CheckType>(m_nextCheckType + 1);
    }
}

RwMatrix DynamicPortalBuilder::GenerateBoxMatrix(CheckType check) const {
    // How far a box reaches out, and where its bottom and its top lie above the ground and the object's top.
    struct Probe {
        float reach, bottom, top;
    };
    constexpr Probe kAcross{8, 1, 2}, kUpwards{2, -0.5f, 4};
    const Probe& probe = check < ckVertLt ? kAcross : kUpwards;
    const NVec3 size = GetPhysicsSize(), high = GetPhysicsMaxBound(), offCentre = size * 0.5f - high;

    NVec3 extent(size.x, m_topHeightAboveGround + probe.top - probe.bottom, size.z);
    NVec3 centre(-offCentre.x, m_vertOffset + high.y - m_topHeightAboveGround + probe.bottom + extent.y / 2,
                 -offCentre.z);
    const int side = check % ckVertLt;
    float NVec3::*axis = side == ckHorzLt || side == ckHorzRt ? &NVec3::x : &NVec3::z;
    const float outwards = (probe.reach + size.*axis) / 2;
    if (side == ckHorzLt || side == ckHorzDn) centre.*axis = offCentre.*axis;  // mirrored, on these two sides only
    centre.*axis += side == ckHorzLt || side == ckHorzUp ? -outwards : outwards;
    extent.*axis = probe.reach;

    const RwMatrix local{.right = {extent.x, 0, 0}, .up = {0, extent.y, 0}, .at = {0, 0, extent.z}, .pos = centre};
    RwMatrix box;
    RwMatrixMultiply(&box, &local, GetCurrentMatrix());
    return box;
}

void DynamicPortalBuilder::GeneratePortalsForBox(const RwMatrix& box, CheckType check) {
    static CellSelector s_selector;  // one for all builders, who take turns
    GeneratePortals(s_selector.InCube(Manager::Instance()->GetAIData(), box), check);
}

void DynamicPortalBuilder::GeneratePortals(const std::vector<NavCellSelection>& selections, CheckType check) {
    // The flags on its own side and beyond, and how high one can get up from there.
    struct Crossing {
        unsigned near, far;
        float highest;
    };
    constexpr unsigned kSwim = AIPortal::kEnabled | AIPortal::kForSeaHero | AIPortal::kArea;
    const unsigned jump = AIPortal::kEnabled | AIPortal::kJump | AIPortal::kForHeroes | AIPortal::kBuiltAtRunTime |
                          (m_allowEnemies ? AIPortal::kForOthers : 0);
    const Crossing toWater{kSwim, kSwim | AIPortal::kWaterFarSide, 1}, toLand{jump, jump, 3.5f};
    const auto topOf = [](const AINavMesh* mesh) { return mesh->mat.pos.y + mesh->bbox.sup.y; };

    const AINavMesh* own = GetDynamicNavMesh();
    if (!own) return;
    Manager& manager = *Manager::Instance();
    manager.AiPortalPair_DisableMissing(own, selections, kDynamicPortalNames[check]);
    for (const NavCellSelection& selection : selections) {
        if (selection.p_mesh == own) continue;
        auto [near, far, highest] = selection.InWater() ? toWater : toLand;
        if (topOf(own) - topOf(selection.p_mesh) > highest) far &= ~AIPortal::kEnabled;
        manager.AiPortalPair_ProducePortals(m_dynamicMesh, selection, near, far, kDynamicPortalNames[check]);
    }
}

void DynamicPortalBuilder::RenderPortals() {
    using namespace DebugLib;
    constexpr ButtonType kButtons[] = {btLt, btRt, btUp, btDn};  // in the order of the checks
    constexpr Col kProbed{255, 0, 0, 48}, kSkipped{128, 128, 128, 48};
    if (!Debug::GetDebugSwitch(Debug::dbgShowPortalBuilders)) return;
    for (int side = ckHorzLt; side < ckVertLt; ++side) {
        if (ButtonPressed(kButtons[side])) {
            m_debugCheckType = static_cast<CheckType>(m_debugCheckType == side ? side + ckVertLt : side);
        }
    }
    if (m_debugCheckType != ckNone) {
        Box(GenerateBoxMatrix(m_debugCheckType), m_enabledChecks[m_debugCheckType] ? kProbed : kSkipped);
    }
    Print("PortalBuilder 0x%x: top Height = %.2f", DebugAddress(GetDynamicNavMesh()), m_topHeightAboveGround);
}

}  // namespace AI
