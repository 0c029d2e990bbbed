// Ways within the rooms of "EnForest11" next to Detour's over the same cells (1.5 times as long at most); the cell
// under a point, found through the grid, next to trying all cells (a tenth as long at most); and the reading of an
// image next to unpacking its bytes (five times as long at most). The manager's update is in minds.cpp.
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/DetourNavMeshQuery.h>
#include <zlib.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <random>
#include <vector>

#include "bench/Timing.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/System/startup/StartUp.h"
#include "libs/VuxAI/NavMesh/AIWorldImage.h"
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"
#include "platform/host/host.h"
#include "tests/game/navigation/Stroller.h"
#include "tests/game/navigation/Tiles.h"

namespace {

constexpr int kTilesAcross = 16;  // 512 cells, the ground of a whole zone

// The cells of one mesh as Detour wants them. It tells neighbours by their numbers, so corners needn't be shared.
void FillDetourMesh(dtNavMesh& detour, const AINavMesh& mesh) {
    // Corners are stored as whole hundredths from the box's lower corner, so one 2.5 away becomes
    // 250. Sixteen bits reach 655.35, the largest extent a mesh may have here.
    constexpr float kUnit = 0.01f;
    // Detour's default filter lets a polygon pass when its flags share a bit with the mask, so
    // flags of 0 would close the cells to findPath.
    std::vector<uint16_t> corners, polygons, flags(mesh.navCellCount, 1);
    const std::vector<uint8_t> areas(mesh.navCellCount);
    for (const AINavCell& cell : mesh.GetCells()) {
        for (const NVec3& corner : cell.vertices) {
            const NVec3 units = (corner - NVec3(mesh.bbox.inf)) / kUnit;
            // Taken before the three numbers are added: the third cell's corners get 6, 7 and 8.
            polygons.push_back(static_cast<uint16_t>(corners.size() / 3));
            for (const float number : {units.x, units.y, units.z}) corners.push_back(static_cast<uint16_t>(number));
        }
        // Detour reads 2 * nvp numbers a polygon: three corners, then the neighbours across the
        // three edges.
        polygons.insert(polygons.end(), cell.links, cell.links + 3);
    }
    dtNavMeshCreateParams source{};
    source.verts = corners.data();
    source.vertCount = 3 * mesh.navCellCount;
    source.polys = polygons.data();
    source.polyFlags = flags.data();
    source.polyAreas = areas.data();
    source.polyCount = mesh.navCellCount;
    source.nvp = 3;
    std::copy_n(&mesh.bbox.inf.x, 3, source.bmin);
    std::copy_n(&mesh.bbox.sup.x, 3, source.bmax);
    // The same unit as above, so that Detour scales the corners back: bmin + 250 * 0.01 lies 2.5
    // along again.
    source.cs = source.ch = kUnit;
    unsigned char* data;
    int size;
    dtCreateNavMeshData(&source, &data, &size);
    // The flag hands the data to the mesh, which frees it; it must not be freed here.
    detour.init(data, size, DT_TILE_FREE_DATA);
}

void CompareWays(AINavMesh& mesh) {
    constexpr int kWays = 300, kRuns = 20, kMostCells = 2048;
    dtNavMesh detour;
    FillDetourMesh(detour, mesh);
    dtNavMeshQuery query;
    query.init(&detour, kMostCells);
    const dtQueryFilter filter;
    // The mesh has a single tile, in which polygons keep the order of the cells and have
    // consecutive references. So the reference of cell n is firstCell + n.
    const dtPolyRef firstCell = detour.getPolyRefBase(detour.getTileAt(0, 0, 0));

    // A fixed seed, so that the same ways are compared whenever the program runs.
    std::mt19937 random(1);
    double ours = 0, theirs = 0, walked = 0, straight = 0;
    int late = 0;
    Stroller stroller({});
    const auto allocations = MemAllocationCount();
    for (int way = 0; way < kWays; ++way) {
        const unsigned first = random() % mesh.navCellCount, last = random() % mesh.navCellCount;
        const NVec3 from = mesh.p_navCells[first].center, to = mesh.p_navCells[last].center;
        stroller.Put(from);
        stroller.path.Clear();
        stroller.unit.SetDest(to);
        late += stroller.path.GetStatus() == AI::UltraPath::sPathing;
        ours += BestNanoseconds(kRuns, [&] { stroller.Plan(to); });
        dtPolyRef cells[kMostCells];
        int count;
        theirs += BestNanoseconds(kRuns, [&] {
            // from and to are handed over as three floats in a row, so NVec3 must keep x, y and z
            // next to each other. Detour returns a corridor of cells here, not a straightened
            // path.
            query.findPath(firstCell + first, firstCell + last, &from.x, &to.x, &filter, cells, &count, kMostCells);
        });
        // An unfinished way has no full length. It is left out of both sums of lengths, though its
        // time is already in ours and theirs.
        if (!stroller.path.IsPathComplete()) continue;
        straight += AI::Level(to - from).Length();
        for (auto* link = stroller.path.GetCellLinks().Front(); link; link = link->NextLink()) {
            walked += link->GetSegment(true).Len();
        }
    }
    std::printf(
        "a way in %d cells: %.0f ns, Detour's: %.0f ns, ratio %.2f; %.2f times as long as a straight line, "
        "%d of %d not found at once, %llu allocations\n",
        mesh.navCellCount, ours / kWays, theirs / kWays, ours / theirs, walked / straight, late, kWays,
        MemAllocationCount() - allocations);
}

void CompareWaysOfZone() {
    MemHandlerOpen();
    host::Options options;
    options.nand = std::filesystem::temp_directory_path() / "bench_navigation";
    options.virtualTime = true;
    options.draw = false;
    host::start(options);
    RWS::StartUp::Open();
    RWS::StartUp::BootZone("EnForest11");
    for (int frame = 0; frame < 10; ++frame) RWS::StartUp::Frame();
    AI::ResetAIWorld(AI::g_currentWorld);  // Detour knows nothing of closed gates
    // Cell numbers are those within one mesh, so Detour gets a mesh of its own for each.
    for (AINavMesh* mesh = AI::g_currentWorld->p_navMeshHead; mesh; mesh = mesh->p_nextMesh) CompareWays(*mesh);
    RWS::StartUp::Close();
    host::stop();
}

void CompareCellSearches(const AINavMesh& mesh) {
    constexpr float kStep = 0.7f;
    std::vector<NVec3> points;
    for (float x = 0; x < mesh.bbox.sup.x; x += kStep) {
        for (float z = 0; z < mesh.bbox.sup.z; z += kStep) points.emplace_back(x, 0, z);
    }
    // Storing to a volatile keeps the compiler from dropping searches whose results nobody reads.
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
            // No early exit: |= goes through all the cells for each point, whether the cell that
            // holds it comes first or last.
            inside |= AI::IsPointInCell(&mesh, cell, point, AI::kDefaultTolerance);
        }
        return inside;
    });
    std::printf("cell under a point: %.0f ns, all cells in a loop: %.0f ns, ratio %.2f\n", byGrid, byLoop,
                byGrid / byLoop);
}

void CompareLoading(std::span<const uint8_t> image) {
    // packedSize goes in as the room there is, at worst a little more than the image, and comes
    // out as the bytes used.
    uLongf packedSize = compressBound(image.size());
    std::vector<uint8_t> packed(packedSize), unpacked(image.size());
    compress(packed.data(), &packedSize, image.data(), image.size());
    const double unpacking = BestNanoseconds(200, [&] {
        // uncompress takes the room in size and overwrites it with the bytes written, so it is set
        // anew in each run.
        uLongf size = unpacked.size();
        uncompress(unpacked.data(), &size, packed.data(), packedSize);
    });
    // Destroying belongs to the time; without it the worlds of 200 runs would pile up.
    const double reading = BestNanoseconds(200, [&] { AI::DestroyAIWorld(AI::ReadAIWorld(image)); });
    std::printf("reading an image: %.0f ns, unpacking it: %.0f ns, ratio %.2f\n", reading, unpacking,
                reading / unpacking);
}

}  // namespace

int main() {
    constexpr size_t kChunkHeaderSize = 12;
    CompareWaysOfZone();
    assets::NavigationWriter writer;
    writer.meshes = {Tiles("ground", kTilesAcross, kTilesAcross)};
    const std::vector<uint8_t> file = writer.Write();
    // A view past the header, without a copy, so file has to live as long as image is in use.
    const auto image = std::span(file).subspan(kChunkHeaderSize);

    AIHeader* world = AI::ReadAIWorld(image);
    CompareCellSearches(*world->p_navMeshHead);
    AI::DestroyAIWorld(world);
    CompareLoading(image);
}
