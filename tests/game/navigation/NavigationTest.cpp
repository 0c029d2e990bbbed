/*
 * Loads navigation data into the current AI world and checks what the queries on it answer:
 * finding cells, selecting them in boxes, sight, portals and geometry. The worlds come from a
 * writer, from bytes set by hand or from damaged copies, and pass through Load, which replaces the
 * shared world and lists its meshes anew. Mesh and cell pointers are therefore good only until the
 * next Load. Cells are named by mesh and index, two triangles to a tile of 2 by 2, row after row
 * along x. The last tests cover statistics and a zone that brings its own data.
 */
#include <gtest/gtest.h>

#include <cfloat>
#include <utility>

#include "game/AI/Manager.h"
#include "game/System/Core/DebugUtils/DrawList.h"
#include "game/misc/ByteOrder.h"
#include "libs/VuxAI/AICommon/PathLinks.h"
#include "libs/VuxAI/GeometryTests/AIGeometryTests.h"
#include "libs/VuxAI/NavMesh/AIWorldImage.h"
#include "libs/VuxAI/NavMesh/NavCellSelection.h"
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"
#include "libs/VuxAI/NavMesh/cCustomNavFilter.h"
#include "tests/game/DamagedFiles.h"
#include "tests/game/ZoneGame.h"
#include "tests/game/navigation/Tiles.h"

namespace AI {
namespace {

using Writer = assets::NavigationWriter;

// A yard, a pool 3 m above its corner, and a raft that has drifted to x = 100.
Writer Yard() {
    // The yard has 12 cells to a row, so the portal's cells 10, 11 and 22 lie at its far end,
    // between x = 10 and 12. The raft's cells are written in its own space and moved by its
    // matrix.
    Writer writer;
    writer.meshes = {Tiles("yard", 6, 4), Tiles("pool", 1, 1, {0, 3, 0}), Tiles("raft", 2, 1)};
    writer.meshes[1].flags = AINavMesh::kWater;
    writer.meshes[2].flags = AINavMesh::kMoves;
    writer.meshes[2].matrix.pos = {100, 0, 0};
    writer.portalPairs = {{{{0, {}, {10, 11, 22}, 0x679}, {2, {1, 2, 3}, {0, 1}, 0x679, 7, "aboard"}}}};
    writer.baseAddress = 0xFFFFFF00;  // the addresses wrap round
    return writer;
}

RwMatrix Cube(NVec3 centre, float size) {
    // The matrix scales a cube that reaches half a unit each way, so size is the whole edge: 0.5
    // around 2.4 covers 2.15 to 2.65.
    return {.right = {size, 0, 0}, .up = {0, size, 0}, .at = {0, 0, size}, .pos = centre};
}

class Navigation : public testing::Test {
protected:
    ~Navigation() override { DestroyAIWorld(std::exchange(g_currentWorld, nullptr)); }

    // Gives null for a file that is refused, and then leaves no current world and no meshes.
    // Otherwise the meshes keep the order in which they were written.
    AIHeader* Load(const std::vector<uint8_t>& file) {
        DestroyAIWorld(g_currentWorld);
        g_currentWorld = ReadAIWorld(std::span(file).subspan(12));
        meshes.clear();
        for (AINavMesh* mesh = g_currentWorld ? g_currentWorld->p_navMeshHead : nullptr; mesh;
             mesh = mesh->p_nextMesh) {
            meshes.push_back(mesh);
        }
        return g_currentWorld;
    }
    static std::string Name(const AINavMesh* mesh, const AINavCell* cell) {
        // The index is the distance from the mesh's first cell. Without a cell the mesh is not
        // looked at, so it may be null.
        return cell ? mesh->name + std::to_string(cell - mesh->p_navCells) + " " : "";
    }
    static std::string Under(NVec3 point) {
        AILocation found;
        GetPositionOnNavMesh(&found, point, 1e-6f);
        return Name(found.p_navMesh, found.p_navCell);
    }
    // The query takes the box to leave out first, the other way round from here. The default has
    // no size and so leaves nothing out.
    static std::string Within(const RwMatrix& box, const RwMatrix& without = Cube({}, 0)) {
        std::vector<NavCellSelection> selections;
        GetCellsInCubeDifference(g_currentWorld, without, box, selections);
        std::string names;
        for (const NavCellSelection& selection : selections) {
            for (const AINavCell* cell : selection.cells) names += Name(selection.p_mesh, cell);
            if (selection.InWater()) names += "wet ";
        }
        return names;
    }

    std::vector<AINavMesh*> meshes;
};

// One mesh at the address 0x109C with one cell, one square and a portal without a partner.
std::vector<uint8_t> ImageByHand() {
    // Pairs of a place in the file and a big-endian word to put there; the rest stays zero. An
    // address is its place plus 0x1000, so the cell at 0x1170 begins at byte 368 and the portal at
    // 0x11E0 at byte 480.
    constexpr uint32_t kOne = 0x3F800000, kFour = 0x40800000;
    constexpr uint32_t kWords[][2] = {
        {148, 9},          {152, 0x109C},  // header
        {324, 0x00010001}, {328, 0x01010000}, {332, kFour}, {340, kFour},  {356, 0x1170},     {360, 0x11D4},
        {364, 0x11E0},                                                                                      // mesh
        {388, kFour},      {392, kFour},      {424, kFour}, {428, kFour},  {440, kOne},       {448, kOne},  // cell
        {452, 0xFFFFFFFF}, {456, 0xFFFF0005}, {460, 2},     {464, 0xDEAD}, {468, 0x00010000}, {472, 0x11DC},
        {476, 0x00000001},                     // square and span
        {480, 0x109C},     {588, 0x03000009},  // portal
    };
    std::vector<uint8_t> file(600);
    for (const auto& [at, word] : kWords) PutBE32(&file[at], word);
    // Fills the name to its last byte with no zero to end it, so a reader that looked for one
    // would run on into the next field.
    std::fill_n(&file[160], 32, 'm');
    return file;
}

TEST_F(Navigation, ReadsBytesWrittenByHand) {
    ASSERT_TRUE(Load(ImageByHand()));
    EXPECT_EQ(Under({1, 0, 1}), std::string(32, 'm') + "0 ");
    const AINavCell& cell = meshes[0]->p_navCells[0];
    // The second corner ends at byte 388, which holds the 4 seen here as its z.
    EXPECT_TRUE(cell.cost == 5 && cell.flags == 2 && !cell.p_blockers && cell.vertices[1] == NVec3(0, 0, 4));
    const AIPortal& portal = *meshes[0]->p_firstPortal;
    // The file says 9 for the flags and 8 is read: a portal without a partner loses the lowest
    // bit.
    EXPECT_TRUE(portal.cost == 3 && portal.flags == 8 && !portal.p_otherPortal);
}

TEST_F(Navigation, RefusesDamage) {
    // Each entry spoils one word of a sound image. At 356, for instance, the cells' address
    // becomes uneven, then points at the start of the file, then is null; 0x7FC00000 is not a
    // number and 0x7F800000 is infinite.
    constexpr uint32_t kFaults[][2] = {
        {152, 0},          {156, 0x109C},     {484, 0x11E0},     {356, 0x1171}, {356, 0x1000},
        {356, 0},          {324, 0x00030001}, {452, 0x0001FFFF}, {476, 2},      {476, 0x00010000},
        {388, 0x7FC00000}, {192, 0x7F800000}, {592, 0x40000000}, {480, 0x1170}, {328, 0x12010000},
    };
    for (const auto& [at, word] : kFaults) {
        // A fresh copy each time, so that a refusal is due to this one word.
        std::vector<uint8_t> file = ImageByHand();
        PutBE32(&file[at], word);
        EXPECT_FALSE(Load(file)) << at << ": " << word;
    }
}

TEST_F(Navigation, FindsTheCellUnderAPoint) {
    // A point on the diagonal, such as 3, 3, goes to the lower of its two cells. Between the yard
    // at 0 and the pool at 3 the nearer in height wins, so the answer changes at 1.5. Above the
    // yard 11.9 is still accepted and 12 is not. Points that are not numbers, or are huge, find
    // nothing.
    const std::pair<NVec3, const char*> kCases[] = {
        {{2.5f, 0, 3.5f}, "yard14 "},
        {{3, 0, 3}, "yard14 "},
        {{3.5f, 11.9f, 2.5f}, "yard15 "},
        {{3.5f, 12, 2.5f}, ""},
        {{0.5f, 1.4f, 1.5f}, "yard0 "},
        {{0.5f, 1.6f, 1.5f}, "pool0 "},
        {{12.2f, 0, 7}, "yard47 "},
        {{13, 0, 7}, ""},
        {{103.5f, 0, 0.5f}, "raft3 "},
        {{NAN, 0, 0}, ""},
        {{FLT_MAX, 0, 0}, ""},
    };
    // The squares only serve to look cells up, so their size must not change any answer.
    for (const float squareSize : {4.0f, 0.7f, 0.0f}) {
        Writer writer = Yard();
        writer.meshes[0].squareSize = squareSize;
        ASSERT_TRUE(Load(writer.Write()));
        for (const auto& [point, cell] : kCases) EXPECT_EQ(Under(point), cell) << point.x << ' ' << point.y;
    }
    AILocation water;
    // The point lies at the height of the yard, but only water is asked for and height does not
    // matter, so the pool is found.
    EXPECT_TRUE(GetPositionOnNavMeshByType2d(&water, {1, 0, 1}, AINavMesh::kWater, 0) && water.p_navMesh == meshes[1]);
}

TEST_F(Navigation, SelectsCellsInBoxes) {
    ASSERT_TRUE(Load(Yard().Write()));
    EXPECT_EQ(Within(Cube({2.4f, 0, 3.6f}, 0.5f)), "yard14 ");
    // Raised by 0.3 the box begins at 0.05, just above the flat yard, and touches nothing.
    EXPECT_EQ(Within(Cube({2.4f, 0.3f, 3.6f}, 0.5f)), "");
    // This one reaches from -0.25 to 3.25 in height and so meets both the yard and the pool.
    EXPECT_EQ(Within(Cube({0, 1.5f, 0}, 3.5f)), "yard0 yard1 pool0 pool1 wet ");
    // A cell that the second box touches is left out whole, not cut: raft2 lies partly outside
    // that box and still goes.
    EXPECT_EQ(Within(Cube({103, 0, 1}, 1), Cube({102.4f, 0, 1.6f}, 0.5f)), "raft3 ");
    EXPECT_EQ(Within(Cube({}, 9), Cube({}, 9)), "");
    EXPECT_EQ(Within(Cube({}, 0)), "");
}

TEST_F(Navigation, SightAndFreeCellsHeedBordersAndBlockers) {
    ASSERT_TRUE(Load(Yard().Write()));
    AINavMesh* yard = meshes[0];
    AINavCell* cells = yard->p_navCells;
    // The flags go in as 1 so that a query which failed to reset them would show. The sum is the
    // flags found, plus 1 if the way is free.
    const auto sight = [&](NVec3 to, float radius) {
        unsigned flags = 1;
        const bool free = LineOfSight(yard, &cells[1], {1.5f, 0, 1}, to, radius, flags);
        return flags + free;
    };
    cAIBlocker crate;
    cells[4].AddBlocker(&crate);
    // Adding the same blocker twice counts once, as the single removal below has to free the cell.
    cells[4].AddBlocker(&crate);
    cells[6].flags = cells[40].flags = AINavCell::kHazard;
    // Crate and hazard are reported but do not end the sight. The edge of the mesh does: the line
    // runs 1 from it, so a radius of 1.1 touches it.
    EXPECT_EQ(sight({10.5f, 0, 1}, 0.5f), 1 + kSightObject + kSightHazard);
    EXPECT_EQ(sight({10.5f, 0, 1}, 1.1f), kSightBorder);
    EXPECT_EQ(sight({1.5f, 0, 1}, 0.5f), 1u);
    // The target lies beyond the yard, so the way is not free, though no flag is set.
    EXPECT_EQ(sight({101, 0, 1}, 0.5f), 0u);
    // The check decides what counts as taken: the first lets the crate be, the second looks for
    // another cell.
    EXPECT_EQ(GetClosestFreeCell(cells[4].center, yard, &sc_characterCheck), &cells[4]);
    EXPECT_NE(GetClosestFreeCell(cells[4].center, yard, &sc_blockerCheck), &cells[4]);
    cells[4].RemoveBlocker(&crate);
    EXPECT_FALSE(cells[4].IsBlocked(nullptr));
    // Cell 11 has the nearest centre, at 11.33 and 0.67. The jump is given cell 10 for the same
    // point, so the two queries cannot stand in for each other.
    EXPECT_EQ(GetClosestFreePortalCell({11.2f, 0, 0.8f}, yard->p_firstPortal, nullptr), &cells[11]);
    EXPECT_EQ(GetBestJumpTargetCell({11.2f, 0, 0.8f}, yard->p_firstPortal, nullptr), &cells[10]);
}

TEST_F(Navigation, AMeshLeavesWithThePortalsToIt) {
    AIHeader* world = Load(Yard().Write());
    AIPortal* portal = meshes[0]->p_firstPortal;
    EXPECT_STREQ(portal->p_otherPortal->name, "aboard");
    const PortalLink link{{}, portal, nullptr, meshes[2]->p_navCells};
    // Cell centres are in the raft's own space, and the link has to add the raft's place.
    EXPECT_EQ(link.GetTargetCellCentre(), meshes[2]->p_navCells->center + NVec3(100, 0, 0));
    // The raft is already in the list. Adding it again must change nothing, or the last mesh would
    // become its own successor.
    AddNavMesh(world, meshes[2]);
    EXPECT_FALSE(meshes[2]->p_nextMesh);
    RemoveNavMesh(world, meshes[2]);
    // The yard's end of the pair is unlinked as well and is no longer enabled, but the portal can
    // still be read.
    EXPECT_TRUE(!meshes[0]->p_firstPortal && meshes[0]->portalCount == 0 && !(portal->flags & AIPortal::kEnabled));
    EXPECT_EQ(Under({103.5f, 0, 0.5f}), "");
    AddNavMesh(world, meshes[2]);
    EXPECT_EQ(Under({103.5f, 0, 0.5f}), "raft3 ");
}

TEST_F(Navigation, WhatIsAcceptedOfDamagedFilesCanBeQueried) {
    struct Counter : WorldVisitor {
        void PreVisit(const void*) { ++records; }
        size_t records = 0;
    } counter;
    Writer writer = Yard();
    writer.meshes[0] = Tiles("yard", 3, 1);
    // The yard is cut down to six cells here, so the portal's usual cells 10, 11 and 22 would not
    // exist.
    writer.portalPairs[0][0].cells = {1, 2, 5};
    const std::vector<uint8_t> sound = writer.Write();
    // A fixed seed makes each run damage the files in the same way.
    std::mt19937 random(1);
    for (uint32_t round = GetFuzzRounds(1000); round > 0; --round) {
        std::vector<uint8_t> file = sound;
        Damage(file, 148, random, PutBE32);
        // Refusing is a good answer. What is accepted has to survive the queries below, which are
        // run for their memory accesses and not for their results.
        if (!Load(file)) continue;
        VisitAIWorld(counter, g_currentWorld);
        Within(Cube({}, 300), Cube({1, 0, 1}, 1));
        for (AINavMesh* mesh : meshes) {
            unsigned flags;
            for (AINavCell& cell : mesh->GetCells()) {
                LineOfSight(mesh, &cell, cell.center, GetWorldPos(mesh, mesh->p_navCells), 0.1f, flags);
            }
            GetClosestFreeCell({}, mesh, &sc_blockerCheck);
            GetBestJumpTargetCell({}, mesh->p_firstPortal, nullptr);
        }
        // Walks the list of pointers taken by Load, since removing a mesh changes the world's own
        // chain.
        for (AINavMesh* mesh : meshes) RemoveNavMesh(g_currentWorld, mesh);
    }
    // If each file were refused, the loop would pass without having tried one query.
    EXPECT_GT(counter.records, 0u);
}

TEST_F(Navigation, PoolsRunOutAndRecover) {
    List<PortalLink, PortalLinkFreeList> list;
    while (PortalLink* link = AcquirePortalLink(nullptr, nullptr)) list.PushBack(link);
    // The loop ends when the pool has nothing more to give, which is after 256 links.
    EXPECT_EQ(list.Size(), 256u);
    PortalLink *last = list.Back(), stranger;
    list.Clear(g_portalLinkFreeList);
    // Freeing a link twice, or one that is not from the pool, must leave the count alone.
    // Otherwise it would drop below zero or the same link would be handed out twice.
    g_portalLinkFreeList.Free(last);
    g_portalLinkFreeList.Free(&stranger);
    EXPECT_EQ(g_portalLinkFreeList.NumAllocs(), 0u);
    // The link freed last comes out first, and with no trace of the list it was in.
    EXPECT_TRUE(AcquirePortalLink(nullptr, nullptr) == last && !last->PrevLink());
    g_portalLinkFreeList.Clear();
    // The stretch goes straight up, so nothing is left of it on the ground and its direction must
    // be zero, not a division by zero.
    EXPECT_EQ(AcquireCellLink(nullptr, {1, 2, 1}, {1, 5, 1}, nullptr, nullptr, nullptr)->GetSegment(true).Dir(),
              NVec3());
    g_cellLinkFreeList.Clear();
}

TEST_F(Navigation, Geometry) {
    NVec3 out;
    // The answer tells whether the goal was reached. A step of 0.1 falls short of the quarter
    // turn; a step of 2 is more than the 1.57 needed and must stop exactly on it.
    EXPECT_FALSE(RotateVec2d(out, {1, 0, 0}, {0, 0, 1}, 0.1f));
    EXPECT_FLOAT_EQ(out.z, std::sin(0.1f));
    EXPECT_TRUE(RotateVec2d(out, {1, 0, 0}, {0, 0, 1}, 2) && out == NVec3(0, 0, 1));
    EXPECT_FALSE(RotateVec2d(out, {1, 0, 0}, {-1, 0, 0}, 0.1f));
    float along = 0;
    // The second line runs 5 higher and is met only at the very end of the first: height is
    // ignored and an end counts.
    EXPECT_TRUE(LineIntersect({{}, {2, 0, 0}}, {{2, 5, -1}, {2, 5, 1}}, &along) && along == 1);
    AILine move;
    EXPECT_TRUE(EdgeDeflect(move, {{}, {0, 0, 1}}, {{}, {0, 0, 4}}, 0.5f) && move.end == NVec3(0.5f, 0, 1));
    // The nearest edge runs where x + z = 1.1, and the cube's corner only reaches 0.5 + 0.5. The
    // second triangle surrounds the cube and has no corner in it.
    EXPECT_FALSE(AIGeometryTests::TriangleInUnitCube({1.1f, 0, 0}, {0, 0, 1.1f}, {2, 0, 2}));
    EXPECT_TRUE(AIGeometryTests::TriangleInUnitCube({-9, 0, -9}, {0, 0, 9}, {9, 0, -9}));

    const struct {
        NVec3 from, to;
        float distance;
    } kPasses[] = {{{1, 0, -1}, {1, 0, 1}, 0}, {{1, 3, -1}, {1, 3, 1}, 3}, {{6, 0, 0}, {9, 0, 0}, 2},
                   {{1, 0, 2}, {3, 0, 2}, 2},  {{2, 0, 1}, {2, 0, 1}, 1},  {{2, 0, 1}, {5, 0, 9}, 1}};
    const Segment base({}, {4, 0, 0});
    for (const auto& [from, to, distance] : kPasses) {
        EXPECT_NEAR(base.ClosestPass({from, to}), distance, 1e-5);
        EXPECT_NEAR(Segment(from, to).ClosestPass(base), distance, 1e-5);
        // The flag makes the capsule test ignore height, so the pass 3 above counts as a hit. Only
        // those at a distance of 2 lie outside the radius of 1.5.
        EXPECT_EQ(IntersectionSegmentCapsule({}, base.End(), from, to, 1.5f, true), distance != 2);
    }
}

TEST_F(Navigation, BoxesGrowAndTurn) {
    RwMatrix box = Cube({1, 1, 1}, 2);
    ExpandMatrix(box, box, 1, 2, 8, 4);
    // The edge of 2 grows by 1 in x and by 2 in z, so the corner lies at 1 + 3/2 and 1 + 4/2.
    EXPECT_EQ(Transformed(c_unitCubeVerts[2], box), NVec3(2.5f, 7, 3));
    // Only the ground part of the direction counts, here x. The point's z of 3 then runs along x,
    // giving 13, and its x of 1 becomes -1 in z. A direction straight up has no ground part and
    // turns nothing.
    EXPECT_EQ(Transformed({1, 2, 3}, MatrixFromDir2d({10, 0, 0}, {4, 9, 0})), NVec3(13, 2, -1));
    EXPECT_EQ(Transformed({1, 2, 3}, MatrixFromDir2d({10, 0, 0}, {0, 9, 0})), NVec3(11, 2, 3));
}

TEST_F(Navigation, StretchesMoveWithTheirMeshes) {
    ASSERT_TRUE(Load(Yard().Write()));
    AINavMesh *yard = meshes[0], *raft = meshes[2];
    // Height must not enter the stretches: the expected ends all lie at 0.
    raft->mat.pos.y = 5;
    const struct {
        AINavMesh* mesh;
        AIPortal* behind;
        float begX, endX;
    } kCases[] = {{yard, nullptr, 1, 3},
                  {raft, nullptr, 101, 103},
                  {raft, yard->p_firstPortal, 1, 103},
                  {yard, raft->p_firstPortal, 101, 3}};
    // With a portal behind, the stretch begins in that portal's mesh and ends in the link's own.
    // From yard to raft, 1 stays 1 and 3 becomes 103.
    for (const auto& [mesh, behind, begX, endX] : kCases) {
        const Segment way = CellLink{{}, nullptr, {{1, 0, 0}, {3, 0, 0}}, mesh, behind}.GetSegment(false);
        EXPECT_LT(way.Beg().SquareDistance({begX, 0, 0}) + way.End().SquareDistance({endX, 0, 0}), 1e-6f) << begX;
    }
}

TEST_F(Navigation, ABoxOverMoreCellsThanUsualGetsEachOnce) {
    Writer writer;
    writer.meshes = {Tiles("plain", 70, 70)};
    std::vector<NavCellSelection> selections;
    // The plain is 140 wide and begins at 0, and the box reaches 150 each way, so all 9800 cells
    // lie within it.
    GetCellsInCube(Load(writer.Write()), Cube({}, 300), selections);
    ASSERT_EQ(selections.size(), 1u);
    EXPECT_EQ(selections[0].cells.size(), 2u * 70 * 70);
}

TEST_F(Navigation, StatisticsRememberThePeakThatWasNotShown) {
    FreeList<int, 4> cellNodes, portalNodes;
    int* node = cellNodes.Alloc();
    auto& lines = DebugLib::DrawList::Get().m_textLines;
    lines.clear();
    // Shows nothing but has to note that one node was in use, because the node is free again when
    // the lines are drawn. Four lines in all prove that this call added none.
    OutputMemoryStats(cellNodes, portalNodes, false);
    cellNodes.Free(node);
    OutputMemoryStats(cellNodes, portalNodes, true);
    ASSERT_EQ(lines.size(), 4u);
    EXPECT_EQ(lines[0].text, "AStar Cell Nodes = Current = 0/4, Highest = 1/4");
}

using NavigationInZone = ZoneGame;

TEST_F(NavigationInZone, TheZoneHandsItsDataToTheQueries) {
    assets::StreamWriter stream;
    stream.Embed(assets::NameGUID("world"), "world", "rwID_WORLD", WorldOf(Floor()));
    stream.Embed(assets::NameGUID("cells"), "cells", "rwID_AIWORLD", Yard().Write());
    PutFile("EnForest11", stream.Create(Zone().Attach(assets::NameGUID("cells"))).Write());
    // A zone without cells, to show that entering it takes the data of the zone before out of the
    // queries' reach.
    PutFile("EnForest12", ZoneFile({Zone()}));
    Open();
    ASSERT_TRUE(Enter("EnForest11"));
    // Null is allowed for the location when only the answer matters.
    EXPECT_TRUE(GetPositionOnNavMesh(nullptr, {3, 0, 3}, kDefaultTolerance));
    ASSERT_TRUE(Enter("EnForest12"));
    EXPECT_FALSE(GetPositionOnNavMesh(nullptr, {3, 0, 3}, kDefaultTolerance));

    // A header of another version is reported on the screen with both numbers.
    AIHeader old{.version = 8};
    Manager::ProcessNavMesh(&old);
    const auto& lines = DebugLib::DrawList::Get().m_textLines;
    EXPECT_TRUE(!lines.empty() && lines.back().text.ends_with("AI file version 8 expected 9"));
}

}  // namespace
}  // namespace AI
