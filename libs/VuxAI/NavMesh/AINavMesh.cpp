#include "libs/VuxAI/NavMesh/AINavMesh.h"

#include "game/misc/Chain.h"

void AINavMesh::RemovePortal(AIPortal* portal) {
    if (!portal) return;
    AIPortal** link = &p_firstPortal;
    while (*link && *link != portal) link = &(*link)->p_nextPortal;
    RWS_ASSERT(*link, "AI::AINavMesh::RemovePortal - Failed to find Portal.");
    if (!*link) return;
    *link = portal->p_nextPortal;
    portal->p_nextPortal = nullptr;
    portal->flags &= ~AIPortal::kEnabled;
    --portalCount;
}

namespace AI {

bool HoldsMesh(const AIHeader* world, const AINavMesh* mesh) {
    for (const AINavMesh* held = world ? world->p_navMeshHead : nullptr; held; held = held->p_nextMesh) {
        if (held == mesh) return true;
    }
    return false;
}

void AddNavMesh(AIHeader* world, AINavMesh* mesh) {
    if (!world || !mesh) return;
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
        mesh->p_nextMesh = nullptr;
    }
    for (AIPortal* portal = mesh->p_firstPortal; portal; portal = portal->p_nextPortal) {
        portal->flags &= ~AIPortal::kEnabled;
        if (AIPortal* other = portal->p_otherPortal) other->p_parent->RemovePortal(other);
    }
}

}  // namespace AI
