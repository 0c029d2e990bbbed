#include <algorithm>
#include <cmath>
#include <string>

#include "game/AI/Debug/CAiDebug.h"
#include "game/AI/Debug/Screen.h"
#include "game/AI/Manager.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/InteractiveObjects/Pads/CPressurePad.h"
#include "game/QuorveFrameWork/Time.h"
#include "libs/VuxAI/AICommon/DebugAddress.h"
#include "libs/VuxAI/NavMesh/NavCellSelection.h"
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"
#include "libs/VuxAI/NavMesh/cCustomNavFilter.h"

namespace AI {

using DebugLib::Col;
using DebugLib::g_colNull;

namespace {

AINavMesh* GetFirstMesh() { return g_currentWorld ? g_currentWorld->p_navMeshHead : nullptr; }

const char* GetInitials(const Characters::CCharacterBehaviour& character) {
    switch (character.GetCharacterType()) {
        case Characters::E_CharacterFilter_ThrennOfEarth:
            return "TOE";
        case Characters::E_CharacterFilter_ThrennOfAir:
            return "TOA";
        case Characters::E_CharacterFilter_ThrennOfForrest:
            return "TOF";
        case Characters::E_CharacterFilter_ThrennOfSea:
            return "TOS";
        default:
            return "N/A";
    }
}

std::string ListWhoStandsOn(const Interaction::PressurePadStatus& pad) {
    std::string list;
    for (const auto& character : pad.pChars) {
        if (character) list.append(list.empty() ? "" : "+").append(GetInitials(*character));
    }
    return list.empty() ? "N/A" : list;
}

void PrintPadGroups() {
    constexpr Col kTaken{2, 128, 0, 255}, kFree{128, 64, 0, 255};
    const Manager& manager = *Manager::Instance();
    for (const Interaction::PressurePadGroup& group : manager.GetPressurePadGroups()) {
        if (group.pads.empty()) continue;
        std::string pads;
        for (const Interaction::PressurePadStatus& pad : group.pads) pads.append("   ").append(ListWhoStandsOn(pad));
        DebugLib::Print(&group == manager.GetTriggeredPressurePadGroup() ? kTaken : kFree, CAiDebug::kTextSize,
                        "Pad %s: (%d/%d):%s", group.pads.front().pPad->GetGroup(),
                        static_cast<int>(group.numPadsWithHumans), static_cast<int>(group.pads.size()), pads.c_str());
    }
}

// From white at the hunter to red at his target.
void RenderAllTargets() {
    constexpr NVec3 kChest(0, 1, 0);
    for (const Characters::CAIController* hunter : Manager::Instance()->GetAIControllers()) {
        if (const Characters::CAIController* target = hunter->GetTargetController()) {
            DebugLib::Line(hunter->GetPos() + kChest, target->GetPos() + kChest, DebugLib::g_colWhite,
                           DebugLib::g_colRed);
        }
    }
}

void RenderBoxEdges(const RwMatrix& box) { DebugLib::Box(box, Faded(DebugLib::g_colYellow, 0)); }

void RenderMeshBounds(const AINavMesh& mesh) {
    const NVec3 low = mesh.bbox.inf, size = mesh.bbox.sup - low;
    RenderBoxEdges({.right = NVec3(mesh.mat.right) * size.x,
                    .up = NVec3(mesh.mat.up) * size.y,
                    .at = NVec3(mesh.mat.at) * size.z,
                    .pos = GetWorldPos(&mesh, low + size * 0.5f)});
}

// Up, across and down, and a little to one side: the way back lies on the other.
void RenderPortalLink(const NVec3& from, const NVec3& to, float phase) {
    constexpr float kAbove = 1, kAside = 0.2f;
    NVec3 aside = GLOBAL_UP_VECTOR.CrossProduct(Level(from - to));
    aside.Normalize();
    const NVec3 offset = aside * kAside + NVec3(0, std::max(from.y, to.y) + kAbove, 0);
    const NVec3 points[] = {from, Level(from) + offset, Level(to) + offset, to};
    constexpr float kDelays[] = {0, 0.25f, 0.75f, 1};
    for (int i = 0; i < 3; ++i) {
        DebugLib::Line(points[i], points[i + 1], GetCol(phase + kDelays[i]), GetCol(phase + kDelays[i + 1]));
    }
}

// An area that one kind of hero crosses has a colour of its own.
Col GetPortalFill(const AIPortal& portal) {
    if (portal.flags & AIPortal::kArea) {
        if (portal.flags & AIPortal::kForAirHero) return {255, 0, 128, 64};
        if (portal.flags & AIPortal::kForSeaHero) return {0, 0, 160, 64};
        if (portal.flags & AIPortal::kForForestHero) return {0, 64, 0, 64};
    }
    return {255, 128, 0, 128};
}

Col WithAlpha(Col colour, uint8_t alpha) { return {colour.red, colour.green, colour.blue, alpha}; }

// Returns how many there are; a corner counts once for each of its cells.
int MarkCornersOffAllMeshes(const AINavMesh& mesh) {
    constexpr float kTolerance = 0.1f;
    int count = 0;
    for (const AINavCell& cell : mesh.GetCells()) {
        for (const NVec3& corner : cell.vertices) {
            if (AILocation found; GetPositionOnNavMesh(&found, mesh.ToWorld(corner), kTolerance)) continue;
            DebugLib::Sphere(mesh.ToWorld(corner), kTolerance, DebugLib::g_colRed);
            ++count;
        }
    }
    return count;
}

}  // namespace

Col GetCol(float phase) {
    const float strength = 1 - std::fabs(1 - 2 * (phase - std::floor(phase)));
    const auto grey = static_cast<uint8_t>(128 * strength);
    return Faded({grey, grey, 255, 255}, strength);
}

void CAiDebug::RenderWorldStuff() {
    if (m_debugSwitches[Debug::dbgShowPadGroups]) PrintPadGroups();
    for (const AINavMesh* mesh = GetFirstMesh(); mesh; mesh = mesh->p_nextMesh) {
        if (m_debugSwitches[mesh->Moves() ? Debug::dbgShowNavMeshDynamic : Debug::dbgShowNavMeshStatic]) {
            RenderNavMesh(*mesh);
        }
    }
    if (m_debugSwitches[Debug::dbgShowPortalGraph]) RenderPortalGraph();
    if (m_debugSwitches[Debug::dbgShowPortalGeneration]) RenderPortalGeneration();
    if (m_debugSwitches[Debug::dbgShowTargets]) RenderAllTargets();
}

void CAiDebug::RenderNavMesh(const AINavMesh& mesh) const {
    constexpr float kScale = 0.95f, kInnerScale = 0.5f;
    constexpr Col kByThing{255, 0, 0, 128}, kByCharacter{128, 0, 128, 128}, kNoRespot{0, 0, 0, 96};
    const auto getFill = [&](AINavCell& cell) -> Col {
        if (cell.IsBlocked(&sc_blockerCheck)) return kByThing;
        if (cell.IsBlocked(&sc_characterCheck)) return kByCharacter;
        return cell.flags & AINavCell::kHazard ? m_colPulseHazard.GetColour() : g_colNull;
    };
    for (AINavCell& cell : mesh.GetCells()) {
        RenderNavCell(mesh, cell, kScale, getFill(cell), mesh.Moves() ? DebugLib::g_colYellow : DebugLib::g_colWhite);
        if (cell.flags & AINavCell::kNoRespot) RenderNavCell(mesh, cell, kInnerScale, kNoRespot, g_colNull);
    }
    if (mesh.Moves()) RenderMeshBounds(mesh);
}

void CAiDebug::RenderPortalGraph() {
    constexpr uint32_t kPulseMilliseconds = 1000;
    const float phase = static_cast<float>(RWS::Time::GetTime() % kPulseMilliseconds) / kPulseMilliseconds;
    for (const AINavMesh* mesh = GetFirstMesh(); mesh; mesh = mesh->p_nextMesh) {
        for (const AIPortal* portal = mesh->p_firstPortal; portal; portal = portal->p_nextPortal) {
            if (portal->flags & AIPortal::kEnabled)
                RenderPortalLink(portal->mat.pos, portal->p_otherPortal->mat.pos, phase);
        }
    }
    AILocation pointed;
    GetPointerAiLocation(pointed);
    RenderPortalAt(m_markedLocation, false);
    if (RenderPortalAt(pointed, true) && IsPointerClicked()) {
        m_markedLocation = pointed == m_markedLocation ? AILocation() : pointed;
    }
    Debug::RenderCell(pointed, 1, g_colNull, m_selectedColour);
}

bool CAiDebug::RenderPortalAt(const AILocation& location, bool faint) const {
    constexpr float kScale = 0.9f;
    const AIPortal* portal = location.p_navMesh ? location.p_navMesh->p_firstPortal : nullptr;
    while (portal && !portal->HasCell(location.p_navCell)) portal = portal->p_nextPortal;
    if (!portal) return false;
    const Col fill = GetPortalFill(*portal), beyond = WithAlpha(fill, m_selectedColour.GetColour().alpha / 2);
    const float strength = faint ? 0.5f : 1;
    Debug::RenderCells(portal, kScale, Faded(fill, strength), Faded(WithAlpha(fill, 255), strength));
    Debug::RenderCells(portal->p_otherPortal, kScale, beyond, beyond);
    return true;
}

void CAiDebug::RenderPortalGeneration() const {
    constexpr float kScale = 0.925f;
    for (const RwMatrix& box : m_matrixArrays) {
        const RwMatrix surroundings = Manager::GetSurroundings(box);
        RenderBoxEdges(surroundings);
        std::vector<NavCellSelection> shores;
        GetCellsInCubeDifference(g_currentWorld, box, surroundings, shores);
        Debug::RenderCells(shores, kScale, g_colNull, DebugLib::g_colYellow);
    }
}

void CAiDebug::UpdateNavMeshDiagnostic() const {
    constexpr Col kPointed{0, 255, 0, 128};
    constexpr NVec3 kUp(0, kAboveGround, 0);
    AILocation pointed;
    GetPointerAiLocation(pointed);
    DebugLib::Print("Mesh 0x%x Cell 0x%x", DebugAddress(pointed.p_navMesh), DebugAddress(pointed.p_navCell));
    Debug::RenderCell(pointed, 1, kPointed, g_colNull);

    int invalid = 0;
    for (const AINavMesh* mesh = GetFirstMesh(); mesh; mesh = mesh->p_nextMesh)
        invalid += MarkCornersOffAllMeshes(*mesh);
    DebugLib::Print("Invalid Mesh Points = %d", invalid);

    for (const NavMeshEdgeSet& borders : Manager::Instance()->GetEdgeSets()) {
        for (size_t i = 0; i < borders.edges.size(); ++i) {
            const Segment edge = borders.GetEdge(i);
            DebugLib::Line(edge.Beg() + kUp, edge.End() + kUp, DebugLib::g_colRed);
        }
    }
}

}  // namespace AI
