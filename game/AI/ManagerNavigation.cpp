/*
 * Swaps the navigation data that the manager works on and answers questions about it: whether a
 * straight way is clear, where the nearest harmless ground lies, and which portals bear a name.
 * Changing the data first drops what controllers, units and edge sets hold of the old, then resets
 * and installs the new and makes an edge set for each mesh. Portal pairs are known by their name,
 * their two meshes and a flag for each side, which lets a builder call again and update its pair
 * instead of adding another.
 */
#include <algorithm>
#include <cfloat>
#include <string_view>

#include "game/AI/AIDebug.h"
#include "game/AI/Manager.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/System/Core/DebugUtils/DebugLib.h"
#include "game/misc/TextUtils.h"
#include "libs/VuxAI/AIAgents/JumpFilters.h"
#include "libs/VuxAI/NavMesh/AIWorldImage.h"
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"
#include "libs/VuxAI/NavMesh/RunTimeRecords.h"

namespace AI {

namespace {

// A null world visits nothing. The next portal is read after the function returns, so the function
// must not unlink or free the one it is given. There is no way to stop early.
template <class Function>
void ForEachPortal(AIHeader* world, Function function) {
    for (AINavMesh* mesh = world ? world->p_navMeshHead : nullptr; mesh; mesh = mesh->p_nextMesh) {
        for (AIPortal* portal = mesh->p_firstPortal; portal; portal = portal->p_nextPortal) function(*mesh, *portal);
    }
}

// Floods a mesh from cell to cell for the harmless one whose entry lies nearest.
struct FreeCellSearch {
    // The distance is measured to the point where the cell is entered, not to its centre. A
    // harmless starting cell wins at once, since its entry is the origin and the distance is 0. A
    // blocked cell ends its branch, and so does a cell that becomes the new best, while a
    // hazardous one is crossed in search of something behind it.
    void RecurseFindClosestFreeCell(int depth, const NVec3& entry, AINavCell* cell, const AINavCell* previous) {
        if (cell->IsBlocked(&sc_blockerCheck)) return;
        const float distanceSq = Level(origin - entry).SquaredLength();
        if (!(cell->flags & AINavCell::kHazard) && distanceSq < bestDistanceSq) {
            bestDistanceSq = distanceSq;
            best = cell;
            return;
        }
        // At depth 0 the cell itself has been judged, but its neighbours aren't entered. A search
        // that starts with 8 therefore reaches cells up to eight steps away.
        for (unsigned side = 0; side < 3 && depth > 0; ++side) {
            AINavCell* next = mesh.GetNeighbour(*cell, side);
            // This only prevents turning straight back. A cell may be reached again by another way
            // round, and it is the depth that ends such loops.
            if (next && next != previous)
                RecurseFindClosestFreeCell(depth - 1, cell->GetEdge(side).MidPoint(), next, cell);
        }
    }

    const AINavMesh& mesh;
    NVec3 origin;  // in the mesh
    AINavCell* best = nullptr;
    float bestDistanceSq = FLT_MAX;
};

// Where one lands beyond the nearest portal.
AILocation FindWayOffMesh(const AINavMesh& mesh, const NVec3& position, cAIUnit& unit) {
    cJumpSourceNavFilter sources(unit.GetParent(), &unit);
    cJumpTargetNavFilter targets(unit.GetParent(), &unit);
    AILocation landing;
    float best = FLT_MAX;
    for (AIPortal* portal = mesh.p_firstPortal; portal; portal = portal->p_nextPortal) {
        AIPortal* beyond = portal->p_otherPortal;
        if (!beyond || !portal->Admits(unit.GetUltraPath()->GetPortalFlags())) continue;
        if (beyond->p_parent->flags & AINavMesh::kHazard && !unit.CanPassHazards()) continue;
        const AINavCell* source = GetClosestFreePortalCell(position, portal, &sources);
        if (!source) continue;
        const NVec3 takeOff = mesh.ToWorld(source->center);
        if (!(takeOff.SquareDistance(position) < best)) continue;
        // The best distance is lowered only once a landing cell is found, so a near portal without
        // one doesn't shut out a usable portal farther away.
        if (AINavCell* target = GetBestJumpTargetCell(takeOff, beyond, &targets)) {
            landing = {beyond->p_parent, target};
            best = takeOff.SquareDistance(position);
        }
    }
    return landing;
}

}  // namespace

// Heroes outlive their zone, and mustn't take its cells along.
void Manager::ForgetNavigation() {
    for (CAIController* controller : mp_aiControllers) controller->ResetAiControl(true);
    for (cAIUnit* unit : mp_aiUnits) unit->GetUltraPath()->Clear();
    Debug::ForgetNavigation();
    // The sets point to meshes of the data that is being dropped. DestroyDynamicNavMesh takes a
    // missing set as the sign that its mesh is no longer part of the current data.
    m_edgeSets.clear();
    g_currentWorld = nullptr;
    FreeRunTimeRecords();
}

void Manager::ClearAIData() {
    ForgetNavigation();
    m_playersDisabled = m_enemiesDisabled = 0;  // whoever paused them is gone, and won't end it
}

// Null data clears the navigation and also the counts of who paused players and enemies. Real data
// leaves those counts as they are.
void Manager::SetAIData(AIHeader* data) {
    if (!data) {
        RWS_WARNING("No NavMesh loaded");
        return ClearAIData();
    }
    ForgetNavigation();
    ResetAIWorld(data);  // a zone that is built again from its cache brings the same one, with all marks on it
    g_currentWorld = data;
    ProcessNavMesh(data);
    for (AINavMesh* mesh = data->p_navMeshHead; mesh; mesh = mesh->p_nextMesh) AddEdgeSet(mesh);
}

AIHeader* Manager::GetAIData() const { return g_currentWorld; }

void Manager::ProcessNavMesh(AIHeader* data) {
    RWS_ASSERT(data->version == AIHeader::kVersion,
               "AI file version " << data->version << " expected " << AIHeader::kVersion);
    // Errors are only reported, and only in developer builds; the data stays in use.
    if (kDeveloper && ValidatePortals(data) > 0) RWS_WARNING("Errors found in portal data, check TTY for details");
}

// Disabled portals aren't counted or checked. With ten portals, eight of them enabled, three of
// those being jumps and one jump impossible, it logs 8 portals, 3 jumps and 1 error, and returns
// 1. An enabled jump portal must have its other end connected, as that is followed without a test.
int Manager::ValidatePortals(AIHeader* data) {
    int portals = 0, jumps = 0, errors = 0;
    ForEachPortal(data, [&](const AINavMesh& mesh, const AIPortal& portal) {
        if (!(portal.flags & AIPortal::kEnabled)) return;
        ++portals;
        if (!(portal.flags & AIPortal::kJump)) return;
        ++jumps;
        RWS_ASSERT(portal.p_parent == &mesh, "portal mesh mismatch");
        const AIPortal& beyond = *portal.p_otherPortal;
        if (CAIController::DetermineJumpPossible(GetPortalCells(portal), GetPortalCells(beyond))) return;
        ++errors;
        DebugLib::LogTTY("Portal Error: %s::%s -> %s::%s\n", mesh.name, portal.name, beyond.p_parent->name,
                         beyond.name);
    });
    DebugLib::LogTTY("%i portals, %i jumps checked, %i errors\n", portals, jumps, errors);
    return errors;
}

// Inserting at the lower bound keeps the sets sorted by mesh address, which the binary search in
// FindEdgeSetForMesh relies on. An insertion may move the sets, so a pointer from that search
// mustn't be kept across one.
void Manager::AddEdgeSet(AINavMesh* mesh) {
    m_edgeSets.emplace(std::ranges::lower_bound(m_edgeSets, mesh, {}, &NavMeshEdgeSet::pMesh), mesh);
}

const NavMeshEdgeSet* Manager::FindEdgeSetForMesh(const AINavMesh* mesh) const {
    const auto set = std::ranges::lower_bound(m_edgeSets, mesh, {}, &NavMeshEdgeSet::pMesh);
    return set != m_edgeSets.end() && set->pMesh == mesh ? &*set : nullptr;
}

// Both points are in the world, like the edges that GetEdge returns. A single border edge that
// meets the capsule of the given radius blocks the way, and a mesh without a set counts as
// blocked.
bool Manager::LineOfSight2d(const AINavMesh* mesh, const NVec3& from, const NVec3& to, float radius) const {
    const NavMeshEdgeSet* borders = FindEdgeSetForMesh(mesh);
    if (!borders) return false;
    for (size_t i = 0; i < borders->edges.size(); ++i) {
        const Segment edge = borders->GetEdge(i);
        if (IntersectionSegmentCapsule(from, to, edge.Beg(), edge.End(), radius, true)) return false;
    }
    return true;
}

// A hazardous mesh has to be left through a portal, while on other meshes a flood over the cells
// is enough. On failure the location may still name the current mesh, so callers should go by the
// result or by the cell.
bool Manager::FindNearestHazardFreeLocation(CAIController* controller, AILocation& out) const {
    constexpr int kFarthestCells = 8;
    const auto [mesh, cell] = controller->GetCurrentAILocation();
    if (!mesh || !cell) {
        out = {mesh, nullptr};
    } else if (mesh->flags & AINavMesh::kHazard) {
        out = FindWayOffMesh(*mesh, controller->GetPos(), *controller->GetAIUnit());
    } else {
        // The position is brought into the mesh's own space, because the edge midpoints it is
        // compared with are in that space.
        FreeCellSearch search{*mesh, mesh->FromWorld(controller->GetPos())};
        search.RecurseFindClosestFreeCell(kFarthestCells, search.origin, cell, nullptr);
        out = {mesh, search.best};
    }
    return out.p_navCell != nullptr;
}

// A null mesh on either side means that any will do. If several portals match, the last one
// visited is returned.
AIPortal* Manager::FindPortalByName(const char* name, const AINavMesh* meshA, const AINavMesh* meshB) const {
    AIPortal* found = nullptr;
    ForEachPortal(GetAIData(), [&](const AINavMesh& mesh, AIPortal& portal) {
        const bool leadsThere = !meshB || (portal.p_otherPortal && portal.p_otherPortal->p_parent == meshB);
        if ((!meshA || &mesh == meshA) && leadsThere && RWS::Utils::SafeStrCmp(portal.name, name)) found = &portal;
    });
    return found;
}

// Here a null mesh is no wildcard: without the first mesh nothing is found. Direction matters too,
// since the first side must lie on meshA and the second on meshB, so a pair made from A to B isn't
// found when asked for from B to A.
bool Manager::FindPortalPairByName(AIPortalPair& out, const char* name, const AINavMesh* meshA,
                                   const AINavMesh* meshB) const {
    RWS_ASSERT(out == AIPortalPair(), "make sure portal pair result is null initiliased for debug code to work");
    const auto isSide = [&](const AIPortal* portal, const AINavMesh* mesh, unsigned side) {
        return portal && portal->p_parent == mesh && portal->flags & side && RWS::Utils::SafeStrCmp(portal->name, name);
    };
    for (AIPortal* portal = meshA ? meshA->p_firstPortal : nullptr; portal; portal = portal->p_nextPortal) {
        if (!isSide(portal, meshA, AIPortal::kFirstOfNamedPair)) continue;
        if (!isSide(portal->p_otherPortal, meshB, AIPortal::kSecondOfNamedPair)) continue;
        RWS_ASSERT(!out.pPortalA, "Mutiple Matching Portals");
        out = {portal, portal->p_otherPortal};
    }
    return out.pPortalA != nullptr;
}

// If either selection has no cells, nothing is made or changed and the result is false, but the
// output pointers that were given are written all the same.
bool CreateAIPortalPair(const NavCellSelection& a, const NavCellSelection& b, unsigned flagsA, unsigned flagsB,
                        const char* name, AIPortal** outA, AIPortal** outB) {
    AIPortalPair pair;
    const bool possible = !a.cells.empty() && !b.cells.empty();
    // The side flags are added here because FindPortalPairByName looks for them; without them the
    // next call would make a second pair.
    flagsA |= AIPortal::kFirstOfNamedPair;
    flagsB |= AIPortal::kSecondOfNamedPair;
    if (possible && Manager::Instance()->FindPortalPairByName(pair, name, a.p_mesh, b.p_mesh)) {
        SetPortalCells(pair.pPortalA, a);
        SetPortalCells(pair.pPortalB, b);
        // The flags are replaced, not merged, so a pair that AiPortalPair_DisableMissing switched
        // off comes back when the caller passes kEnabled.
        pair.pPortalA->flags = static_cast<uint16_t>(flagsA);
        pair.pPortalB->flags = static_cast<uint16_t>(flagsB);
    } else if (possible) {
        pair = {CreateAIPortal(a, flagsA, name), CreateAIPortal(b, flagsB, name)};
        ConnectPortals(pair.pPortalA, pair.pPortalB);
    }
    if (outA) *outA = pair.pPortalA;
    if (outB) *outB = pair.pPortalB;
    return possible;
}

bool Manager::AiPortalPair_ProducePortals(const NavCellSelection& a, const NavCellSelection& b, unsigned flagsA,
                                          unsigned flagsB, const char* name) {
    return CreateAIPortalPair(a, b, flagsA, flagsB, name, nullptr, nullptr);
}

// Switches off the pairs that begin on this mesh, bear the prefix and lead to a mesh that isn't
// among the selections. They are kept, so CreateAIPortalPair can find and reuse them. Prefix
// "Lift" covers both "Lift1" and "Lift12", so builders on one mesh need prefixes that don't begin
// alike.
void Manager::AiPortalPair_DisableMissing(const AINavMesh* mesh, const std::vector<NavCellSelection>& selections,
                                          const char* prefix) {
    if (!mesh || !prefix) return;
    for (AIPortal* portal = mesh->p_firstPortal; portal; portal = portal->p_nextPortal) {
        AIPortal* beyond = portal->p_otherPortal;
        // Pairs that begin elsewhere are another builder's.
        if (!beyond || !(portal->flags & AIPortal::kFirstOfNamedPair) ||
            !std::string_view(portal->name).starts_with(prefix))
            continue;
        // Only the mesh is compared: a selection that names it without any cells still keeps the
        // pair enabled.
        if (std::ranges::find(selections, beyond->p_parent, &NavCellSelection::p_mesh) != selections.end()) continue;
        portal->flags &= ~AIPortal::kEnabled;
        beyond->flags &= ~AIPortal::kEnabled;
    }
}

}  // namespace AI
