/*
 * Finds the ground by way of voxels, with Recast doing the work. Rasterise must come first, as it
 * fills the field that MarkKinds labels and Triangulate then consumes. The kind of ground travels
 * through Recast as an area number, comes out as a facet's surface, and is turned back by GetKind.
 * At the end the triangles are cut to a length limit and their corners are moved from voxel
 * heights onto the real floor.
 */
#include "tools/discgen/navigation/WalkableGround.h"

#include <recastnavigation/Recast.h>

#include <algorithm>
#include <memory>

#include "tools/discgen/shapes/RayCaster.h"

namespace discgen {

namespace {

constexpr float kVoxelSide = 0.15f, kVoxelHeight = 0.05f;
constexpr int kStepVoxels = 4, kHeadRoomVoxels = 34;  // 0.2 m and 1.7 m
// The cosine of 45 degrees.
constexpr float kSteepestCosine = 0.7071f;
constexpr float kBorderErrorVoxels = 1.3f;
constexpr int kLongestBorderVoxels = 16;  // a character feels a wall a fifth of its length beyond its corner
constexpr float kLongestEdge = 6;         // ways lead through the middles of edges, and long ones make detours

// The deleter is a plain function pointer, so every owner must be given the free function that
// matches its alloc function.
template <class Record>
using Owned = std::unique_ptr<Record, void (*)(Record*)>;

// Cuts the scene into voxels, finds the outlines of what is walkable, and fills them with triangles.
class GroundFinder {
public:
    GroundFinder(const NavigationPlan& plan, const Statement& scene) : m_plan(plan), m_scene(scene) {}

    void Rasterise(const Mesh& touched);
    void MarkKinds();
    Mesh Triangulate();  // the surface of each facet is its area
    // Takes only areas that FindArea gave out: 0 is Recast's null area and has no kind.
    NavigationPlan::Kind GetKind(uint8_t area) const { return m_kinds[area - 1]; }

private:
    void Need(bool done) const {
        if (!done) m_scene.Fail("its ground is too large or too tangled for navigation data");
    }
    uint8_t FindArea(const NavigationPlan::Kind& kind);

    const NavigationPlan& m_plan;
    const Statement& m_scene;
    rcContext m_context{false};
    Owned<rcCompactHeightfield> m_field{rcAllocCompactHeightfield(), rcFreeCompactHeightfield};
    std::vector<NavigationPlan::Kind> m_kinds;  // of the areas from 1 on
};

void GroundFinder::Rasterise(const Mesh& touched) {
    std::vector<float> corners;
    std::vector<uint8_t> areas;
    for (const Facet& facet : touched.facets) {
        for (const Corner& corner : facet.corners) {
            corners.insert(corners.end(), {corner.position.x, corner.position.y, corner.position.z});
        }
        // Steep facets go in as well, only not as walkable: they are still solid and take head
        // room away. A roof at 30 degrees has a normal with y = 0.87 and can be walked on, a wall
        // with y = 0 can't.
        areas.push_back(NormalOf(facet).y >= kSteepestCosine ? RC_WALKABLE_AREA : RC_NULL_AREA);
    }
    if (areas.empty()) m_scene.Fail("it has no ground");
    const int count = static_cast<int>(areas.size());
    float low[3], high[3];
    int columns, rows;
    rcCalcBounds(corners.data(), 3 * count, low, high);
    high[1] += kVoxelHeight;  // or the highest floor lies just outside
    rcCalcGridSize(low, high, kVoxelSide, &columns, &rows);

    const Owned<rcHeightfield> solid(rcAllocHeightfield(), rcFreeHeightField);
    Need(rcCreateHeightfield(&m_context, *solid, columns, rows, low, high, kVoxelSide, kVoxelHeight));
    Need(rcRasterizeTriangles(&m_context, corners.data(), areas.data(), count, *solid, kStepVoxels));
    // Goes before the other filters: it makes spans walkable, while they only take that away, and
    // run later it could undo their work.
    rcFilterLowHangingWalkableObstacles(&m_context, kStepVoxels, *solid);
    // It compares the voxels on both sides of each, so on a slope it sees two steps at once.
    rcFilterLedgeSpans(&m_context, kHeadRoomVoxels, 2 * kStepVoxels, *solid);
    rcFilterWalkableLowHeightSpans(&m_context, kHeadRoomVoxels, *solid);
    // Only walkable spans get into the compact field. That is why MarkKinds may overwrite every
    // area without looking at the old one.
    Need(rcBuildCompactHeightfield(&m_context, kHeadRoomVoxels, kStepVoxels, *solid, *m_field));
}

uint8_t GroundFinder::FindArea(const NavigationPlan::Kind& kind) {
    const size_t index = std::ranges::find(m_kinds, kind) - m_kinds.begin();
    if (index == m_kinds.size()) m_kinds.push_back(kind);
    // Areas run from 1 to RC_WALKABLE_AREA, which is 63. It is kinds that are counted, so a hazard
    // that covers part of a room takes up another number.
    if (m_kinds.size() > RC_WALKABLE_AREA) m_scene.Fail("it has too many rooms");
    return static_cast<uint8_t>(index + 1);
}

void GroundFinder::MarkKinds() {
    const rcCompactHeightfield& field = *m_field;
    // Moves x and z to the middle of a voxel's column, so that the plan is asked about the middle
    // and not about an edge.
    const NVec3 origin(field.bmin[0] + kVoxelSide / 2, field.bmin[1], field.bmin[2] + kVoxelSide / 2);
    for (int z = 0; z < field.height; ++z) {
        for (int x = 0; x < field.width; ++x) {
            const rcCompactCell& column = field.cells[x + z * field.width];
            for (unsigned span = column.index; span < unsigned{column.index} + column.count; ++span) {
                const NVec3 place = origin + NVec3(x * kVoxelSide, field.spans[span].y * kVoxelHeight, z * kVoxelSide);
                field.areas[span] = FindArea(m_plan.GetKind(place));
            }
        }
    }
}

Mesh GroundFinder::Triangulate() {
    // With a voxel of 0.15 by 0.15 m, 16 voxels are 0.36 square metres and 400 are 9.
    constexpr int kSmallestIsland = 16, kSmallestRegion = 400, kCorners = 3;  // voxels
    const Owned<rcContourSet> outlines(rcAllocContourSet(), rcFreeContourSet);
    const Owned<rcPolyMesh> polygons(rcAllocPolyMesh(), rcFreePolyMesh);
    // The regions are grown from these distances, so this step can't be left out or moved. Regions
    // don't cross from one area into another, which keeps each triangle to one kind.
    Need(rcBuildDistanceField(&m_context, *m_field));
    Need(rcBuildRegions(&m_context, *m_field, 0, kSmallestIsland, kSmallestRegion));
    Need(rcBuildContours(&m_context, *m_field, kBorderErrorVoxels, kLongestBorderVoxels, *outlines));
    Need(rcBuildPolyMesh(&m_context, *outlines, kCorners, *polygons));

    // No half voxel is added here, unlike in MarkKinds, because the vertices lie on the corners of
    // voxels.
    const NVec3 origin(polygons->bmin[0], polygons->bmin[1], polygons->bmin[2]);
    Mesh mesh;
    for (int index = 0; index < polygons->npolys; ++index) {
        Facet facet{};
        facet.surface = polygons->areas[index];
        for (int i = 0; i < kCorners; ++i) {
            // Each polygon has six entries, three vertices and then three neighbours, so polygon 2
            // begins at entry 12. With three corners at most, none of the vertex entries is left
            // unused.
            const uint16_t* voxel = &polygons->verts[3 * polygons->polys[2 * kCorners * index + i]];
            facet.corners[i].position =
                origin + NVec3(voxel[0] * kVoxelSide, voxel[1] * kVoxelHeight, voxel[2] * kVoxelSide);
        }
        mesh.facets.push_back(facet);
    }
    return mesh;
}

// Near by first, so that a corner at the foot of a crate doesn't land on it.
NVec3 PutOnFloor(const NVec3& corner, const RayCaster& floor) {
    // The ray starts `reach` above the corner and looks as far below it. With the floor 0.1
    // beneath, the first cast hits at 0.35, and 0.25 - 0.35 puts the corner 0.1 lower.
    for (const float reach : {0.25f, 1.0f}) {
        const NVec3 above = corner + NVec3(0, reach, 0);
        const RayCaster::Hit hit = floor.Cast(above, {0, -1, 0}, 2 * reach);
        if (hit.distance < 2 * reach && !hit.inside) return above - NVec3(0, hit.distance, 0);
    }
    // Without a floor within 1 m up or down, the corner keeps its voxel height.
    return corner;
}

}  // namespace

std::vector<GroundTriangle> FindWalkableGround(const Mesh& touched, const RayCaster& floor, const NavigationPlan& plan,
                                               const Statement& scene) {
    GroundFinder finder(plan, scene);
    finder.Rasterise(touched);
    finder.MarkKinds();
    std::vector<GroundTriangle> triangles;
    // Cutting comes before PutOnFloor, so that corners added along an edge are put on the floor
    // too.
    for (const Facet& facet : Subdivide(finder.Triangulate(), [](const Facet&) { return kLongestEdge; }).facets) {
        GroundTriangle& triangle = triangles.emplace_back();
        triangle.kind = finder.GetKind(facet.surface);
        // The new place depends on nothing but the old one, so corners that neighbours share stay
        // equal to the bit.
        for (int i = 0; i < 3; ++i) triangle.corners[i] = PutOnFloor(facet.corners[i].position, floor);
    }
    return triangles;
}

}  // namespace discgen
