#include "libs/VuxAI/NavMesh/NavCellSelection.h"

#include <algorithm>

#include "libs/VuxAI/GeometryTests/AIGeometryTests.h"
#include "libs/VuxAI/NavMesh/CellCandidates.h"

namespace AI {

namespace {

class QueryBox {
public:
    explicit QueryBox(RwMatrix box) {
        RwMatrixUpdate(&box);
        m_hasVolume = RwMatrixInvert(&m_inverse, &box);
        const auto reach = [&](float RwV3d::*axis) {
            return (std::fabs(box.right.*axis) + std::fabs(box.up.*axis) + std::fabs(box.at.*axis)) / 2;
        };
        const NVec3 centre = box.pos, half(reach(&RwV3d::x), reach(&RwV3d::y), reach(&RwV3d::z));
        m_bounds = {centre + half, centre - half};
    }

    const RwBBox& GetBounds() const { return m_bounds; }
    bool Overlaps(const RwBBox& other) const {
        const auto& [sup, inf] = m_bounds;
        return inf.x <= other.sup.x && sup.x >= other.inf.x && inf.y <= other.sup.y && sup.y >= other.inf.y &&
               inf.z <= other.sup.z && sup.z >= other.inf.z;
    }
    bool Meets(const AINavMesh& mesh, const AINavCell& cell) const {
        const auto corner = [&](int i) { return Transformed(mesh.ToWorld(cell.vertices[i]), m_inverse); };
        return m_hasVolume && AIGeometryTests::TriangleInUnitCube(corner(0), corner(1), corner(2));
    }

private:
    RwMatrix m_inverse;
    RwBBox m_bounds;
    bool m_hasVolume;
};

struct NavCellSelectionBuilder {
    void CheckCell(AINavCell* cell) {
        const AINavMesh& mesh = *selection.p_mesh;
        if (outer.Meets(mesh, *cell) && !(inner && inner->Meets(mesh, *cell))) selection.cells.push_back(cell);
    }

    const QueryBox& outer;
    const QueryBox* inner;
    NavCellSelection selection;
};

void SelectCells(AIHeader* world, const QueryBox& outer, const QueryBox* inner,
                 std::vector<NavCellSelection>& selections) {
    for (AINavMesh* mesh = world ? world->p_navMeshHead : nullptr; mesh; mesh = mesh->p_nextMesh) {
        if (!mesh->Moves() && !outer.Overlaps(mesh->bbox)) continue;
        NavCellSelectionBuilder builder{outer, inner, {mesh, {}}};
        // The grid of a mesh that moves says nothing about the world.
        ForEachNavCellInBBox(builder, mesh, mesh->Moves() ? mesh->bbox : outer.GetBounds());
        if (!builder.selection.cells.empty()) selections.push_back(std::move(builder.selection));
    }
}

}  // namespace

bool NavCellSelection::InWater() const {
    return (p_mesh && p_mesh->flags & AINavMesh::kWater) ||
           std::ranges::any_of(cells, [](const AINavCell* cell) { return cell->flags & AINavCell::kWater; });
}

void GetAllNavCells(AINavMesh* mesh, NavCellSelection& selection) {
    selection.p_mesh = mesh;
    if (mesh) mesh->GetCells(selection.cells);
}

NavCellSelection GetPortalCells(const AIPortal& portal) {
    NavCellSelection selection{portal.p_parent, {}};
    portal.GetCells(selection.cells);
    return selection;
}

void GetCellsInCube(AIHeader* world, const RwMatrix& box, std::vector<NavCellSelection>& selections) {
    SelectCells(world, QueryBox(box), nullptr, selections);
}

void GetCellsInCubeDifference(AIHeader* world, const RwMatrix& oldBox, const RwMatrix& newBox,
                              std::vector<NavCellSelection>& selections) {
    const QueryBox inner(oldBox);
    SelectCells(world, QueryBox(newBox), &inner, selections);
}

}  // namespace AI
