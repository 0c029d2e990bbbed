/*
 * Collects the cells listed in the grid squares that a region touches. Squares may list the same
 * cell, so their spans are first marked as bits and then moved out as pointers, which empties the
 * marks again. List and marks are static and shared by all calls, so a nested call would overwrite
 * the result of the outer one.
 */
#include "libs/VuxAI/NavMesh/CellCandidates.h"

#include <algorithm>
#include <bit>
#include <utility>
#include <vector>

namespace AI {

namespace {

constexpr size_t kUsualCandidates = 8192;

// The column or row in which a coordinate lies, or the nearest.
int GetGridIndex(float coordinate, float low, float high, int count) {
    if (!(high > low)) return 0;
    // Between -10 and 10 with 5 columns, each is 4 wide: coordinate 3 gives 3.25 and so column 3,
    // while 10 gives 5 and is clamped to 4. The count must be at least 1.
    return std::clamp(TruncToInt((coordinate - low) / ((high - low) / static_cast<float>(count))), 0, count - 1);
}

// A bit for each number that a cell can have: what is marked comes out once and in order, without sorting.
class CellMarks {
public:
    void Mark(AICellSpan span) {
        for (unsigned index = span.begin; index < span.end; ++index) {
            m_words[index / kWordBits] |= uint64_t{1} << index % kWordBits;
        }
    }
    // Only words within the mesh's cell count are emptied; a span that ran past it could leave
    // marks for the next call. In word 1, bit 6 stands for cell 70, and each turn drops the lowest
    // bit.
    void MoveTo(std::vector<AINavCell*>& cells, const AINavMesh& mesh) {
        for (unsigned first = 0; first < mesh.navCellCount; first += kWordBits) {
            for (uint64_t word = std::exchange(m_words[first / kWordBits], 0); word != 0; word &= word - 1) {
                cells.push_back(&mesh.p_navCells[first + std::countr_zero(word)]);
            }
        }
    }

private:
    static constexpr unsigned kWordBits = 64;
    uint64_t m_words[(UINT16_MAX + 1) / kWordBits]{};
};

}  // namespace

std::span<AINavCell* const> GatherCells(const AINavMesh& mesh, const RwBBox& region) {
    static std::vector<AINavCell*> cellArray;
    static CellMarks s_marks;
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
            for (const AICellSpan span : square.GetSpans()) s_marks.Mark(span);
        }
    }
    s_marks.MoveTo(cellArray, mesh);
    RWS_ASSERT(cellArray.size() < kUsualCandidates, "Cell limit hit");
    return cellArray;
}

}  // namespace AI
