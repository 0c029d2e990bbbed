#include "libs/VuxAI/NavMesh/CellCandidates.h"

#include <algorithm>
#include <vector>

namespace AI {

namespace {

constexpr size_t kUsualCandidates = 8192;

// The column or row in which a coordinate lies, or the nearest.
int GetGridIndex(float coordinate, float low, float high, int count) {
    if (!(high > low)) return 0;
    return std::clamp(TruncToInt((coordinate - low) / ((high - low) / static_cast<float>(count))), 0, count - 1);
}

void PackCells(std::vector<AINavCell*>& cells) {
    std::sort(cells.begin(), cells.end());  // they are of one array
    cells.erase(std::unique(cells.begin(), cells.end()), cells.end());
}

void AppendCells(std::vector<AINavCell*>& cells, const AINavMesh& mesh, AICellSpan span) {
    for (int index = span.begin; index < span.end; ++index) {
        if (cells.size() == cells.capacity()) {
            PackCells(cells);
            RWS_ASSERT(cells.size() < cells.capacity(), "Cell limit hit");
            cells.reserve(2 * cells.size());  // or it would soon be full again
        }
        cells.push_back(&mesh.p_navCells[index]);
    }
}

}  // namespace

std::span<AINavCell* const> GatherCells(const AINavMesh& mesh, const RwBBox& region) {
    static std::vector<AINavCell*> cellArray;
    cellArray.clear();
    cellArray.reserve(kUsualCandidates);
    if (!mesh.p_gridCells) {
        for (AINavCell& cell : mesh.GetCells()) cellArray.push_back(&cell);
        return cellArray;
    }
    const auto columnOf = [&](float x) {
        return GetGridIndex(x, mesh.bbox.inf.x, mesh.bbox.sup.x, mesh.gridCellsWide);
    };
    const auto rowOf = [&](float z) { return GetGridIndex(z, mesh.bbox.inf.z, mesh.bbox.sup.z, mesh.gridCellsHigh); };
    const int firstColumn = columnOf(region.inf.x), lastColumn = columnOf(region.sup.x), lastRow = rowOf(region.sup.z);
    for (int row = rowOf(region.inf.z); row <= lastRow; ++row) {
        for (int column = firstColumn; column <= lastColumn; ++column) {
            const AIGridCell& square = mesh.p_gridCells[column + row * mesh.gridCellsWide];
            for (const AICellSpan span : square.GetSpans()) AppendCells(cellArray, mesh, span);
        }
    }
    PackCells(cellArray);
    return cellArray;
}

}  // namespace AI
