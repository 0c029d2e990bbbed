/*
 * Makes portals and rectangular meshes at run time, owns them, and frees them together at the end
 * of a zone. A mesh is cut into squares of two triangles, which are linked by index and measured
 * before the caller gets the pointer. A portal takes its cell spans and its position from a
 * selection; ConnectPortals then pairs two of them and hangs them on their meshes. Callers keep
 * plain pointers into the three static containers, so these must not move their elements while a
 * zone runs.
 */
#include "libs/VuxAI/NavMesh/RunTimeRecords.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <deque>
#include <list>
#include <map>

#include "libs/VuxAI/NavMesh/NavMeshQueries.h"
#include "platform/rw/math/RwBBox.h"

namespace AI {

namespace {

struct RectangleMesh : AINavMesh {
    explicit RectangleMesh(size_t count) : cells(count) {}

    std::vector<AINavCell> cells;
    bool retired = false;
};

// A deque that grows at its end leaves the existing elements where they are, so pointers from
// CreateAIPortal stay valid until the clear.
std::deque<AIPortal> s_runTimePortals;
// A portal's p_spans points into its vector here. Map entries don't move, so adding other portals
// leaves it intact.
std::map<const AIPortal*, std::vector<AICellSpan>> s_runTimeSpans;  // also of stored portals that have been moved
std::list<RectangleMesh> s_runTimeMeshes;

// Squares of about 3 m; larger ones where a mesh couldn't number their cells.
unsigned CountSquares(float length) {
    constexpr float kSquareSide = 3;
    constexpr int kMostSquares = 181;
    // Each square gives two cells, so a mesh has at most 2 * 181 * 181 = 65522, which fits the
    // 16-bit links and cell count.
    static_assert(2 * kMostSquares * kMostSquares < AINavCell::kBorder);
    // A length of 10 gives ceil(3.33) = 4 squares of 2.5 each. A length of 0 still gives one, so a
    // mesh is never without cells.
    return std::clamp(TruncToInt(std::ceil(length / kSquareSide)), 1, kMostSquares);
}

struct CellCorner {
    NVec3 point;
    bool hasNeighbour;  // across the edge that begins here
    unsigned neighbour;
};

void ShapeCell(AINavCell& cell, const CellCorner (&corners)[3]) {
    for (int i = 0; i < 3; ++i) {
        cell.vertices[i] = corners[i].point;
        cell.links[i] = corners[i].hasNeighbour ? static_cast<uint16_t>(corners[i].neighbour) : AINavCell::kBorder;
    }
    cell.center = (cell.vertices[0] + cell.vertices[1] + cell.vertices[2]) * (1.0f / 3);
    if (!ValidateCellWinding(cell)) {
        // After the swap edge 0 joins the corners of the former edge 1, and edge 1 those of the
        // former edge 0. Edge 2 keeps its two corners, and so its link.
        std::swap(cell.vertices[0], cell.vertices[2]);
        std::swap(cell.links[0], cell.links[1]);  // they go with their edges
    }
    ExpandTriangle(cell.expandedVerts, cell.vertices, cell.center, kDefaultTolerance);
}

RwBBox MeasureCells(std::span<const AINavCell> cells) {
    // The box grows from the first corner, so there must be at least one cell.
    RwBBox box{cells[0].vertices[0], cells[0].vertices[0]};
    for (const AINavCell& cell : cells) {
        for (const RwV3d corner : cell.vertices) RwBBoxAddPoint(&box, &corner);
    }
    return box;
}

}  // namespace

AIPortal* CreateAIPortal(const NavCellSelection& selection, unsigned flags, const char* name) {
    constexpr uint8_t kUsualCost = 20;
    AIPortal* portal = &s_runTimePortals.emplace_back();
    portal->p_parent = selection.p_mesh;
    std::snprintf(portal->name, sizeof portal->name, "%.31s", name ? name : "");
    portal->cost = kUsualCost;
    portal->flags = static_cast<uint16_t>(flags);
    SetPortalCells(portal, selection);
    return portal;
}

void SetPortalCells(AIPortal* portal, const NavCellSelection& selection) {
    RWS_ASSERT(!selection.cells.empty(), "Empty selection");
    std::vector<AICellSpan>& spans = s_runTimeSpans[portal];
    spans.clear();
    NVec3 sum;
    for (const AINavCell* cell : selection.cells) {
        const auto index = static_cast<uint16_t>(cell - selection.p_mesh->p_navCells);
        // Consecutive indices extend one half-open span: the cells 4, 5, 6, 9 become 4 to 7 and 9
        // to 10. Only cells that follow each other in the selection are joined.
        if (spans.empty() || spans.back().end != index) spans.push_back({index, index});
        ++spans.back().end;
        sum += selection.p_mesh->ToWorld(cell->center);
    }
    // Taken after the loop, because push_back may move the vector's storage.
    portal->p_spans = spans.data();
    portal->numSpans = static_cast<uint32_t>(spans.size());
    portal->mat = RwMatrix();
    if (!spans.empty()) portal->mat.pos = sum / static_cast<float>(selection.cells.size());
    RwMatrixUpdate(&portal->mat);
}

void ConnectPortals(AIPortal* a, AIPortal* b) {
    a->p_otherPortal = b;
    b->p_otherPortal = a;
    a->p_parent->AddPortal(a);
    b->p_parent->AddPortal(b);
}

AINavMesh* CreateRectangleMesh(const NVec3& size) {
    static unsigned s_meshesMade = 0;
    const unsigned columns = CountSquares(size.x), rows = CountSquares(size.z);
    RectangleMesh& mesh = s_runTimeMeshes.emplace_back(2 * columns * rows);
    std::snprintf(mesh.name, sizeof mesh.name, "DynamicMesh_%X", s_meshesMade++);
    mesh.flags = AINavMesh::kMoves;
    mesh.p_navCells = mesh.cells.data();
    mesh.navCellCount = static_cast<uint16_t>(mesh.cells.size());

    // Neighbours compute a corner in the same way, and so share it to the bit.
    const auto corner = [&](unsigned column, unsigned row) {
        // Row 0 lies at the largest z. With size.x 10 and 4 columns the corners stand at -5, -2.5,
        // 0, 2.5 and 5.
        return NVec3(-size.x / 2 + size.x / columns * column, size.y, size.z / 2 - size.z / rows * row);
    };
    for (unsigned row = 0, k = 0; row < rows; ++row) {
        for (unsigned column = 0; column < columns; ++column, k += 2) {
            const NVec3 upperLeft = corner(column, row), upperRight = corner(column + 1, row);
            const NVec3 lowerLeft = corner(column, row + 1), lowerRight = corner(column + 1, row + 1);
            // Cell k is the upper left half of the square, k + 1 the lower right. With 4 columns,
            // the square in column 1 of row 1 has k = 10: cell 10 meets 9 on the left and 3 above,
            // cell 11 meets 12 on the right and 18 below. At a border the unsigned index may wrap,
            // but ShapeCell then stores kBorder instead.
            ShapeCell(
                mesh.cells[k],
                {{upperRight, true, k + 1}, {lowerLeft, column > 0, k - 1}, {upperLeft, row > 0, k - 2 * columns + 1}});
            ShapeCell(mesh.cells[k + 1], {{upperRight, column + 1 < columns, k + 2},
                                          {lowerRight, row + 1 < rows, k + 2 * columns},
                                          {lowerLeft, true, k}});
        }
    }
    mesh.bbox = MeasureCells(mesh.cells);
    if constexpr (kDeveloper) ValidateNavMeshCellLinks(&mesh);
    return &mesh;
}

// The cast holds only for meshes from CreateRectangleMesh. The mesh stays usable until the next
// FreeRunTimeRecords.
void RetireNavMesh(AINavMesh* mesh) { static_cast<RectangleMesh*>(mesh)->retired = true; }

void SetNavMeshMatrix(AINavMesh* mesh, const RwMatrix& matrix) {
    if (!mesh) return;
    mesh->mat = matrix;
    RwMatrixInvert(&mesh->invMat, &matrix);
}

void FreeRunTimeRecords() {
    s_runTimeMeshes.remove_if([](const RectangleMesh& mesh) { return mesh.retired; });
    // The meshes that stay must let go of their portals, which are destroyed below; otherwise
    // p_firstPortal would point at freed memory.
    for (AINavMesh& mesh : s_runTimeMeshes) {
        mesh.p_nextMesh = nullptr;
        mesh.p_firstPortal = nullptr;
        mesh.portalCount = 0;
        for (AINavCell& cell : mesh.GetCells()) cell.RemoveAllBlockers();
    }
    s_runTimePortals.clear();
    s_runTimeSpans.clear();
}

void ExpandTriangle(NVec3 out[3], const NVec3 in[3], NVec3& centre, float distance) {
    centre = (in[0] + in[1] + in[2]) * (1.0f / 3);
    for (int i = 0; i < 3; ++i) {
        NVec3 outwards = in[i] - centre;
        outwards.Normalize();
        out[i] = in[i] + outwards * distance;
    }
}

bool ValidateCellWinding(const AINavCell& cell) {
    const auto isInside = [&](unsigned edge) { return IsPointRightOf2DLine(cell.center, cell.GetEdge(edge)); };
    // A triangle's centre lies on the same side of all its edges when one follows them round, so
    // this holds for one winding only.
    return isInside(0) && isInside(1) && isInside(2);
}

bool CompareNavCellEdge(const AILine& a, const AILine& b) {
    return (a.start == b.start && a.end == b.end) || (a.start == b.end && a.end == b.start);
}

void ValidateNavMeshCellLinks(const AINavMesh* mesh) {
    for (const AINavCell& cell : mesh->GetCells()) {
        for (int edge = 0; edge < 3; ++edge) {
            const AINavCell* neighbour = mesh->GetNeighbour(cell, edge);
            if (!neighbour) continue;
            unsigned back = 0;
            const bool linksBack = FindConnectingEdge(mesh, neighbour, &cell, back);
            RWS_ASSERT(linksBack, "Reverse link not found!");
            // The index in back means something only when a reverse link was found, so the edges
            // are compared only then.
            RWS_ASSERT(!linksBack || CompareNavCellEdge(cell.GetEdge(edge), neighbour->GetEdge(back)),
                       "Nav cell edges do not match");
        }
    }
}

}  // namespace AI
