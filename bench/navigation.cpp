// The cell under a point, found through the grid, next to trying all cells (a tenth as long at most), and the reading
// of an image next to unpacking its bytes (five times as long at most).
#include <zlib.h>

#include <cstdio>
#include <vector>

#include "bench/Timing.h"
#include "libs/VuxAI/NavMesh/AIWorldImage.h"
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"
#include "tests/game/navigation/Tiles.h"

namespace {

constexpr int kTilesAcross = 16;  // 512 cells, the ground of a whole zone

void CompareCellSearches(const AINavMesh& mesh) {
    constexpr float kStep = 0.7f;
    std::vector<NVec3> points;
    for (float x = 0; x < mesh.bbox.sup.x; x += kStep) {
        for (float z = 0; z < mesh.bbox.sup.z; z += kStep) points.emplace_back(x, 0, z);
    }
    volatile bool found;
    const auto time = [&](auto search) {
        const auto searchAll = [&] {
            for (const NVec3& point : points) found = search(point);
        };
        return BestNanoseconds(50, searchAll) / static_cast<double>(points.size());
    };
    const double byGrid = time(
        [&](const NVec3& point) { return AI::GetNavCellForPoint(&mesh, point, AI::kDefaultTolerance) != nullptr; });
    const double byLoop = time([&](const NVec3& point) {
        bool inside = false;
        for (const AINavCell& cell : mesh.GetCells()) {
            inside |= AI::IsPointInCell(&mesh, cell, point, AI::kDefaultTolerance);
        }
        return inside;
    });
    std::printf("cell under a point: %.0f ns, all cells in a loop: %.0f ns, ratio %.2f\n", byGrid, byLoop,
                byGrid / byLoop);
}

void CompareLoading(std::span<const uint8_t> image) {
    uLongf packedSize = compressBound(image.size());
    std::vector<uint8_t> packed(packedSize), unpacked(image.size());
    compress(packed.data(), &packedSize, image.data(), image.size());
    const double unpacking = BestNanoseconds(200, [&] {
        uLongf size = unpacked.size();
        uncompress(unpacked.data(), &size, packed.data(), packedSize);
    });
    const double reading = BestNanoseconds(200, [&] { AI::DestroyAIWorld(AI::ReadAIWorld(image)); });
    std::printf("reading an image: %.0f ns, unpacking it: %.0f ns, ratio %.2f\n", reading, unpacking,
                reading / unpacking);
}

}  // namespace

int main() {
    constexpr size_t kChunkHeaderSize = 12;
    assets::NavigationWriter writer;
    writer.meshes = {Tiles("ground", kTilesAcross, kTilesAcross)};
    const std::vector<uint8_t> file = writer.Write();
    const auto image = std::span(file).subspan(kChunkHeaderSize);

    AIHeader* world = AI::ReadAIWorld(image);
    CompareCellSearches(*world->p_navMeshHead);
    AI::DestroyAIWorld(world);
    CompareLoading(image);
}
