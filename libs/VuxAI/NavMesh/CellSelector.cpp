// Every search for the cells in a box: the selector's, and the two of NavCellSelection.h.
#include "libs/VuxAI/NavMesh/CellSelector.h"

#include <cmath>
#include <utility>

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
    NavCellSelection& selection;
};

// The spare selections, all without cells, are used up from the back before new ones are made.
void SelectCells(AIHeader* world, const QueryBox& outer, const QueryBox* inner,
                 std::vector<NavCellSelection>& selections, std::vector<NavCellSelection>* spare = nullptr) {
    for (AINavMesh* mesh = world ? world->p_navMeshHead : nullptr; mesh; mesh = mesh->p_nextMesh) {
        if (!mesh->Moves() && !outer.Overlaps(mesh->bbox)) continue;
        const bool reuses = spare && !spare->empty();
        NavCellSelection fresh;
        NavCellSelectionBuilder builder{outer, inner, reuses ? spare->back() : fresh};
        builder.selection.p_mesh = mesh;
        // The grid of a mesh that moves says nothing about the world.
        ForEachNavCellInBBox(builder, mesh, mesh->Moves() ? mesh->bbox : outer.GetBounds());
        if (builder.selection.cells.empty()) continue;
        selections.push_back(std::move(builder.selection));
        if (reuses) spare->pop_back();
    }
}

}  // namespace

const std::vector<NavCellSelection>& CellSelector::InCube(AIHeader* world, const RwMatrix& box) {
    // From the back, so that each place gets the list that it had, which is long enough by now.
    for (; !m_selections.empty(); m_selections.pop_back()) {
        m_spare.emplace_back(std::move(m_selections.back())).cells.clear();
    }
    SelectCells(world, QueryBox(box), nullptr, m_selections, &m_spare);
    return m_selections;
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
