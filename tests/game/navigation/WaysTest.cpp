// Ways over meshes and portals, and ground that moves: with walkers who have no bodies.
#include <gtest/gtest.h>

#include <deque>
#include <random>
#include <set>
#include <sstream>

#include "game/AI/DynamicPortalBuilder.h"
#include "game/AI/Manager.h"
#include "game/misc/ByteOrder.h"
#include "libs/VuxAI/NavMesh/AIWorldImage.h"
#include "libs/VuxAI/NavMesh/RunTimeRecords.h"
#include "libs/VuxAI/Pathfinder/PortalSearchNode.h"
#include "tests/game/DamagedFiles.h"
#include "tests/game/ZoneGame.h"
#include "tests/game/navigation/Stroller.h"
#include "tests/game/navigation/Tiles.h"

namespace AI {
namespace {

// Builds small navigation worlds in memory, loads them into the AI's manager and lets Strollers
// plan and walk over them. The first tests check searches and the following of paths on fixed
// meshes; the later ones add platforms, blocks and portals while the world is loaded. The loaded
// world and the free lists of links and search nodes are global, so Ways unloads before each load
// and checks after each test that everything was given back.
constexpr uint16_t kSeam = 0x679;

// Three rooms of 8 by 4 in a row along x, with a door at z = 0 to 2 between each two.
assets::NavigationWriter ThreeRooms() {
    assets::NavigationWriter writer;
    writer.meshes = {Tiles("a", 4, 2), Tiles("b", 4, 2, {8, 0, 0}), Tiles("c", 4, 2, {16, 0, 0})};
    for (size_t room : {0, 1}) {
        const NVec3 door(8.0f * (room + 1), 0, 1);
        // Cell 7 is the second half of the fourth tile and has its edge on the room's far side;
        // cell 0 has one on the near side. For the first door both edges lie at x = 8, z = 0 to 2.
        writer.portalPairs.push_back({{{room, door, {7}, kSeam}, {room + 1, door, {0}, kSeam}}});
    }
    return writer;
}

class Ways : public ZoneGame {
protected:
    Ways() { Open(); }
    // Strollers are locals of the test bodies and so are gone by now, with their paths. Any link
    // or node still allocated here has leaked.
    ~Ways() override {
        Unload();
        EXPECT_EQ(g_cellLinkFreeList.NumAllocs() + g_portalLinkFreeList.NumAllocs(), 0u);
        EXPECT_EQ(NavSearchNode::GetFreeList().NumAllocs() + PortalSearchNode::GetFreeList().NumAllocs(), 0u);
    }

    // False when the reader refuses the image; the former world is gone even then. The first 12
    // bytes of the file are not part of what the reader gets.
    bool Load(const Data& file) {
        Unload();
        AIHeader* world = ReadAIWorld(std::span(file).subspan(12));
        if (world) TheManager().SetAIData(world);
        return world;
    }
    static void Unload() {
        // Taken before the manager lets go of its data, because the world is destroyed only after
        // that.
        AIHeader* world = g_currentWorld;
        TheManager().ClearAIData();
        DestroyAIWorld(world);
    }
    static Manager& TheManager() { return *Manager::Instance(); }
    // The number must be less than the count of meshes, as the walk along the list doesn't check
    // for its end.
    static AINavMesh& MeshNumber(int number) {
        AINavMesh* mesh = g_currentWorld->p_navMeshHead;
        while (number-- > 0) mesh = mesh->p_nextMesh;
        return *mesh;
    }
    // A step is 5 / 30 m, about 0.17, so 400 ticks are enough for some 66 m, and the tolerance of
    // 0.3 can't be stepped over. What Chase returns is ignored: who doesn't know his way simply
    // doesn't arrive.
    static bool Arrives(Stroller& stroller, const NVec3& goal) {
        for (int tick = 0; tick < 400 && !InRange2d(stroller.GetPos(), goal, 0.3f); ++tick) stroller.Chase(goal);
        return InRange2d(stroller.GetPos(), goal, 0.3f);
    }
};

// The simple answer to compare the search with: all cells that can be reached over shared edges
// without entering a hazard. The start counts as reached even if it is a hazard itself.
std::set<const AINavCell*> Flood(const AINavMesh& mesh, const AINavCell* start) {
    std::set<const AINavCell*> reached{start};
    for (std::deque front{start}; !front.empty(); front.pop_front()) {
        for (int edge = 0; edge < 3; ++edge) {
            const AINavCell* next = mesh.GetNeighbour(*front.front(), edge);
            if (next && !(next->flags & AINavCell::kHazard) && reached.insert(next).second) front.push_back(next);
        }
    }
    return reached;
}

// Uneven costs make the search come back to cells that it has closed.
TEST_F(Ways, AreFoundWhereverAFloodGetsAndLeaveOutNoCell) {
    std::mt19937 random(1);
    int found = 0, wrong = 0, leaps = 0;
    for (int round = 0; round < 30; ++round) {
        assets::NavigationWriter writer;
        writer.meshes = {Tiles("maze", 12, 12)};
        for (auto& cell : writer.meshes[0].cells) {
            cell.flags = random() % 6 == 0 ? +AINavCell::kHazard : 0;
            cell.cost = static_cast<uint16_t>(random() % 2 ? 0 : random() % 6);
        }
        ASSERT_TRUE(Load(writer.Write()));
        const AINavMesh& mesh = MeshNumber(0);
        for (int trial = 0; trial < 20; ++trial) {
            // The mesh has 144 tiles and so 288 cells. The start comes from the first half and the
            // goal from the second, so they are never the same cell.
            const AINavCell &from = mesh.p_navCells[random() % 144], &to = mesh.p_navCells[144 + random() % 144];
            Stroller stroller(from.center);
            const bool arrives = stroller.Plan(to.center) == UltraPath::sPathOk && stroller.path.IsPathComplete();
            found += arrives;
            // Counts both kinds of disagreement: a path to where the flood doesn't get, and no
            // path to where it does.
            wrong += arrives != Flood(mesh, &from).contains(&to);
            unsigned edge;
            for (auto* link = stroller.path.GetCellLinks().Front(); link && link->NextLink(); link = link->NextLink()) {
                // Two cells that follow each other in a path must share an edge; otherwise one
                // between them was left out.
                leaps += !FindConnectingEdge(&mesh, link->GetCell(), link->NextLink()->GetCell(), edge);
            }
        }
    }
    // Of 600 trials enough must succeed, or the two checks below would say little.
    EXPECT_GT(found, 200);
    EXPECT_EQ(wrong, 0);
    EXPECT_EQ(leaps, 0);
}

TEST_F(Ways, LeadOnlyThroughPortalsThatAreOpenToTheUnit) {
    // Static because the lambdas become plain function pointers and so can't capture anything.
    static cAIBlocker s_crate;
    using enum UltraPath::Status;
    // The first portal of the middle room leads back to the first room and the next one on to the
    // third, in the order in which ThreeRooms writes its pairs. That is why disabling one stops
    // him and disabling the other doesn't.
    const struct {
        const char* what;
        void (*prepare)(Stroller& stroller, AINavMesh& middle);
        UltraPath::Status status;
    } kCases[] = {
        {"open", [](Stroller&, AINavMesh&) {}, sPathOk},
        {"no mask", [](Stroller& one, AINavMesh&) { one.path.SetPortalFlags(0); }, sPathFail},
        {"half a mask", [](Stroller& one, AINavMesh&) { one.path.SetPortalFlags(0x402); }, sPathFail},
        {"disabled", [](Stroller&, AINavMesh& b) { b.p_firstPortal->p_nextPortal->flags &= ~1; }, sPathFail},
        {"only the way back disabled", [](Stroller&, AINavMesh& b) { b.p_firstPortal->flags &= ~1; }, sPathOk},
        {"a crate in the door", [](Stroller&, AINavMesh& b) { b.p_navCells[0].AddBlocker(&s_crate); }, sPathFail},
        {"a hazard behind it", [](Stroller&, AINavMesh& b) { b.p_navCells[0].flags = AINavCell::kHazard; }, sPathFail},
        {"lava", [](Stroller&, AINavMesh& b) { b.flags = AINavMesh::kHazard; }, sPathFail},
        {"lava, fireproof",
         [](Stroller& one, AINavMesh& b) {
             b.flags = AINavMesh::kHazard;
             one.unit.SetCanPassHazards(true);
         },
         sPathOk},
        {"a wall across the room",
         [](Stroller&, AINavMesh& b) {
             // These are both tiles of the room's second column, x = 10 to 12 over the full depth
             // of 4. He still gets through the door into cell 0 but no further, hence a partial
             // path and not a failed one.
             for (int cell : {2, 3, 10, 11}) b.p_navCells[cell].AddBlocker(&s_crate);
         },
         sPathPartial},
    };
    ASSERT_TRUE(Load(ThreeRooms().Write()));
    for (const auto& [what, prepare, status] : kCases) {
        // Setting the same world again has to undo what the case before did to it: "disabled"
        // shuts the door to the third room, and the case after it needs that door open.
        TheManager().SetAIData(g_currentWorld);
        Stroller stroller({1, 0, 3});
        prepare(stroller, MeshNumber(1));
        EXPECT_EQ(stroller.Plan({23, 0, 3}), status) << what;
        EXPECT_EQ(stroller.path.IsPathComplete(), status == sPathOk) << what;
        // The partial path ends in the first cell behind the door, in front of the wall.
        EXPECT_EQ(stroller.path.IsLastCell(MeshNumber(1).p_navCells), status == sPathPartial) << what;
        // A path that never completes uses up all 40 updates of Plan, about 1.3 s. Only a failed
        // one counts them as time without a valid path; a partial one is valid.
        EXPECT_EQ(stroller.path.GetTimeSinceValid() > 1, status == sPathFail) << what;
    }
}

TEST_F(Ways, StandUntilTheDestinationMovesOrAPortalCloses) {
    ASSERT_TRUE(Load(ThreeRooms().Write()));
    Stroller stroller({1, 0, 3});
    const auto accepts = [&](const NVec3& to) { return stroller.path.RequestPath(&stroller.filter, {}, to); };
    stroller.Plan({23.6f, 0, 2.4f});
    // A destination that moved by 0.4 m isn't worth a new path; the 0.6 m further down are.
    EXPECT_FALSE(accepts({23.6f, 0, 2.8f}));
    stroller.jumps = true;
    // Far enough away, but nobody gets a new path in the middle of a jump, and the old one has to
    // stay whole.
    EXPECT_FALSE(accepts({5, 0, 3}));
    EXPECT_TRUE(stroller.path.IsPathComplete());
    stroller.jumps = false;
    EXPECT_TRUE(accepts({23.6f, 0, 3}));

    // Only a refresh is tried again: after a quarter of a second, and then every two.
    stroller.Plan({23.6f, 0, 3});
    AIPortal& door = *MeshNumber(0).p_firstPortal;
    door.flags &= ~AIPortal::kEnabled;
    EXPECT_FALSE(stroller.unit.RefreshPath());
    int ticks = 0;
    for (; stroller.path.GetStatus() == UltraPath::sPathFail && ticks < 200; ++ticks) {
        // Tick 10 is a third of a second, just after the first retry has failed at 0.25 s. The
        // open door is therefore noticed only by the second retry, at 2.25 s.
        if (ticks == 10) door.flags |= AIPortal::kEnabled;
        stroller.Think();
    }
    EXPECT_NEAR(ticks * Stroller::kTick, 2.25f, 0.1f);
}

TEST_F(Ways, AreFollowedThroughThreeRoomsAfterSomebodyWhoRuns) {
    ASSERT_TRUE(Load(ThreeRooms().Write()));
    Stroller stroller({1, 0, 3});
    int lost = 0;
    for (int tick = 0; tick < 150; ++tick) {
        // The runner covers 17 m in 5 s, 3.4 m/s against the Stroller's 5, so he is caught up with
        // on the way. A tick counts as lost when there is no point to walk to or no cell
        // underfoot.
        lost += !stroller.Chase({6 + 17.0f * tick / 150, 0, 3}) || !stroller.current.p_navCell;
    }
    EXPECT_EQ(lost, 0);
    EXPECT_TRUE(Arrives(stroller, {23, 0, 3}) && Arrives(stroller, {1, 0, 1}));

    // Stretches of no length: from the very place where a mesh is left, to the middle of an edge, and to oneself.
    stroller.Put(MeshNumber(0).p_navCells[7].center);
    stroller.Plan({10, 0, 1});
    EXPECT_TRUE(stroller.path.IsPathComplete() && Arrives(stroller, {10, 0, 1}));
    EXPECT_EQ(stroller.Plan(stroller.GetPos() + NVec3(0, 1, 0)), UltraPath::sPathOk);
    // A path to oneself is a success without a single link, so a good status doesn't promise a
    // first cell.
    EXPECT_TRUE(stroller.path.GetCellLinks().Empty());
}

TEST_F(Ways, LookLessFarAheadForWhoIsOffTheirLine) {
    assets::NavigationWriter writer;
    writer.meshes = {Tiles("lane", 8, 1)};
    ASSERT_TRUE(Load(writer.Write()));
    Stroller stroller({0.5f, 0, 1});
    stroller.Plan({15, 0, 1});
    // How far ahead along x the point to walk to lies, or -1 if there is none.
    const auto seekFrom = [&](const NVec3& place, float ahead) {
        NVec3 point;
        stroller.Put(place);
        return stroller.path.ProcessPathFollow(point, ahead) ? point.x - place.x : -1;
    };
    EXPECT_NEAR(seekFrom({4.5f, 0, 1}, 0), 1.5f, 1e-3f);
    EXPECT_NEAR(seekFrom({4.5f, 0, 1}, 0.6f), 0.6f, 1e-3f);
    // He stands 0.8 m beside the line. The point 1.5 m along it is 1.7 m away from him, as 1.5² +
    // 0.8² = 1.7², and only half of the distance shrinks by 1.5 / 1.7: 0.75 + 0.66 = 1.41.
    EXPECT_NEAR(seekFrom({4.5f, 0, 1.8f}, 0), 0.75f + 0.75f * 1.5f / 1.7f, 1e-3f);
}

// More of them ask than the pools have room for.
TEST_F(Ways, OfACrowdAreSearchedBitByBitAndEndWhereThePoolsDo) {
    assets::NavigationWriter writer;
    writer.meshes = {Tiles("lane", 100, 1)};
    ASSERT_TRUE(Load(writer.Write()));
    // A deque, because a Stroller's filter and unit hold pointers to him and his path is a
    // reference into his unit: he must never be moved in memory.
    std::deque<Stroller> crowd;
    std::set<UltraPath::Status> outcomes;
    for (int i = 0; i < 12; ++i) {
        Stroller& stroller = crowd.emplace_back(NVec3(0.5f, 0, 1));
        stroller.unit.SetDest({199.5f, 0, 1});
        outcomes.insert(stroller.path.GetStatus());
    }
    // Setting a destination only starts the search; the work is done in later updates.
    EXPECT_EQ(outcomes, std::set{UltraPath::sPathing});
    outcomes.clear();
    // They plan one after the other and keep their paths, 200 cells of lane for each, so the later
    // ones find the pools used up.
    for (Stroller& stroller : crowd) outcomes.insert(stroller.Plan({199.5f, 0, 1}));
    EXPECT_EQ(outcomes, (std::set{UltraPath::sPathOk, UltraPath::sPathFail, UltraPath::sPathPartial}));
    // The nodes of a search go back when it ends, also when it was cut short, although the crowd
    // still holds its paths.
    EXPECT_EQ(NavSearchNode::GetFreeList().NumAllocs(), 0u);
}

TEST_F(Ways, OverDamagedImagesDoNoHarm) {
    assets::NavigationWriter writer = ThreeRooms();
    // Gives the second door the flags for jumps and areas too, so that the damaged images also
    // reach the code that handles these.
    writer.portalPairs[1][0].flags |= AIPortal::kJump | AIPortal::kArea;
    const Data sound = writer.Write();
    std::mt19937 random(2);
    int accepted = 0;
    for (uint32_t round = GetFuzzRounds(600); round > 0; --round) {
        Data file = sound;
        Damage(file, 148, random, PutBE32);
        // A refusal is a fine answer. What the reader accepts, however, must bear everything
        // below; the results don't matter, only that nothing crashes.
        if (!Load(file)) continue;
        ++accepted;
        Stroller stroller({1, 0, 3});
        PortalLink door;
        for (int tick = 0; tick < 40; ++tick) {
            // Sets him down at x = 1, 8, 15 and 22, so he gets into all the rooms even where
            // damage has closed the way.
            if (tick % 10 == 0) stroller.Put({1 + 0.7f * tick, 0, 1});
            stroller.Chase({tick < 20 ? 23.0f : 1.0f, 0, 3});
            stroller.path.MapLocationToPortalLink(door, stroller.lastValid);
            TheManager().LineOfSight2d(stroller.current.p_navMesh, stroller.GetPos(), {4, 0, 2}, 0.2f);
        }
    }
    // If nearly all images were refused, the walks above would have tested nothing.
    EXPECT_GT(accepted, 100);
}

// Two banks of 4 by 4, with ten metres of nothing between them.
assets::NavigationWriter TwoBanks() {
    assets::NavigationWriter writer;
    writer.meshes = {Tiles("west", 2, 2), Tiles("east", 2, 2, {14, 0, 0})};
    return writer;
}

TEST_F(Ways, LeadOverAPlatformUntilItIsTakenAway) {
    ASSERT_TRUE(Load(TwoBanks().Write()));
    AINavMesh* platform = nullptr;
    // Without any place to land there is nothing to connect, so no platform is made and the
    // pointer stays null.
    TheManager().CreateDynamicNavMesh(platform, {}, {7, 0, 2}, true);
    ASSERT_FALSE(platform);
    // The two places where it lands. Being 7 m long, it covers x = 1.5 to 8.5 at the first and 9.5
    // to 16.5 at the second, so it touches one bank at a time but gets a portal to each.
    const RwMatrix nearWest{.pos = {5, 0, 2}}, nearEast{.pos = {13, 0, 2}};
    TheManager().CreateDynamicNavMesh(platform, {nearWest, nearEast}, {7, 0.25f, 2}, true);
    EXPECT_TRUE(platform->navCellCount == 6 && platform->portalCount == 2 && platform->bbox.sup.y == 0.25f);
    // Six triangles in a strip have 18 sides. Five shared edges take up ten of them, which leaves
    // 8 on the outline.
    EXPECT_EQ(TheManager().FindEdgeSetForMesh(platform)->edges.size(), 8u);

    SetNavMeshMatrix(platform, MatrixFromDir2d({9, 0, 2}, {0, 0, -1}));
    // Around x = 9 the platform covers 5.5 to 12.5. A line to 11 with 0.5 m to spare stays on it,
    // one to 13 doesn't.
    EXPECT_TRUE(TheManager().LineOfSight2d(platform, {7, 0, 2}, {11, 0, 2}, 0.5f));
    EXPECT_FALSE(TheManager().LineOfSight2d(platform, {7, 0, 2}, {13, 0, 2}, 0.5f));
    Stroller stroller({1, 0, 1});
    EXPECT_EQ(stroller.Plan({17, 0, 3}), UltraPath::sPathFail);  // it is for heroes
    stroller.path.SetPortalFlags(AIPortal::kForSeaHero);
    ASSERT_EQ(stroller.Plan({17, 0, 3}), UltraPath::sPathOk);
    ASSERT_TRUE(stroller.path.IsPathComplete());
    // The segments must join end to end, also where the path passes from a bank to the platform
    // that has moved.
    for (const CellLink* link = stroller.path.GetCellLinks().Front(); link->NextLink(); link = link->NextLink()) {
        EXPECT_TRUE(InRange2d(link->GetSegment(false).End(), link->NextLink()->GetSegment(false).Beg(), 0.001f));
    }
    EXPECT_TRUE(Arrives(stroller, {17, 0, 3}) && Arrives(stroller, {10, 0, 2.5f}));

    stroller.Plan({1, 0, 1});
    TheManager().DestroyDynamicNavMesh(platform);
    // His path led over the platform, so it must be dropped with it and not followed into freed
    // cells.
    EXPECT_FALSE(stroller.Chase({1, 0, 1}));
    EXPECT_TRUE(!platform && !MeshNumber(0).p_firstPortal && !MeshNumber(1).p_firstPortal && !MeshNumber(1).p_nextMesh);

    const auto raftAt = [](float x) {
        // Unlike the matrices above, this one carries the raft's size in the lengths of its axes.
        return RwMatrix{.right = {3, 0, 0}, .up = {0, 0.25f, 0}, .at = {0, 0, 2}, .pos = {x, 0, 2}};
    };
    TheManager().CreateDynamicNavMesh(platform, {raftAt(5), raftAt(13)}, {3, 0.25f, 2}, true);
    EXPECT_EQ(platform->portalCount, 2) << "a small raft is judged where it lands";
    TheManager().DestroyDynamicNavMesh(platform);

    TheManager().CreateDynamicNavMesh(platform, {nearWest}, {2000, 0, 2000}, false);
    EXPECT_GT(platform->navCellCount, 65000);
    stroller.path.Clear();
    // The platform must survive this and still be destroyed properly afterwards.
    TheManager().SetAIData(g_currentWorld);  // its owner outlives the zone
    TheManager().DestroyDynamicNavMesh(platform);
}

// A box of 2 by 1 by 4 whose origin lies off its middle.
struct Block : DynamicPortalBuilder {
    NVec3 GetPhysicsSize() const override { return {2, 1, 4}; }
    NVec3 GetPhysicsMinBound() const override { return {-1.5f, -0.5f, -3}; }
    NVec3 GetPhysicsMaxBound() const override { return {0.5f, 0.5f, 1}; }
    const RwMatrix* GetCurrentMatrix() const override { return &place; }

    RwMatrix place;
};

TEST_F(Ways, ABuilderProbesEightBoxes) {
    // In the order of CheckType. The boxes come in pairs that mirror each other about the block's
    // origin, at x = ±4.5 and ±1.5 and z = ±7 and ±4, while the other coordinate stays at the
    // block's middle, -0.5 or -1.
    const std::pair<NVec3, NVec3> kCentresAndSizes[] = {
        {{-4.5f, 1.25f, -1}, {8, 2, 4}},   {{4.5f, 1.25f, -1}, {8, 2, 4}},    {{-0.5f, 1.25f, -7}, {2, 2, 8}},
        {{-0.5f, 1.25f, 7}, {2, 2, 8}},    {{-1.5f, 1.5f, -1}, {2, 5.5f, 4}}, {{1.5f, 1.5f, -1}, {2, 5.5f, 4}},
        {{-0.5f, 1.5f, -4}, {2, 5.5f, 2}}, {{-0.5f, 1.5f, 4}, {2, 5.5f, 2}},
    };
    Block block;
    block.SetVertOffset(-0.25f);
    unsigned budget = 4;
    block.UpdatePortalRefresh(budget);
    // A builder that was given no mesh yet uses up nothing of the budget it shares with others.
    EXPECT_EQ(budget, 4u);
    for (int check = 0; check < Block::ckNone; ++check) {
        const RwMatrix box = block.GenerateBoxMatrix(static_cast<Block::CheckType>(check));
        EXPECT_TRUE(kCentresAndSizes[check] == std::pair(NVec3(box.pos), NVec3(box.right.x, box.up.y, box.at.z)))
            << check;
    }
}

TEST_F(Ways, ABuilderKeepsPortalsToWhatIsNear) {
    assets::NavigationWriter writer = TwoBanks();
    writer.meshes[1].flags = AINavMesh::kWater;
    ASSERT_TRUE(Load(writer.Write()));
    Block block;
    AINavMesh* mesh = nullptr;
    TheManager().CreateDynamicNavMesh(mesh, {block.place}, {2, 0.5f, 4}, false);
    block.InitialiseDynamicNavMesh(mesh);
    block.AllowEnemies(true);
    block.EnableCheck(Block::ckHorzLt, false);
    block.RefreshPortals();
    TheManager().RegisterPortalBuilder(&block);
    // Moves the block, gives the manager two updates to refresh it, and lists each portal of its
    // mesh: the name, its own flags and those of its partner.
    const auto portalsAt = [&](const NVec3& place, float offset) {
        block.place.pos = place;
        block.SetVertOffset(offset);
        SetNavMeshMatrix(mesh, block.place);
        for (int tick = 0; tick < 2; ++tick) TheManager().Update(Stroller::kTick);
        std::stringstream text;
        for (const AIPortal* portal = mesh->p_firstPortal; portal; portal = portal->p_nextPortal) {
            text << portal->name << std::hex << ' ' << portal->flags << ' ' << portal->p_otherPortal->flags << ' ';
        }
        return text.str();
    };
    // The block covers x = 4 to 6 here and so touches the west bank, which ends at 4.
    EXPECT_EQ(portalsAt({5.5f, 0, 2}, 0), "DynPortVertLt a47b c47b ");
    // The lowest bit says whether a portal is open. From the raised block one may still get down
    // to the bank, but the partner that leads up is shut.
    EXPECT_EQ(portalsAt({5.5f, 3.1f, 2}, -3), "DynPortVertLt a47b c47a ");
    // Now the block is away from the west bank: that pair is kept but shut both ways, and a new
    // one opens to the water, which begins 4.5 m from its side.
    EXPECT_EQ(portalsAt({9, -1, 2}, 0), "DynPortVertLt a47a c47a DynPortHorzRt 20a1 41a1 ");
    // Both portals of a pair bear the same name. The null leaves open where the portal starts, and
    // the one on the bank is found by where it leads.
    EXPECT_EQ(TheManager().FindPortalByName("DynPortHorzRt", nullptr, mesh), MeshNumber(1).p_firstPortal);
    TheManager().DestroyDynamicNavMesh(mesh);
}

TEST_F(Ways, BuildersLeaveEachOthersPortalsAlone) {
    ASSERT_TRUE(Load(TwoBanks().Write()));
    Block blocks[2];
    AINavMesh* meshes[2] = {};
    for (const int i : {0, 1}) {
        blocks[i].place.pos = {7 + 3.f * static_cast<float>(i), 0, 2};
        TheManager().CreateDynamicNavMesh(meshes[i], {blocks[i].place}, {2, 0.5f, 4}, false);
        blocks[i].InitialiseDynamicNavMesh(meshes[i]);
        // The first block refreshes before the second has a mesh, so the portal between them can
        // only come from the updates below.
        blocks[i].RefreshPortals();
        TheManager().RegisterPortalBuilder(&blocks[i]);
    }
    for (int tick = 0; tick < 12; ++tick) {
        TheManager().Update(Stroller::kTick);
        const AIPortal* across = TheManager().FindPortalByName("DynPortVertRt", meshes[0], meshes[1]);
        // The first four ticks are for building. After that the portal must be there and open at
        // every tick, whichever builder has just refreshed.
        EXPECT_TRUE(tick < 4 || (across && across->flags & AIPortal::kEnabled)) << tick;
    }
    for (AINavMesh*& mesh : meshes) TheManager().DestroyDynamicNavMesh(mesh);
}

TEST_F(Ways, APortalMadeOfCellsHasASpanForEachRun) {
    ASSERT_TRUE(Load(ThreeRooms().Write()));
    AINavCell* cells = MeshNumber(0).p_navCells;
    // Cells 4 to 6 follow each other and 9 stands alone, which makes two spans.
    const NavCellSelection some{&MeshNumber(0), {cells + 4, cells + 5, cells + 6, cells + 9}};
    const AIPortal& portal = *CreateAIPortal(some, 0x10001, std::string(40, 'n').c_str());
    // Of the flags only the lower 16 bits stay, and a name of 40 letters is cut to 31.
    EXPECT_TRUE(portal.numSpans == 2 && portal.flags == 1 && std::string(portal.name).size() == 31);
    EXPECT_EQ(GetPortalCells(portal).cells, some.cells);
    // With no cells on one side no pair is made at all, not even half of one.
    EXPECT_FALSE(CreateAIPortalPair(some, {}, 1, 1, "half", nullptr, nullptr));
}

}  // namespace
}  // namespace AI
