// Ground to walk on: a world is a chain of meshes, a mesh is cells, and portals lead in pairs from mesh to mesh.
//
// The records only point. Who made them owns them, and keeps them until the zone ends, also those that have been taken
// out of their chains: everybody holds plain pointers to them. Main thread only.
#pragma once

#include <span>
#include <vector>

#include "libs/VuxAI/NavMesh/AINavCell.h"

struct AINavMesh;

// Numbers of cells, up to but without the end.
struct AICellSpan {
    uint16_t begin = 0, end = 0;
};

// The cells that overlap one square of a mesh's bounds.
struct AIGridCell {
    std::span<const AICellSpan> GetSpans() const { return {p_spans, numSpans}; }

    uint16_t numSpans = 0;
    AICellSpan* p_spans = nullptr;
};

struct AIPortal {
    using enum AIPortalFlags::Flag;

    std::span<const AICellSpan> GetSpans() const { return {p_spans, numSpans}; }
    void GetCells(std::vector<AINavCell*>& cells) const;  // appends
    bool HasCell(const AINavCell* cell) const;
    bool AllCellsBlocked() const;  // by things
    bool AllCellsHazard() const;
    // Enabled, and open to a unit with this mask of kFor... flags.
    bool Admits(uint32_t mask) const { return flags & kEnabled && (flags & mask) == mask; }

    AINavMesh* p_parent = nullptr;
    AIPortal* p_nextPortal = nullptr;
    AIPortal* p_otherPortal = nullptr;  // only a disabled one may be without
    char name[33] = "";
    RwMatrix mat;      // in its mesh
    uint8_t cost = 0;  // of crossing to the other
    uint16_t flags = 0;
    uint32_t numSpans = 0;
    AICellSpan* p_spans = nullptr;  // the cells that it touches
};

struct AINavMesh {
    using enum AIMeshFlags::Flag;

    std::span<AINavCell> GetCells() const { return {p_navCells, navCellCount}; }
    void GetCells(std::vector<AINavCell*>& cells) const;  // appends
    std::span<AIGridCell> GetGrid() const {
        return {p_gridCells, p_gridCells ? size_t{gridCellsWide} * gridCellsHigh : 0};
    }
    // Null at a border.
    AINavCell* GetNeighbour(const AINavCell& cell, int edge) const {
        return cell.links[edge] == AINavCell::kBorder ? nullptr : &p_navCells[cell.links[edge]];
    }

    // The coordinates of a mesh that doesn't move are the world's.
    bool Moves() const { return flags & kMoves; }
    NVec3 ToWorld(const NVec3& point) const { return Moves() ? AI::Transformed(point, mat) : point; }
    NVec3 FromWorld(const NVec3& point) const { return Moves() ? AI::Transformed(point, invMat) : point; }

    void AddPortal(AIPortal* portal);     // as the last
    void RemovePortal(AIPortal* portal);  // and disables it, which ends the paths through it

    AINavMesh* p_nextMesh = nullptr;
    char name[33] = "";
    RwMatrix mat, invMat;  // to the world, and from it
    uint32_t flags = 0;
    uint16_t navCellCount = 0, portalCount = 0;
    uint8_t gridCellsWide = 0, gridCellsHigh = 0;  // along x and z
    RwBBox bbox;
    AINavCell* p_navCells = nullptr;
    AIGridCell* p_gridCells = nullptr;  // row by row; null: it has no grid
    AIPortal* p_firstPortal = nullptr;
};

struct AIHeader {
    static constexpr uint32_t kVersion = 9;

    char name[129] = "";
    uint32_t version = kVersion;
    AINavMesh* p_navMeshHead = nullptr;
};

// Through the mesh's matrix, whether it moves or not.
inline NVec3 GetWorldPos(const AINavMesh* mesh, const NVec3& point) { return AI::Transformed(point, mesh->mat); }
inline NVec3 GetWorldPos(const AINavMesh* mesh, const AINavCell* cell) { return GetWorldPos(mesh, cell->center); }

namespace AI {

void AddNavMesh(AIHeader* world, AINavMesh* mesh);             // as the last; one that is linked already is refused
void RemoveNavMesh(AIHeader* world, AINavMesh* mesh);          // with the portals that lead to it
bool HoldsMesh(const AIHeader* world, const AINavMesh* mesh);  // false for the mesh of a platform that is gone
bool GetCellIsInNavMesh(const AINavMesh* mesh, const AINavCell* cell);
bool FindConnectingEdge(const AINavMesh* mesh, const AINavCell* from, const AINavCell* to, unsigned& edge);

// A visitor derives from this, and hides the functions that it cares for.
struct WorldVisitor {
    void PreVisit(const void* /*header, mesh, portal or square*/) {}
    void PostVisit(const void*) {}
    void Visit(std::span<const AINavCell>) {}
    void Visit(std::span<const AICellSpan>) {}
};

// Mesh by mesh: its portals, its cells, its grid.
template <class Visitor>
void VisitAIWorld(Visitor& visitor, AIHeader* world) {
    const auto visitWithSpans = [&](auto* record) {
        visitor.PreVisit(record);
        visitor.Visit(record->GetSpans());
        visitor.PostVisit(record);
    };
    visitor.PreVisit(world);
    for (AINavMesh* mesh = world->p_navMeshHead; mesh; mesh = mesh->p_nextMesh) {
        visitor.PreVisit(mesh);
        for (AIPortal* portal = mesh->p_firstPortal; portal; portal = portal->p_nextPortal) visitWithSpans(portal);
        visitor.Visit(mesh->GetCells());
        for (AIGridCell& square : mesh->GetGrid()) visitWithSpans(&square);
        visitor.PostVisit(mesh);
    }
    visitor.PostVisit(world);
}

}  // namespace AI
