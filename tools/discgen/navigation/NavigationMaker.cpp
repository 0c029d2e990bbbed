/*
 * Makes the navigation meshes of a scene from its walkable ground, and the portals between them.
 * Triangles that hang together form islands, and those that a way or the end of a crossing touches
 * are kept. Their triangles become cells, with a mesh for each connected piece of a room; edges
 * between meshes then get pairs of "seam" portals, and crossings get pairs of their own. The
 * portals look their cells up in m_cells, so the meshes must be made before them.
 */
#include "tools/discgen/navigation/NavigationMaker.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <set>

#include "libs/VuxAI/NavMesh/NavFlags.h"
#include "tools/discgen/navigation/GroundGraph.h"
#include "tools/discgen/shapes/RayCaster.h"
#include "tools/discgen/shapes/WayCheck.h"

namespace discgen {

namespace {

using assets::NavigationWriter;
using Triangles = std::set<int>;

constexpr uint16_t kForHeroes = AIPortalFlags::kEnabled | AIPortalFlags::kForHeroes;
// Seams are open to others besides heroes; the portals of crossings lack kForOthers.
constexpr uint16_t kSeamFlags = kForHeroes | AIPortalFlags::kForOthers | AIPortalFlags::kWalkOff;

// An edge that two meshes share.
struct SeamEdge {
    // Edges continue each other when one ends exactly where the other begins, in either direction,
    // between the same two meshes.
    bool Continues(const SeamEdge& other) const {
        return meshes == other.meshes && (from == other.to || to == other.from);
    }

    // The lower mesh stands first, as FindSeamEdges sees to. So equal pairs compare equal, and
    // side 0 means the same mesh along a whole seam.
    std::array<size_t, 2> meshes;
    std::array<int, 2> triangles;
    NVec3 from, to;
};

class NavigationMaker {
public:
    NavigationMaker(const Mesh& touched, const NavigationPlan& plan, const Statement& scene)
        : m_plan(plan),
          m_floor(touched),
          m_ground(FindWalkableGround(touched, m_floor, plan, scene)),
          m_islands(m_ground.FindParts([](int, int) { return true; })) {
        m_data.name = scene.words.at(1);
    }
    NavigationWriter Make();

private:
    struct CellPlace {
        size_t mesh;
        uint16_t cell;
    };

    int FindIslandOfWay(const Statement& way) const;
    Triangles FindEnd(const NavigationPlan::Crossing& crossing, int side) const;
    void AddMeshes(const std::set<int>& islands);
    bool IsAtBrink(const NVec3& place) const;
    NavigationWriter::Cell MakeCell(int triangle, bool water) const;
    NavigationWriter::Portal MakePortal(const Triangles& triangles, uint16_t flags, const std::string& name) const;
    std::vector<SeamEdge> FindSeamEdges() const;
    void AddSeams();
    void AddCrossing(const NavigationPlan::Crossing& crossing);

    const NavigationPlan& m_plan;
    // The order of these members matters: the ground is found with the help of m_floor, and the
    // islands come from m_ground.
    RayCaster m_floor;
    GroundGraph m_ground;
    std::vector<int> m_islands;        // of each triangle
    std::map<int, CellPlace> m_cells;  // of those that are kept
    NavigationWriter m_data;
};

// All places of the way must have ground under them and lie on one island. A way without places
// gives kNone, which keeps no triangle, as no island has that number.
int NavigationMaker::FindIslandOfWay(const Statement& way) const {
    int island = GroundGraph::kNone;
    for (const RwV3d& place : CheckWay(m_floor, way)) {
        const int triangle = m_ground.FindUnder(place);
        if (triangle == GroundGraph::kNone) way.Fail("the way has no cell at " + NamePlace(place));
        if (island == GroundGraph::kNone) island = m_islands[triangle];
        if (island != m_islands[triangle]) way.Fail("the way's cells are parted at " + NamePlace(place));
    }
    return island;
}

// Takes the triangle under the end, and those of the same island and kind whose centre is near
// enough to it. The set is never empty, which MakePortal needs.
Triangles NavigationMaker::FindEnd(const NavigationPlan::Crossing& crossing, int side) const {
    const RwV3d& end = crossing.ends[side];
    const int under = m_ground.FindUnder(end);
    if (under == GroundGraph::kNone) crossing.source.Fail("nobody can stand at " + NamePlace(end));
    Triangles triangles{under};
    for (int other = 0; other < m_ground.GetCount(); ++other) {
        if (m_islands[other] == m_islands[under] && m_ground[other].kind == m_ground[under].kind &&
            NavigationPlan::IsAtEnd(end, m_ground[other].GetCentre())) {
            triangles.insert(other);
        }
    }
    return triangles;
}

// Who has fallen comes back in the middle of a cell, and shouldn't fall again with his first step.
bool NavigationMaker::IsAtBrink(const NVec3& place) const {
    // The rays start 1 metre above the place, 0.8 metres to each of four sides, and reach 2.5
    // metres. So ground that lies 1.5 metres or more below the place counts as a fall.
    constexpr float kRoom = 0.8f, kAbove = 1, kReach = 2.5f;
    const NVec3 around[] = {{kRoom, kAbove, 0}, {-kRoom, kAbove, 0}, {0, kAbove, kRoom}, {0, kAbove, -kRoom}};
    return std::ranges::any_of(around, [&](const NVec3& offset) {
        return m_floor.Cast(place + offset, {0, -1, 0}, kReach).distance >= kReach;
    });
}

NavigationWriter::Cell NavigationMaker::MakeCell(int triangle, bool water) const {
    NavigationWriter::Cell cell{m_ground[triangle].corners};
    if (water) cell.flags |= AICellFlags::kWater;
    if (m_ground[triangle].kind.hazard) cell.flags |= AICellFlags::kHazard;
    if (IsAtBrink(m_ground[triangle].GetCentre())) cell.flags |= AICellFlags::kNoRespot;
    // Closed where the graph has no neighbour, be it a border or a narrow gap. An edge to a cell
    // of another mesh stays open here.
    for (int edge = 0; edge < 3; ++edge)
        cell.closed[edge] = m_ground.GetNeighbour(triangle, edge) == GroundGraph::kNone;
    return cell;
}

// A mesh hangs together: a way between two of its cells is only searched within it.
void NavigationMaker::AddMeshes(const std::set<int>& islands) {
    // A room whose ground is parted gives several parts, and so several meshes.
    const std::vector<int> parts =
        m_ground.FindParts([&](int a, int b) { return m_ground[a].kind.room == m_ground[b].kind.room; });
    std::map<int, size_t> meshOfPart;
    for (int triangle = 0; triangle < m_ground.GetCount(); ++triangle) {
        // Ground that neither a way nor a crossing touches, such as the top of a wall, gets no
        // cells.
        if (!islands.contains(m_islands[triangle])) continue;
        const int room = m_ground[triangle].kind.room;
        const bool water = room >= 0 && m_plan.rooms[room].water;
        // The numbers of parts have gaps, so each new part gets the next free index among the
        // meshes. The names count from 1 in this order, whatever the number of the room.
        const auto [known, isNew] = meshOfPart.emplace(parts[triangle], m_data.meshes.size());
        if (isNew) {
            m_data.meshes.push_back({"Room" + std::to_string(known->second + 1), {}, water ? +AIMeshFlags::kWater : 0});
        }
        auto& cells = m_data.meshes[known->second].cells;
        // The size before the cell is added is its index within the mesh, so this must come before
        // the push.
        m_cells[triangle] = {known->second, static_cast<uint16_t>(cells.size())};
        cells.push_back(MakeCell(triangle, water));
    }
}

// On the mesh of the first triangle.
NavigationWriter::Portal NavigationMaker::MakePortal(const Triangles& triangles, uint16_t flags,
                                                     const std::string& name) const {
    // Sets are sorted, so the first is the triangle with the lowest number. Its mesh decides, and
    // triangles on other meshes are left out. Each triangle needs a cell, or at() throws.
    NavigationWriter::Portal portal{m_cells.at(*triangles.begin()).mesh, {}, {}, flags, 0, name};
    for (const int triangle : triangles) {
        if (m_cells.at(triangle).mesh != portal.mesh) continue;
        portal.cells.push_back(m_cells.at(triangle).cell);
        portal.position += m_ground[triangle].GetCentre();
    }
    // The middle of the cells' centres. The first triangle passes the check above, so there is at
    // least one to divide by.
    portal.position = portal.position / static_cast<float>(portal.cells.size());
    return portal;
}

std::vector<SeamEdge> NavigationMaker::FindSeamEdges() const {
    std::vector<SeamEdge> edges;
    for (const auto& [triangle, place] : m_cells) {
        for (int edge = 0; edge < 3; ++edge) {
            const int beyond = m_ground.GetNeighbour(triangle, edge);
            // Each shared edge is met from both sides, and counts only from the lower mesh. A
            // neighbour is on the same island, so it has been kept too and at() finds it.
            if (beyond == GroundGraph::kNone || m_cells.at(beyond).mesh <= place.mesh) continue;
            const auto& corners = m_ground[triangle].corners;
            edges.push_back(
                {{place.mesh, m_cells.at(beyond).mesh}, {triangle, beyond}, corners[edge], corners[(edge + 1) % 3]});
        }
    }
    return edges;
}

// A pair of portals for each unbroken line.
void NavigationMaker::AddSeams() {
    // Edges between the same two rooms that don't touch, as at two separate doors, end up in seams
    // of their own.
    for (std::vector<SeamEdge> left = FindSeamEdges(); !left.empty();) {
        std::vector<SeamEdge> seam{left.back()};
        left.pop_back();
        Triangles sides[2];
        // The seam grows while this runs, until no edge continues any of those in it. Hence the
        // index, and the copy of the edge: adding to the vector may move its elements.
        for (size_t i = 0; i < seam.size(); ++i) {
            const SeamEdge edge = seam[i];
            for (int side : {0, 1}) sides[side].insert(edge.triangles[side]);
            const auto continues = [&](const SeamEdge& other) { return other.Continues(edge); };
            // Copied and then erased by the same test, so that each edge belongs to one seam.
            std::ranges::copy_if(left, std::back_inserter(seam), continues);
            std::erase_if(left, continues);
        }
        m_data.portalPairs.push_back(
            {MakePortal(sides[0], kSeamFlags, "seam"), MakePortal(sides[1], kSeamFlags, "seam")});
    }
}

void NavigationMaker::AddCrossing(const NavigationPlan::Crossing& crossing) {
    constexpr float kFarthestJump = 10, kHighestJump = 4.5f;  // of a hero who jumps twice
    const uint16_t flags = kForHeroes | (crossing.isJump ? AIPortalFlags::kJump : AIPortalFlags::kSmartObject);
    std::array pair{MakePortal(FindEnd(crossing, 0), flags, crossing.names[0]),
                    MakePortal(FindEnd(crossing, 1), flags, crossing.names[1])};
    // Cells of one mesh are joined by walking, so a pair of portals has to lead to another mesh.
    if (pair[0].mesh == pair[1].mesh) crossing.source.Fail("both ends lie in one room, where everybody would walk");
    if (crossing.isJump) {
        const NVec3 leap = pair[1].position - pair[0].position;
        // Measured on the ground between the middles of both portals, which may differ a little
        // from the ends in the source.
        if (std::hypot(leap.x, leap.z) > kFarthestJump) crossing.source.Fail("nobody jumps farther than 10 metres");
        // Too high to jump up, but not to jump down: with a leap of 6 metres upwards portal 0, the
        // lower one, is disabled and portal 1 stays open.
        if (std::fabs(leap.y) > kHighestJump) pair[leap.y > 0 ? 0 : 1].flags &= ~AIPortalFlags::kEnabled;
    }
    m_data.portalPairs.push_back(pair);
}

NavigationWriter NavigationMaker::Make() {
    std::set<int> islands;
    for (const Statement& way : m_plan.ways) islands.insert(FindIslandOfWay(way));
    for (const NavigationPlan::Crossing& crossing : m_plan.crossings) {
        // One triangle will do, as FindEnd takes them all from one island.
        for (int side : {0, 1}) islands.insert(m_islands[*FindEnd(crossing, side).begin()]);
    }
    AddMeshes(islands);
    AddSeams();
    for (const NavigationPlan::Crossing& crossing : m_plan.crossings) AddCrossing(crossing);
    // Moves the result out, so a maker can be used just once.
    return std::move(m_data);
}

}  // namespace

NavigationWriter MakeNavigation(const Mesh& touched, const NavigationPlan& plan, const Statement& scene) {
    NavigationWriter data = NavigationMaker(touched, plan, scene).Make();
    // Without ways and crossings no island is kept, and so there is no mesh.
    if (data.meshes.empty()) scene.Fail("it needs a way, to tell which of its ground gets cells");
    return data;
}

}  // namespace discgen
