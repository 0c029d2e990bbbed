// The AI's manager with characters that have no minds, and the entities of a level that it works with.
#include "game/AI/Manager.h"

#include <algorithm>
#include <deque>
#include <string>

#include "game/AI/AIDebug.h"
#include "game/AI/Waypoint.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/Objects/InteractiveObjects/Pads/CPressurePad.h"
#include "game/System/Core/DebugUtils/DrawList.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "libs/VuxAI/AIAgents/cAIUnit.h"
#include "libs/VuxAI/NavMesh/NavCellSelection.h"
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"
#include "tests/game/BareCharacter.h"
#include "tests/game/ZoneGame.h"
#include "tests/game/navigation/Tiles.h"

namespace AI {
namespace {

using enum BareCharacter::Type;

// A character steered by an AI controller that the base class supplies; mind only refers to it. A
// human also gets player, which is a member here and so is destroyed before the base class. The
// destructor therefore takes it off the character first, or the base would be left with a pointer
// to a dead controller.
struct Somebody : BareCharacter {
    Somebody(Type type, float x, bool human = false) : BareCharacter(type), mind(*GetAIController()) {
        mind.SetCharacterType(GetCharacterType());
        mind.SetEnabled(true);
        MoveTo(x);
        if (human) SetPlayerController(&player);
        Configure(22, 10.0f);  // its range
    }
    ~Somebody() override { SetPlayerController(nullptr); }
    // Every character walks on z = 1, the middle of the first row of tiles, so x alone says where
    // it stands. Negative x lies off the cells.
    void MoveTo(float x) { CBaseBehaviour::SetPosition(x, 0, 1); }
    // Passes one value through the same attribute packet that a level's data would use, so the
    // controller is set up without a spawner entity.
    void Configure(uint32_t command, float value) {
        assets::PacketWriter packet("CCharacterBehaviour", {});
        packet.Section("CBaseSpawner").Real(command, value);
        mind.HandleAttributes(*RWS::CAttributePacket::Create(packet.Write().Data(), ""));
    }

    Characters::CAIController& mind;
    Characters::CPlayerController player;
};

// A lane of 40 by 4 along x, and an island beside its end that heroes jump to.
class AIManager : public ZoneGame {
protected:
    // Builds a zone file in memory and enters it. The cells are embedded before the zone that
    // attaches them by GUID, and the entities follow the zone. Characters are made by the tests
    // after this returns, once there is a manager and a current world.
    void Begin(std::initializer_list<Packet> entities = {}) {
        assets::NavigationWriter cells;
        cells.meshes = {Tiles("lane", 20, 2), Tiles("island", 1, 1, {42, 0, 0})};
        cells.meshes[1].cells[1].flags = AINavCell::kNoRespot;
        cells.portalPairs = {{{{0, {39, 0, 1}, {39}, 0x7B}, {1, {43, 0, 1}, {0}, 0x7B}}}};
        assets::StreamWriter stream;
        stream.Embed(assets::NameGUID("world"), "world", "rwID_WORLD", WorldOf(Floor()));
        stream.Embed(assets::NameGUID("cells"), "cells", "rwID_AIWORLD", cells.Write());
        stream.Create(Zone().Attach(assets::NameGUID("cells")));
        for (const Packet& entity : entities) stream.Create(entity);
        PutFile("EnForest11", stream.Write());
        Open();
        ASSERT_TRUE(Enter("EnForest11"));
    }
    static Manager& TheManager() { return *Manager::Instance(); }
    static void Tick() { TheManager().Update(1 / 30.0f); }
    // The lane is the first mesh written, and the tests rely on it being at the head of the list.
    static AINavMesh& Lane() { return *g_currentWorld->p_navMeshHead; }

    // Leaves the packet open in the section of its own class, so that callers can go on with Text
    // and Flag for that class.
    static Packet Placed(const char* className, const char* name, const RwMatrix& place = {}) {
        return Packet(className, assets::NameGUID(name)).Place(place).Section(className);
    }
    // Across the lane, over the four cells between x and x + 2.
    static RwMatrix Across(float x) { return {.at = {0, 0, 5}, .pos = {x + 1, 0, 2}}; }
    static Packet Blocker(const char* name, float x) {
        return Placed("CellBlocker", name, Across(x)).Text(0, "Close").Text(1, "Open");
    }

    // All that can change about the navigation data.
    static std::string Describe() {
        // Lists each mesh with its flags, one character for each cell, then its portals. B stands
        // for a blocked cell and hides that cell's flags. Each portal must have a span, as its
        // first one is read without a check.
        std::string text;
        for (const AINavMesh* mesh = g_currentWorld->p_navMeshHead; mesh; mesh = mesh->p_nextMesh) {
            text += mesh->name + std::to_string(mesh->flags) + ":";
            for (const AINavCell& cell : mesh->GetCells()) text += cell.p_blockers ? 'B' : char('0' + cell.flags);
            text += " " + std::to_string(mesh->portalCount);
            for (const AIPortal* portal = mesh->p_firstPortal; portal; portal = portal->p_nextPortal) {
                text += " " + std::to_string(portal->flags) + "/" + std::to_string(portal->p_spans->begin);
            }
        }
        return text;
    }
};

// Each case places a cast on one lane, ticks, and writes the choices as a string. In "-301" the
// human has no target, enemy 1 fights companion 3, enemy 2 goes for human 0, and the companion
// fights enemy 1.
TEST_F(AIManager, ChoosesTargetsByRankAndThenByDistance) {
    using Cast = std::deque<Somebody>;
    struct Part {
        BareCharacter::Type type;
        float x;
        bool human = false;
    };
    constexpr uint32_t kConstrained = 30;
    const struct {
        const char* what;
        std::vector<Part> parts;
        const char* targets;  // of each, by number
        // Runs once the whole cast stands in place and before the two ticks that are judged.
        void (*prepare)(Cast&) = nullptr;
    } kCases[] = {
        {"all go for the one human", {{kEarth, 30, true}, {kEnemy, 1}, {kEnemy, 5}}, "-00"},
        {"two humans", {{kEarth, 10, true}, {kAir, 20, true}, {kEnemy, 14}, {kEnemy, 16}, {kEnemy, 15}}, "--010"},
        {"the boss has him to himself", {{kEarth, 30, true}, {kBoss, 1}, {kEnemy, 29}, {kFeatureEnemy, 28}}, "-0--"},
        {"a duel is left alone", {{kEarth, 10, true}, {kEnemy, 12}, {kAir, 11}}, "-0-"},
        {"the companion helps, and is fought", {{kEarth, 10, true}, {kEnemy, 13}, {kEnemy, 15}, {kAir, 11}}, "-301"},
        {"but only near the human", {{kEarth, 1, true}, {kEnemy, 20}, {kEnemy, 22}, {kAir, 21}}, "-00-"},
        {"constrained", {{kEarth, 11, true}, {kEnemy, 10}}, "--", [](Cast& all) { all[1].Configure(kConstrained, 1); }},
        {"he holds on for four more metres",
         {{kEarth, 9, true}, {kEnemy, 30}},
         "-0",
         [](Cast& all) {
             // The range of 10 works from x = 0 here, not from the enemy: the human at 9 is taken
             // although the enemy stands at 30, while in the case before this one a human at 11 is
             // refused from one metre away. Once taken he is kept up to 14, so 13.9 still holds.
             // Without this first tick he would have to be taken anew at 13.9, beyond the range.
             all[1].Configure(kConstrained, 1);
             Tick();
             all[0].MoveTo(13.9f);
         }},
        {"off the cells", {{kEarth, -5, true}, {kEnemy, 1}}, "--"},
        {"ignored",
         {{kEarth, 2, true}, {kAir, 9, true}, {kEnemy, 1}},
         "--1",
         [](Cast& all) { all[2].mind.IgnoreTarget(&all[0], 5); }},
        {"filtered out", {{kEarth, 2, true}, {kEnemy, 1}}, "--", [](Cast& all) { all[0].SetEnabled(false); }},
    };
    Begin();
    for (const auto& [what, parts, expected, prepare] : kCases) {
        // The manager outlives the casts, and would carry the boss over from his case into the
        // ones after it.
        TheManager().SetBossPresent(false);
        // A deque builds its elements in place and never moves them as it grows. The controllers
        // and targets are held by address, so the characters must stay where they were made.
        Cast cast;
        for (const auto& [type, x, human] : parts) cast.emplace_back(type, x, human);
        if (prepare) prepare(cast);
        // Two ticks, so that choices which answer those of the first tick are seen as well.
        Tick();
        Tick();
        std::string targets;
        for (const Somebody& one : cast) {
            // Targets are matched by address. A controller without a target gives null, which
            // equals nobody and becomes a dash.
            const auto target = std::ranges::find_if(cast, [&](auto& other) { return &other == one.mind.GetTarget(); });
            targets += target == cast.end() ? '-' : char('0' + (target - cast.begin()));
        }
        EXPECT_EQ(targets, expected) << what;
    }
}

TEST_F(AIManager, KnowsItsPlayersAndCountsPauses) {
    Begin();
    Somebody first(kEarth, 2, true), enemy(kEnemy, 6), lost(kAir, -9, true), companion(kSea, 20);
    Manager& manager = TheManager();
    Tick();
    // The point asked about is exactly where lost stands, yet the answer is first: a human off the
    // cells does not count as the closest player.
    EXPECT_TRUE(manager.SelectFocusPlayer() == &first.mind && manager.SelectClosestPlayer({-9, 0, 1}) == &first.mind);
    // He does stay in the cycle of player controllers, which a null start enters and which leads
    // from the companion back to first.
    EXPECT_TRUE(manager.GetNextPlayerController(nullptr) == &lost.mind &&
                manager.GetNextPlayerController(&companion.mind) == &first.mind);
    // Height is ignored, as the point 50 above still counts, and the range itself is excluded: the
    // distance is exactly 4, which is within 4.1 but not within 4.
    EXPECT_TRUE(manager.InRangeOfHumanPlayer({6, 50, 1}, 4.1f) && !manager.InRangeOfHumanPlayer({6, 0, 1}, 4));

    std::string paused;
    for (const char* message : {"AiMsgPauseCharacters", "AiMsgPauseCharacters", "AiMsgUnPauseCharacters",
                                "AiMsgUnPauseCharacters", "AiMsgUnPauseCharacters", "AiMsgPauseCharacters"}) {
        RWS::SendMsg(message);
        // Adds up two yes-or-no answers, so 2 means that enemy and companion are both held and 0
        // that both are free.
        paused += std::to_string(manager.IsGloballyDisabled(&enemy.mind) + manager.IsGloballyDisabled(&companion.mind));
    }
    // The pauses open after each message are 1, 2, 1, 0, 0 and 1. The third release finds none and
    // must not go below zero, or the last pause would only make up for it.
    EXPECT_EQ(paused, "222002");
}

TEST_F(AIManager, BlockersCloseOrMarkTheirCellsAndHazardsCanBeLeft) {
    Begin({Blocker("wall", 2), Blocker("fire", 10).Flag(2, true), Blocker("ice", 14).Flag(3, true)});
    const std::string open = Describe();
    // Sent twice on purpose: a blocker that is already closed must not add itself again, as a
    // single "Open" has to undo it all at the end.
    RWS::SendMsg("Close");
    RWS::SendMsg("Close");
    // The six characters skipped are "lane0:". Two cells make a tile 2 wide, so cells 2 and 3 are
    // the wall at x = 2, cells 10 and 11 the fire at x = 10, and cells 14 and 15 the ice at x =
    // 14. Only the wall blocks; the others set flags.
    EXPECT_EQ(Describe().substr(6, 18), "00BB00000022004400");
    {
        Somebody hero(kEarth, 10.4f);
        // Ticks first, so that the manager works from where the hero has just been put. Gives the
        // x of the refuge's centre, or -1 when there is none.
        const auto refuge = [&] {
            Tick();
            AILocation found;
            return TheManager().FindNearestHazardFreeLocation(&hero.mind, found) ? found.GetCenter().x : -1;
        };
        // The fire covers 10 to 12. From 10.4 the nearest centre outside it is 8 + 4/3 = 9.33, and
        // from 11.6 it is 12 + 2/3 = 12.67 on the other side.
        EXPECT_NEAR(refuge(), 9.33f, 0.01f);
        hero.MoveTo(11.6f);
        EXPECT_NEAR(refuge(), 12.67f, 0.01f);
        // With the whole lane a hazard the island is left, whose first cell has its centre at 42 +
        // 2/3.
        Lane().flags = AINavMesh::kHazard;
        EXPECT_NEAR(refuge(), 42.67f, 0.01f);
        // Back to the value it was loaded with, since the comparison at the end includes the flags
        // of meshes.
        Lane().flags = 0;
        // Off the cells there is nowhere to search from, so no refuge is found.
        hero.MoveTo(-5);
        EXPECT_EQ(refuge(), -1);
    }
    RWS::SendMsg("Open");
    EXPECT_EQ(Describe(), open);
}

TEST_F(AIManager, WaypointsAnswerToTheirNamesTheNewestFirst) {
    // Faces straight up, so that its direction on the ground cannot come from at and has to come
    // from the reverse of up.
    const RwMatrix skywards{.up = {0, 0, -1}, .at = {0, 1, 0}, .pos = {2, 0, 0}};
    Begin({Placed("Waypoint", "old", {.pos = {1, 0, 0}}).Text(0, "post").Text(1, ""),
           Placed("Waypoint", "new", skywards)
               .Text(0, "post")
               .Text(1, "gate")
               .Text(7, "Off")
               .Text(9, "Off")
               .Text(10, "On"),
           Placed("Waypoint", "third", {.pos = {3, 0, 0}}).Text(0, "gate").Text(1, "Post")});
    Waypoint* post = FindWaypoint("post");
    // Both must exist before the checks below follow them.
    ASSERT_TRUE(post && post->GetNextWaypoint());
    EXPECT_TRUE(post->GetPos().x == 2 && post->GetDir() == NVec3(0, 0, 1) && post->GetUp() == NVec3(0, 1, 0));
    // The chain ends at the third waypoint because names are compared with their case: it asks for
    // "Post", and there is only "post".
    EXPECT_TRUE(post->GetNextWaypoint()->GetPos().x == 3 && !post->GetNextWaypoint()->GetNextWaypoint());
    post->OnComplete(nullptr);
    EXPECT_EQ(FindWaypoint("post"), post);
    // Arriving sends "Off", the message this waypoint also listens to, so the older one of the
    // same name takes its place until "On". Its empty name for the next one leads nowhere.
    post->OnArrive(nullptr);
    EXPECT_TRUE(FindWaypoint("post")->GetPos().x == 1 && !FindWaypoint("post")->GetNextWaypoint());
    RWS::SendMsg("On");
    EXPECT_EQ(FindWaypoint("post"), post);
}

TEST_F(AIManager, SendsPartnersToTheFreePadsOnceEachHumanHasOne) {
    const auto pad = [](const char* name, const char* group, float x) {
        return Placed("CPressurePad", name, {.pos = {x, 0, 1}}).Text(8, group);
    };
    // Three pads share the group "door", and one at 35 is alone in "lift".
    Begin({pad("a", "door", 2), pad("b", "door", 10), pad("c", "door", 30), pad("d", "lift", 35)});
    const auto find = [](const char* name) {
        RWS::CAttributeHandler* entity = Zones().GetActiveZone()->GetAssetList()->FindEntity(assets::NameGUID(name));
        return static_cast<Interaction::CPressurePad*>(entity);
    };
    Somebody first(kEarth, 2, true), second(kAir, 2, true), far(kSea, 3), near(kForest, 20);
    // Stands the two on their pads for one tick and takes them off again, so that each call starts
    // with empty pads. The partners' pads are read before another tick can change them. A place of
    // 0 means no pad, which is clear because no pad lies at 0.
    const auto standOn = [&](const char* firstPad, const char* secondPad) {
        TheManager().PressurePadAddInteractor(find(firstPad), &first);
        TheManager().PressurePadAddInteractor(find(secondPad), &second);
        Tick();
        TheManager().PressurePadDelInteractor(find(firstPad), &first);
        TheManager().PressurePadDelInteractor(find(secondPad), &second);
        const auto placeOf = [](const Somebody& partner) {
            return partner.mind.GetPressurePad() ? partner.mind.GetPressurePad()->GetNVecPos().x : 0;
        };
        return std::pair(placeOf(far), placeOf(near));
    };
    // The humans hold a and b, so c at 30 is the free one. It goes to near, 10 away, and not to
    // far, 27 away.
    EXPECT_EQ(standOn("a", "b"), std::pair(0.0f, 30.0f));
    // Sharing one pad, or standing in different groups, is not enough for partners to be sent.
    EXPECT_EQ(standOn("a", "a"), std::pair(0.0f, 0.0f));
    EXPECT_EQ(standOn("a", "d"), std::pair(0.0f, 0.0f));
    // Now first is the only human, and second becomes a partner at 39. Far is 7 from b and second
    // is 9 from c, which leaves nothing for near.
    second.SetPlayerController(nullptr);
    second.MoveTo(39);
    EXPECT_EQ(standOn("a", "d"), std::pair(10.0f, 0.0f));
    EXPECT_EQ(second.mind.GetPressurePad(), find("c"));
}

TEST_F(AIManager, ShowsWhoStandsOnWhichPad) {
    Begin({Placed("CPressurePad", "a").Text(8, "door"), Placed("CPressurePad", "b").Text(8, "door")});
    Somebody first(kEarth, 2, true), second(kSea, 2);
    // Taken by its index in the group and not by its name, because the text lists the pads in that
    // order.
    Interaction::CPressurePad* pad = TheManager().FindPressurePadGroup("door")->pads[1].pPad;
    for (Somebody* one : {&first, &second}) TheManager().PressurePadAddInteractor(pad, one);
    Tick();
    RWS::DebugMenu::Add("AI")->Find("Show Pad Groups")->Edit(1);
    Debug::Render();
    // The count is of pads in use, one of two, and not of the two characters, who share the second
    // pad and are joined by a plus sign.
    EXPECT_EQ(DebugLib::DrawList::Get().m_textLines.back().text, "Pad door: (1/2):   N/A   TOE+TOS");
}

TEST_F(AIManager, LooksAtTwoControllersWaysInATick) {
    Begin({Blocker("gate", 10)});
    Somebody first(kEarth, 3), second(kAir, 5), third(kSea, 7);
    // Ticks once and counts the controllers that believe they see their destination. A belief
    // stays as it was until its owner's turn comes.
    const auto seeing = [&] {
        Tick();
        return first.mind.HasLosToDestination() + second.mind.HasLosToDestination() + third.mind.HasLosToDestination();
    };
    for (Somebody* one : {&first, &second, &third}) one->mind.SetDestination({21, 0, 1});
    // Two are looked at in the first tick, and the third has to wait for the second.
    EXPECT_EQ(seeing(), 2);
    EXPECT_EQ(seeing(), 3);
    RWS::SendMsg("Close");
    // The gate at 10 now cuts all three off from 21, but only two have looked again. The last old
    // answer goes a tick later.
    EXPECT_EQ(seeing(), 1);
    EXPECT_EQ(seeing(), 0);
}

// The heroes live through all of it, and much is left undone that should be undone.
TEST_F(AIManager, AZoneEnteredTwentyTimesFromItsCacheHasTheNavigationOfTheFile) {
    Begin({Blocker("wall", 2), Blocker("ice", 14).Flag(3, true), Placed("KillBox", "lava", Across(20)).Flag(1, true)});
    const std::string asLoaded = Describe();
    // Returning has to give this same object, so the changes made to it must have been undone in
    // place.
    const AIHeader* const cached = g_currentWorld;
    Somebody companion(kAir, 30);
    // Never removed from its cell by the test, and declared outside the loop so that the cell's
    // pointer to it stays valid.
    cAIBlocker forgotten;
    int changed = 0, restored = 0;
    for (int visit = 0; visit < 20; ++visit) {
        AINavMesh* raft = nullptr;
        TheManager().CreateDynamicNavMesh(raft, {{.pos = {30, 0, 6}}}, {3, 0, 3}, true);
        // Joins the first cell of the lane to all cells of the raft, so a path from the lane to
        // the raft has to use a portal.
        NavCellSelection shore{&Lane(), {Lane().p_navCells}}, aboard;
        GetAllNavCells(raft, aboard);
        CreateAIPortalPair(shore, aboard, 0x7B, 0x7B, "plank", nullptr, nullptr);
        // Cells 50 and 51 lie under none of the level's entities, so nothing but a restore can put
        // them right.
        Lane().p_navCells[50].AddBlocker(&forgotten);
        Lane().p_navCells[51].flags = Lane().flags = AINavCell::kWater;
        Lane().RemovePortal(Lane().p_firstPortal);
        RWS::SendMsg("Close");
        RWS::SendMsg("AiMsgPauseCharacters");
        Tick();
        companion.mind.SetDestination({30, 0, 6});
        // The path belongs to the companion, who lives through the change of zone, so the
        // reference can be used again after it.
        const UltraPath& path = *companion.mind.GetAIUnit()->GetUltraPath();
        // Proves that there was something to restore, in the data and in the path, before the raft
        // goes.
        changed += Describe() != asLoaded && !path.GetPortalLinks().Empty();
        TheManager().DestroyDynamicNavMesh(raft);

        // He is out of play and off the cells while the zone is entered again, so he cannot plan a
        // new path before the old one is found empty.
        companion.SetEnabled(false);
        companion.MoveTo(-5);
        Enter("EnForest11");
        // The pause sent above has to be gone too, although no message released it.
        restored += g_currentWorld == cached && Describe() == asLoaded && path.GetCellLinks().Empty() &&
                    !TheManager().IsGloballyDisabled(&companion.mind);
        companion.MoveTo(30);
        companion.SetEnabled(true);
    }
    EXPECT_EQ(changed, 20);
    EXPECT_EQ(restored, 20) << Describe() << "\n" << asLoaded;
}

}  // namespace
}  // namespace AI
