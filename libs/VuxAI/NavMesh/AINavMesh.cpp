/*
 * Keeps the chains of meshes and portals, and answers questions about the cells that they refer
 * to. Chains are changed through a pointer to the link itself, so the first record needs no case
 * of its own. Taking a mesh out also disables its portals and unlinks their partners from the
 * meshes on the other side. Nothing is deleted, so pointers held elsewhere stay valid as long as
 * the owner keeps the records.
 */
#include "libs/VuxAI/NavMesh/AINavMesh.h"

#include <algorithm>

#include "game/misc/Chain.h"
#include "libs/VuxAI/NavMesh/AILocation.h"
#include "libs/VuxAI/NavMesh/cCustomNavFilter.h"

// Spans hold cell numbers that count within the portal's own mesh. A portal without spans passes
// every test, so it counts as all blocked and all hazard, yet has no cell.
template <class Test>
static bool HoldsForAllCells(const AIPortal& portal, Test test) {
    return std::ranges::all_of(portal.GetSpans(), [&](AICellSpan span) {
        return std::all_of(portal.p_parent->p_navCells + span.begin, portal.p_parent->p_navCells + span.end, test);
    });
}

NVec3 AILocation::GetCenter() const {
    RWS_ASSERT(p_navCell, "NavCell must be nonzero");
    return p_navCell && p_navMesh ? p_navMesh->ToWorld(p_navCell->center) : NVec3();
}

void AIPortal::GetCells(std::vector<AINavCell*>& cells) const {
    for (const AICellSpan span : GetSpans()) {
        for (unsigned index = span.begin; index < span.end; ++index) cells.push_back(&p_parent->p_navCells[index]);
    }
}

bool AIPortal::HasCell(const AINavCell* cell) const {
    // Turned round: the cell is among them unless all of them differ from it. The search stops at
    // the first match.
    return !HoldsForAllCells(*this, [&](const AINavCell& own) { return &own != cell; });
}

bool AIPortal::AllCellsBlocked() const {
    return HoldsForAllCells(*this, [](AINavCell& cell) { return cell.IsBlocked(&AI::sc_blockerCheck); });
}

bool AIPortal::AllCellsHazard() const {
    return HoldsForAllCells(*this, [](const AINavCell& cell) { return cell.flags & AINavCell::kHazard; });
}

void AINavMesh::GetCells(std::vector<AINavCell*>& cells) const {
    for (AINavCell& cell : GetCells()) cells.push_back(&cell);
}

void AINavMesh::AddPortal(AIPortal* portal) {
    // The walk ends at the null behind the last portal, or early at this portal if it is already
    // in the chain. The second case is refused below, as linking it again would close the chain
    // into a ring.
    AIPortal** end = &p_firstPortal;
    while (*end && *end != portal) end = &(*end)->p_nextPortal;
    RWS_ASSERT(!portal->p_nextPortal, "Next portal should be null");
    RWS_ASSERT(!*end, "Tried to add portal at incorrect place in list");
    if (portal->p_nextPortal || *end) return;
    *end = portal;
    ++portalCount;
}

void AINavMesh::RemovePortal(AIPortal* portal) {
    if (!portal) return;
    AIPortal** link = &p_firstPortal;
    while (*link && *link != portal) link = &(*link)->p_nextPortal;
    RWS_ASSERT(*link, "AI::AINavMesh::RemovePortal - Failed to find Portal.");
    if (!*link) return;
    *link = portal->p_nextPortal;
    // AddPortal accepts only a portal whose next is null. With kEnabled gone, Admits turns down
    // every unit.
    portal->p_nextPortal = nullptr;
    portal->flags &= ~AIPortal::kEnabled;
    --portalCount;
}

namespace AI {

// Compares pointers and reads nothing from the mesh asked about, so it also serves for one that
// was taken out. A null mesh or world gives false.
bool HoldsMesh(const AIHeader* world, const AINavMesh* mesh) {
    for (const AINavMesh* held = world ? world->p_navMeshHead : nullptr; held; held = held->p_nextMesh) {
        if (held == mesh) return true;
    }
    return false;
}

bool GetCellIsInNavMesh(const AINavMesh* mesh, const AINavCell* cell) {
    // The difference is unsigned: a cell before the array wraps round to a huge number, so one
    // comparison checks both ends.
    return mesh && reinterpret_cast<uintptr_t>(cell) - reinterpret_cast<uintptr_t>(mesh->p_navCells) <
                       mesh->GetCells().size_bytes();
}

bool FindConnectingEdge(const AINavMesh* mesh, const AINavCell* from, const AINavCell* to, unsigned& edge) {
    // `edge` is left as it was when nothing is found. A null `to` matches the first border,
    // because GetNeighbour gives null there.
    for (unsigned side = 0; side < 3; ++side) {
        if (mesh->GetNeighbour(*from, side) != to) continue;
        edge = side;
        return true;
    }
    return false;
}

void AddNavMesh(AIHeader* world, AINavMesh* mesh) {
    if (!world || !mesh) return;
    // The last mesh of a chain has a null next too, so only walking the chain shows that it is
    // linked.
    const bool linked = mesh->p_nextMesh || HoldsMesh(world, mesh);
    RWS_ASSERT(!linked, "p_navMesh->p_nextMesh is already linked.");
    if (linked) return;
    AINavMesh** end = &world->p_navMeshHead;
    while (*end) end = &(*end)->p_nextMesh;
    *end = mesh;
}

void RemoveNavMesh(AIHeader* world, AINavMesh* mesh) {
    if (!world || !mesh) return;
    const bool held = HoldsMesh(world, mesh);
    RWS_ASSERT(held, "Failed to find mesh for removal!");
    if (held) {
        Unchain(world->p_navMeshHead, mesh, &AINavMesh::p_nextMesh);
        // Without this AddNavMesh would refuse to take the mesh back.
        mesh->p_nextMesh = nullptr;
    }
    // The mesh keeps its own portals in its chain, merely disabled, while their partners leave the
    // chains of their parents. AddNavMesh undoes neither: it links the mesh alone.
    for (AIPortal* portal = mesh->p_firstPortal; portal; portal = portal->p_nextPortal) {
        portal->flags &= ~AIPortal::kEnabled;
        AIPortal* other = portal->p_otherPortal;
        if (!other) continue;
        other->p_parent->RemovePortal(other);
        RWS_ASSERT(!other->p_nextPortal, "Next portal doesn't look like it has been unlinked!");
    }
}

}  // namespace AI
